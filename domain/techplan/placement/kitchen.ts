// The points of a kitchen: outlets of its appliances and sockets over the worktop. Millimetres.

import { PLUMBING_FIXTURES } from '../../room/plumbing.ts'
import type { KitchenLayout } from './kitchen-layout.ts'
import { lineZ } from './line-outlets.ts'
import type { PlacementRoom } from './placement-room.ts'
import { LOW_Z, type Place, type PointSpec } from './points.ts'
import { fillSpan } from './socket-rows.ts'
import { putThermostat } from './switches.ts'

/** The wall above a hob, where nothing may be plugged in. */
const HOB = { half: 350, z0: 850, z1: 1800 }

/**
 * Distances from the middle of the appliance to the middle of its outlet, which belongs in a
 * neighbouring cupboard.
 */
const NEXT_CUPBOARD = 600
const BESIDE_DISHWASHER = 450
const STOVE_Z = 600
/** An LED strip under the cupboards, from the top of the apron. */
const STRIP_BELOW_APRON = 40

const DISHWASHER: PointSpec = { category: 'plumbing', type: 'plumbing', fixture: 'dishwasher' }

/**
 * The order matters. The dishwasher's outlet is proposed before its power line, which looks the
 * fixture up, and the hob becomes an obstacle before any socket is placed, so that none lands
 * behind the pans. Without a worktop only a warning is left, and needs.sockets stays as it was.
 */
export function placeKitchen(context: PlacementRoom): void {
  const { placer, needs, kind, room, worktop } = context
  if (!worktop) {
    placer.warnings.push(`${room.name}: не нашли стену под столешницей — розетки по периметру`)
    return
  }
  const { wall, stoveU, fridgeU, dishwasherU, ca, cb, apronTop } = worktop
  const at = (u: number, z: number, maxShift: number): Place => ({
    wallId: wall.id,
    u,
    z,
    maxShift,
  })

  // Looks at the whole room, while dishwasherU also holds a machine already standing on the
  // worktop's wall; without this check that one would get a second outlet.
  const hasDishwasher = placer.fixtures.some(({ fixture }) => fixture === 'dishwasher')
  if (!hasDishwasher && dishwasherU !== null) {
    // No shift is allowed, since the layout has already fitted this slot between its neighbours.
    const spot = at(dishwasherU, PLUMBING_FIXTURES.dishwasher.elevation, 0)
    placer.place(DISHWASHER, spot, 'Вывод под посудомоечную машину — рядом с мойкой')
  }
  const { half, ...heights } = HOB
  const hob = { wallId: wall.id, u0: stoveU - half, u1: stoveU + half, ...heights }
  // A stove at 1500 bars wired points from 1150 to 1850, but only between 850 and 1800 in height.
  // The stove's line below and the hood's socket above remain possible.
  placer.addObstacle({ kind: 'hob', ...hob })

  needs.putLine('stove', [at(stoveU, STOVE_Z, 250)])
  needs.putLine('oven', [
    at(stoveU + NEXT_CUPBOARD, LOW_Z, 250),
    at(stoveU - NEXT_CUPBOARD, LOW_Z, 250),
  ])
  putDishwasherLine(context, worktop)
  needs.putSocket(
    1,
    [at(fridgeU, LOW_Z, 300)],
    'Розетка под холодильник, 300 мм — уточните место холодильника',
  )
  needs.putSocket(
    1,
    [at(stoveU, lineZ('hood', wall.height), 200)],
    'Розетка под вытяжку над плитой, 2000 мм (над шкафами)',
  )
  fillWorktop(context, worktop)
  putThermostat(context)
  // Runs from ca to cb, so the fridge's part of the wall gets no light. An apron up to 1450 puts
  // the strip at 1410.
  needs.putLed(kind, {
    counter: { wallId: wall.id, u0: ca, u1: cb, z: apronTop - STRIP_BELOW_APRON },
  })
}

/** In the next cupboard, on the side away from the sink if it fits there. */
function putDishwasherLine({ placer, needs }: PlacementRoom, { wall, sinkU }: KitchenLayout): void {
  const dishwasher = placer.fixtures.find(({ fixture }) => fixture === 'dishwasher')
  if (!dishwasher) return

  const { wallId, u } = dishwasher
  // With the sink at 2500 and the dishwasher at 3100, 3550 is tried first and 2650 second. Without
  // a sink on the same wall the first try is to the right.
  const side = sinkU !== null && wallId === wall.id && u < sinkU ? -1 : 1
  const at = (shift: number): Place => ({ wallId, u: u + shift, z: LOW_Z, maxShift: 250 })
  needs.putLine('dishwasher', [at(side * BESIDE_DISHWASHER), at(-side * BESIDE_DISHWASHER)])
}

function fillWorktop(
  { placer, needs, rank, classText }: PlacementRoom,
  { wall, counterZ, sinkU, stoveU, ca, cb }: KitchenLayout,
): void {
  const due = needs.sockets
  // Five due sockets at rank 1 make min(3, 2) = 2 posts. A single due socket would halve to zero,
  // so "|| due" keeps one post for it.
  const posts = Math.min(rank + 2, Math.floor(due / 2) || due)
  // Posts are double, except when just one socket is due. An odd one left over stays in
  // needs.sockets.
  const gangs = Array.from({ length: posts }, (_, i) => (due - 2 * i >= 2 ? 2 : 1))
  const target = sinkU === null ? (ca + cb) / 2 : (sinkU + stoveU) / 2
  // Only what fillSpan reports is taken off, so the rest remains due.
  needs.sockets -= fillSpan(
    placer,
    gangs,
    { wall, from: ca, to: cb, z: counterZ, target },
    `Розетки над столешницей, ${counterZ} мм — между фартуком и шкафами; норма класса ${classText}`,
  )
}
