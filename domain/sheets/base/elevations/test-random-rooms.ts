// Rooms as crews leave them: some sizes missing, points close together, switches beside doors. The same
// number always gives the same room. Everything stands on its wall, and no opening in another.

import {
  DedicatedLine,
  LowVoltageKind,
  PlumbingFixture,
  type Room,
  SwitchKind,
  type WallElement,
} from '../../../records/room.ts'

type Random = () => number

/** Numbers from 0 to 1 (Park–Miller). */
function randomFrom(seed: number): Random {
  let state = (seed * 48271 + 11) % 2147483647
  return () => {
    state = (state * 48271) % 2147483647
    return state / 2147483647
  }
}

function oneOf<Item>(random: Random, items: readonly Item[]): Item {
  return items[Math.floor(items.length * random())]!
}

type Fields = Omit<WallElement, 'id' | 'wallId'>

/** What takes a part of the wall, with its usual width; the fields may go unmeasured. */
const WIDE: readonly (readonly [
  width: number,
  type: WallElement['type'],
  sizes: Partial<Fields>,
])[] = [
  [1200, 'window', { width: 1200, height: 1400, elevation: 850 }],
  [800, 'door', { width: 800, height: 2050 }],
  [900, 'opening', { width: 900, height: 2100 }],
  [1000, 'radiator', { width: 1000, height: 500, elevation: 120 }],
  [110, 'riser', { depth: 110, medium: 'water' }],
  [400, 'vent', { width: 300, depth: 250 }],
  [400, 'box', { width: 400, depth: 250 }],
  [1000, 'heating_pipe', { width: 700, elevation: 100 }],
  [1000, 'led', { width: 900, elevation: 2300 }],
]

const POINTS: readonly ((random: Random) => Fields)[] = [
  (random) => ({ type: 'socket', gang: 1 + Math.floor(4 * random()) }),
  (random) => ({ type: 'socket', elevation: 100 + Math.round(1200 * random()) }),
  (random) => ({
    ...{ type: 'socket', elevation: 600 },
    dedicatedLine: oneOf(random, DedicatedLine.options),
  }),
  (random) => ({ type: 'switch', gang: 1 + Math.floor(3 * random()) }),
  (random) => ({ type: 'switch', switchKind: oneOf(random, SwitchKind.options) }),
  () => ({ type: 'light' }),
  (random) => ({ type: 'lowvoltage', lowVoltage: oneOf(random, LowVoltageKind.options) }),
  (random) => ({ type: 'plumbing', fixture: oneOf(random, PlumbingFixture.options) }),
]

/** On these nobody puts a socket. */
const BARE: readonly WallElement['type'][] = ['door', 'opening', 'riser', 'vent', 'box']

/** Up to `most` wide elements side by side, and as many points between them or under windows. */
function elementsOn(length: number, most: number, random: Random): Fields[] {
  const elements: Fields[] = []
  const bare: [from: number, to: number][] = []
  let reached = 0
  for (let left = Math.round(most * random()); left > 0; left--) {
    const [width, type, sizes] = oneOf(random, WIDE)
    const offset = reached + Math.round(500 * random())
    if (offset + width > length) continue

    const measured = Object.entries(sizes).filter(() => random() < 0.8)
    elements.push({ type, offset, ...Object.fromEntries(measured) })
    reached = offset + width
    if (BARE.includes(type)) bare.push([offset - 200, reached + 200])
  }
  for (let left = Math.round(most * random()); left > 0 && length > 700; left--) {
    const offset = 300 + Math.round((length - 600) * random())
    if (bare.some(([from, to]) => offset > from && offset < to)) continue
    elements.push({ ...oneOf(random, POINTS)(random), offset })
  }
  return elements
}

/** A rectangle, or an L of six walls. */
export function randomRoom(seed: number, most: number): Room {
  const random = randomFrom(seed)
  const between = (from: number, to: number) => Math.round(from + (to - from) * random())
  const [width, depth] = [between(900, 6500), between(900, 4500)]
  const [notchWidth, notchDepth] = [between(300, width - 400), between(300, depth - 400)]
  const isRectangle = random() < 0.6
  const lengths = isRectangle
    ? [width, depth, width, depth]
    : [width, depth - notchDepth, notchWidth, notchDepth, width - notchWidth, depth]
  const unmeasured = random() < 0.3 ? between(1, lengths.length - 1) : -1

  return {
    id: `random-${seed}`,
    name: oneOf(random, ['Кухня', 'Гостевая спальня с гардеробной', 'Ванная']),
    kind: oneOf(random, ['kitchen', 'bathroom', 'bedroom']),
    ...(random() < 0.8 && { ceilingHeight: between(2600, 3300) }),
    walls: lengths.map((length, i) => ({
      id: `w${i}`,
      ...(i !== unmeasured && { length }),
      ...(!isRectangle && { angleToNext: i === 2 ? 270 : 90 }),
    })),
    elements: lengths.flatMap((length, wall) =>
      elementsOn(length, most, random).map((fields, i) => ({
        ...fields,
        id: `${wall}-${i}`,
        wallId: `w${wall}`,
      })),
    ),
  }
}
