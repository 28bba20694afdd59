// The points of a living room: at the television, at the sofa that faces it, and for the network.
// Millimetres.

import { lowVoltageAt } from './low-voltage-points.ts'
import { COMFORT, type PlacementRoom, STANDARD } from './placement-room.ts'
import { LOW_Z, type Place, TV_Z } from './points.ts'
import { middle, opposite, quietWalls } from './wall-choice.ts'

/** Sockets behind a television on the wall, by class. */
const BEHIND_TV = [0, 2, 2, 3]
const WIFI_BELOW_CEILING = 200
/** From the middle of the sofa to the sockets at its ends, and to the network beyond. */
const SOFA_SOCKET = 1100
const SOFA_NETWORK = 1400

export function placeLivingRoom(context: PlacementRoom): void {
  const { placer, needs, kind, rank, classText } = context
  const [wall] = quietWalls(placer)
  if (!wall) return

  const center = middle(placer, wall, LOW_Z)
  const at = (shift: number, z: number): Place => ({ wallId: wall.id, u: center + shift, z })
  needs.putSocket(
    BEHIND_TV[rank] ?? 0,
    [{ ...at(0, TV_Z), maxShift: 500 }],
    `Розетки за телевизором на стене, ${TV_Z} мм — ТВ-зона класса ${classText}`,
  )
  needs.putSocket(
    rank >= COMFORT ? 3 : 2,
    [{ ...at(0, LOW_Z), maxShift: 500 }],
    `Розетки ТВ-зоны у тумбы, ${LOW_Z} мм — класс ${classText}`,
  )
  lowVoltageAt(context, 'tv', at(300, rank >= STANDARD ? TV_Z : LOW_Z))
  lowVoltageAt(context, 'internet', at(300, LOW_Z))

  const sofaWall = opposite(placer, wall)
  if (sofaWall && rank >= STANDARD) {
    const sofa = middle(placer, sofaWall, LOW_Z)
    const atSofa = (shift: number): Place => ({ wallId: sofaWall.id, u: sofa + shift, z: LOW_Z })
    for (const shift of [-SOFA_SOCKET, SOFA_SOCKET]) {
      needs.putSocket(
        rank >= COMFORT ? 2 : 1,
        [atSofa(shift)],
        `Розетка у дивана — класс ${classText}`,
      )
    }
    lowVoltageAt(context, 'internet', atSofa(SOFA_NETWORK))
  }
  lowVoltageAt(context, 'internet', at(-300, LOW_Z))
  lowVoltageAt(context, 'wifi', at(0, wall.height - WIFI_BELOW_CEILING))
  needs.putLed(kind, { niche: { wallId: wall.id, center } })
}
