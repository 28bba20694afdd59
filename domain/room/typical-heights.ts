// At which heights sockets, switches, lights and outlets are usually mounted.
// Millimetres from the floor to the element's centre, for an LED strip to its bottom. The first
// height is the one that an element gets while nobody has measured it; a drag snaps to all of them.

import type { Room, WallElement } from '../records/room.ts'
import { ELEMENT_DEFAULTS } from './elements.ts'
import { LOW_VOLTAGE_SPECS, lowVoltageOf } from './fittings.ts'
import { fixtureOf, PLUMBING_FIXTURES } from './plumbing.ts'

/** The band above a kitchen worktop, from its lower to its upper edge. */
export const KITCHEN_APRON = { bottomMm: 850, topMm: 1450 } as const

export interface TypicalHeight {
  z: number
  label: string
}

/** Where such an element is usually mounted in such a room. */
export function typicalHeights(
  room: Room,
  element: WallElement,
  options: { apronBottom?: number; apronTop?: number; wallHeight?: number } = {},
): TypicalHeight[] {
  const {
    apronBottom = KITCHEN_APRON.bottomMm,
    apronTop = KITCHEN_APRON.topMm,
    wallHeight,
  } = options
  const inKitchen = room.kind === 'kitchen'
  const inWetRoom = room.kind === 'bathroom' || room.kind === 'toilet'

  const heights: number[] = []
  switch (element.type) {
    case 'socket':
      heights.push(ELEMENT_DEFAULTS.socket.elevation)
      if (inKitchen) heights.push(1100, apronBottom + 250, 600, 2000)
      if (inWetRoom) heights.push(1000)
      break
    case 'switch':
      heights.push(ELEMENT_DEFAULTS.switch.elevation)
      break
    case 'light':
      heights.push(ELEMENT_DEFAULTS.light.elevation, 1500)
      break
    case 'lowvoltage':
      heights.push(LOW_VOLTAGE_SPECS[lowVoltageOf(element)].elevation, 300)
      break
    case 'plumbing':
      heights.push(PLUMBING_FIXTURES[fixtureOf(element)].elevation)
      break
    case 'led':
      heights.push(ELEMENT_DEFAULTS.led.elevation)
      if (wallHeight) heights.push(wallHeight - 120)
      if (inKitchen) heights.push(apronTop - 40)
      break
  }
  return [...new Set(heights)].map((z) => ({ z, label: String(z) }))
}
