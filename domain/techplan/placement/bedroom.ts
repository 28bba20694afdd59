// The points of a bedroom: at both sides of the bed, at the television that faces it, and at a desk by
// the window. Millimetres.

import { SWITCH_Z, TWO_WAY } from './door-switch.ts'
import { lowVoltageAt } from './low-voltage-points.ts'
import type { PlacerWall } from './obstacles.ts'
import { COMFORT, ELITE, type PlacementRoom, STANDARD } from './placement-room.ts'
import { POINT_FROM_CORNER } from './placer.ts'
import { LIGHT, LOW_Z, type Place, TV_Z } from './points.ts'
import { middle, opposite, quietWalls } from './wall-choice.ts'

/** Sockets at each side of the bed, by class. */
const BEDSIDE_SOCKETS = [1, 2, 2, 3]
/** From the middle of the bed to the tables at its sides. */
const BEDSIDE = 1050
const OVER_TABLE_Z = 700
const SCONCE_Z = 1500
const FROM_WINDOW = 400

/** Other rooms get only what a designer asks for at the wall where a bed would stand. */
export function placeBedroom(context: PlacementRoom): void {
  const { placer, needs, kind } = context
  const [wall] = quietWalls(placer)
  if (!wall) return

  const center = middle(placer, wall, LOW_Z)
  if (kind === 'bedroom') {
    placeBed(context, wall, center)
    placeTv(context, wall)
    placeDesk(context)
  }
  needs.putLed(kind, { niche: { wallId: wall.id, center } })
}

function placeBed(
  { placer, needs, rank, classText }: PlacementRoom,
  wall: PlacerWall,
  center: number,
): void {
  const at = (shift: number, z: number): Place => ({ wallId: wall.id, u: center + shift, z })
  const sides = [-BEDSIDE, BEDSIDE]
  for (const side of sides) {
    needs.putSocket(
      BEDSIDE_SOCKETS[rank] ?? 1,
      [at(side, rank >= COMFORT ? OVER_TABLE_Z : LOW_Z)],
      `Розетка у кровати — норма класса ${classText}`,
    )
  }
  if (rank < COMFORT) return

  for (const side of sides) {
    const spot = at(side, SCONCE_Z)
    if (placer.near(({ type }) => type === 'light', spot)) continue
    placer.place(LIGHT, spot, `Бра у кровати, ${SCONCE_Z} мм — класс ${classText}`)
  }
  const spot = at(-BEDSIDE - 150, SWITCH_Z)
  if (needs.switches === 0 || placer.near(({ type }) => type === 'switch', spot)) return
  const reason = `Проходной выключатель у кровати — пара к выключателю у двери (класс ${classText})`
  if (placer.place(TWO_WAY, spot, reason) !== null) needs.switches -= 1
}

function placeTv(context: PlacementRoom, bedWall: PlacerWall): void {
  const { placer, needs, rank, classText } = context
  const wall = opposite(placer, bedWall)
  if (!wall || rank < STANDARD) return

  const center = middle(placer, wall, LOW_Z)
  const z = rank >= COMFORT ? TV_Z : LOW_Z
  const at = (shift: number, z: number): Place => ({ wallId: wall.id, u: center + shift, z })
  needs.putSocket(
    rank >= ELITE ? 3 : 2,
    [{ ...at(0, z), maxShift: 500 }],
    `Розетки под телевизор, ${z} мм — класс ${classText}`,
  )
  lowVoltageAt(context, 'tv', at(300, z))
  lowVoltageAt(context, 'internet', at(300, LOW_Z))
}

function placeDesk(context: PlacementRoom): void {
  const { placer, needs, rank, classText } = context
  const [window] = placer.windows
  const wall = window && placer.wall(window.wallId)
  if (!wall || rank < STANDARD) return

  const after = window.u1 + FROM_WINDOW
  const u = after <= wall.length - POINT_FROM_CORNER ? after : window.u0 - FROM_WINDOW
  const at = (shift: number): Place => ({ wallId: wall.id, u: u + shift, z: LOW_Z })
  needs.putSocket(2, [at(0)], `Розетки у окна под рабочий стол — класс ${classText}`)
  lowVoltageAt(context, 'internet', at(250))
}
