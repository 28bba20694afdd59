// A finished flat of ten rooms, 126 m², with everything that a crew places in it.
//
//   bathroom │ toilet │ bedroom │ kids' room
//   ─────────┴────────┴─────────┴───────────
//   hall              │ corridor
//   ──────────────────┴─────────────────────
//   kitchen    │ living room    │ study
//              │ balcony        │

import type { ProjectRoom } from '../domain/records/projects.ts'
import type {
  CeilingLight,
  CeilingLightKind,
  DedicatedLine,
  LowVoltageKind,
  PlumbingFixture,
  Room,
  RoomKind,
  WallElement,
} from '../domain/records/room.ts'

/**
 * Expands a compact table of ten rectangular rooms into full room records and wraps them as the
 * project rooms that the benchmarks read. Each entry of `rooms` gives a rectangle and a `Content`,
 * whose tuples start with a wall number from 0 to 3 and an offset along that wall in millimetres.
 * `room` turns these tuples into wall elements, adds the ceiling lights and builds the four walls.
 * All rooms share one system of coordinates with y pointing up, so their rectangles have to fit
 * together like the drawing above.
 */
type Place = readonly [wall: number, offset: number]

/**
 * Every list may be left out, and then nothing is placed for it. An offset has to stay within its
 * wall, which is as long as the room's width for walls 0 and 2 and as its depth for walls 1 and 3.
 * Sizes and heights that a tuple doesn't carry are set in `room`.
 */
interface Content {
  windows?: readonly Place[]
  doors?: readonly Place[]
  openings?: readonly Place[]
  /** The third number counts the posts. */
  sockets?: readonly (readonly [wall: number, offset: number, gang: number])[]
  lines?: readonly (readonly [wall: number, offset: number, DedicatedLine])[]
  switches?: readonly (readonly [wall: number, offset: number, gang: number])[]
  lowVoltage?: readonly (readonly [wall: number, offset: number, LowVoltageKind])[]
  wallLights?: readonly Place[]
  plumbing?: readonly (readonly [wall: number, offset: number, PlumbingFixture])[]
  risers?: readonly Place[]
  /** The third number is a strip's length. */
  led?: readonly (readonly [wall: number, offset: number, width: number])[]
  /** Columns and rows of a grid of spots. */
  spots?: readonly [columns: number, rows: number]
  lamp?: CeilingLightKind
}

/** A rectangle of the plan; wall 0 runs along its lower side, the others follow to the left. */
export function room(
  name: string,
  kind: RoomKind,
  [x, y, width, depth]: readonly [number, number, number, number],
  content: Content,
): Room {
  // The order of the `put` calls below decides each element's id, so moving one renames all the
  // elements that come after it in the same room.
  const elements: WallElement[] = []
  // Adds one element for each place, all with the same `fields`. A missing list counts as empty,
  // so callers can pass the optional lists of `Content` as they are.
  const put = (places: readonly Place[] = [], fields: Omit<WallElement, 'id' | 'wallId'>): void => {
    for (const [wall, offset] of places) {
      // The length is read before the push, so the ids of a room count from 0 without gaps. The
      // name is part of the id because two rooms are of the kind `bedroom` and their counts would
      // otherwise give equal ids.
      elements.push({
        id: `${kind}-${name}-${elements.length}`,
        wallId: `w${wall}`,
        offset,
        ...fields,
      })
    }
  }
  const { windows, doors, openings, wallLights, risers } = content
  put(windows, { type: 'window', width: 1500, height: 1500, elevation: 800, depth: 250 })
  // A radiator takes the wall and offset of its window. It reaches from 120 to 620 mm, which keeps
  // it below the window's lower edge at 800 mm. The balcony has windows but gets no radiators.
  if (kind !== 'balcony') {
    put(windows, {
      type: 'radiator',
      width: 1200,
      height: 500,
      elevation: 120,
      depth: 100,
      radiatorWork: 'new',
    })
  }
  put(doors, { type: 'door', width: 800, height: 2050 })
  put(openings, { type: 'opening', width: 1200, height: 2200 })
  // The number of posts differs from tuple to tuple while `put` shares its fields among all
  // places, so each socket goes in by a call of its own. In the hall `[2, 3300, 2]` becomes a
  // socket of two posts on `w2` at 3300.
  for (const [wall, offset, gang] of content.sockets ?? []) {
    put([[wall, offset]], { type: 'socket', gang, elevation: 300 })
  }
  // A dedicated line is also an element of type `socket`, told apart by `dedicatedLine` and
  // without a `gang`. A dishwasher or washer is listed here for its power and again under
  // `plumbing` for its water, at the same wall and offset, so move both together.
  for (const [wall, offset, dedicatedLine] of content.lines ?? []) {
    put([[wall, offset]], { type: 'socket', dedicatedLine, elevation: 600 })
  }
  for (const [wall, offset, gang] of content.switches ?? []) {
    put([[wall, offset]], { type: 'switch', gang, elevation: 900 })
  }
  // These elements get no elevation, and neither does the plumbing below: the field is absent, not
  // zero.
  for (const [wall, offset, lowVoltage] of content.lowVoltage ?? []) {
    put([[wall, offset]], { type: 'lowvoltage', lowVoltage })
  }
  put(wallLights, { type: 'light', elevation: 2000 })
  for (const [wall, offset, fixture] of content.plumbing ?? []) {
    // For other fixtures this is `false`, which spreads to nothing, so they have no `installation`
    // key at all.
    const installation = fixture === 'toilet' && { installation: true }
    put([[wall, offset]], { type: 'plumbing', fixture, ...installation })
  }
  put(risers, { type: 'riser', medium: 'shared', depth: 110 })
  for (const [wall, offset, width] of content.led ?? []) {
    put([[wall, offset]], { type: 'led', width, elevation: 2500 })
  }

  // Without spots the grid has no cells, so the callback never runs and never divides by zero.
  const [columns, rows] = content.spots ?? [0, 0]
  // Fills the grid row by row and puts each spot in the middle of its cell, half a cell from the
  // walls. In the kitchen, 4200 by 4000 with 4 columns and 2 rows, spot 5 is in column 1 and row
  // 1: its offset is 4200 × 1.5 / 4 = 1575 and its distance from wall 0 is 4000 × 1.5 / 2 = 3000.
  const ceiling = Array.from({ length: columns * rows }, (_, i): CeilingLight => {
    const column = i % columns
    const row = Math.floor(i / columns)
    return {
      id: `${name}-spot-${i}`,
      kind: 'spot',
      wallId: 'w0',
      offset: Math.round((width * (column + 0.5)) / columns),
      distance: Math.round((depth * (row + 0.5)) / rows),
    }
  })
  // The lamp comes on top of the spots. Each room with a lamp has an even number of columns or
  // rows, so no spot falls on the middle: the living room's lamp is at 2750, between spots at 2063
  // and 3438.
  if (content.lamp) {
    const middle = { offset: width / 2, distance: depth / 2 }
    ceiling.push({ id: `${name}-lamp`, kind: content.lamp, wallId: 'w0', ...middle })
  }
  return {
    id: `room-${name}`,
    name,
    kind,
    ceilingHeight: 2700,
    walls: [width, depth, width, depth].map((length, i) => ({
      id: `w${i}`,
      length,
      angleToNext: 90,
    })),
    elements,
    ceiling,
    placement: { x, y, rotationDeg: 0 },
  }
}

/**
 * Neighbours stand 120 mm apart, the balcony 300 mm from the living room: the hall ends at x =
 * 3600 and the corridor starts at 3720. Resizing a room therefore means moving those beside it. A
 * door or opening is listed in only one of the two rooms it joins. Offsets on wall 2 run from
 * right to left, so the kitchen door at 1300 is at x = 2900.
 */
const rooms: Room[] = [
  room('Прихожая', 'hall', [0, 4120, 3600, 1500], {
    doors: [[3, 300]],
    openings: [[1, 150]],
    sockets: [
      [0, 1000, 1],
      [2, 3300, 2],
    ],
    switches: [[3, 1250, 2]],
    lowVoltage: [
      [2, 1250, 'intercom'],
      [0, 1500, 'internet'],
    ],
    spots: [4, 1],
  }),
  room('Коридор', 'corridor', [3720, 4120, 9420, 1500], {
    sockets: [
      [0, 4700, 1],
      [0, 6600, 1],
      [1, 700, 1],
    ],
    switches: [
      [0, 250, 1],
      [1, 300, 1],
    ],
    lowVoltage: [[2, 300, 'wifi']],
    spots: [7, 1],
  }),
  room('Кухня', 'kitchen', [0, 0, 4200, 4000], {
    windows: [[0, 1300]],
    doors: [[2, 1300]],
    sockets: [
      [3, 600, 2],
      [3, 1500, 3],
      [3, 3300, 2],
      [0, 300, 2],
      [1, 900, 2],
      [1, 2600, 1],
    ],
    lines: [
      [3, 1100, 'stove'],
      [3, 2100, 'oven'],
      [3, 2500, 'dishwasher'],
      [3, 2900, 'hood'],
    ],
    switches: [[2, 1150, 2]],
    lowVoltage: [
      [1, 1500, 'tv'],
      [3, 2700, 'leak_sensor'],
    ],
    plumbing: [
      [3, 3000, 'kitchen_sink'],
      [3, 2500, 'dishwasher'],
    ],
    risers: [[3, 3850]],
    led: [[3, 600, 2700]],
    spots: [4, 2],
    lamp: 'pendant',
  }),
  room('Гостиная', 'living', [4320, 0, 5500, 4000], {
    windows: [
      [0, 600],
      [0, 3400],
    ],
    doors: [
      [2, 2300],
      [0, 2350],
    ],
    sockets: [
      [0, 300, 2],
      [1, 600, 2],
      [1, 2000, 4],
      [1, 3300, 2],
      [2, 900, 1],
      [3, 800, 2],
      [3, 3000, 2],
    ],
    lines: [[1, 3700, 'aircon']],
    switches: [
      [2, 2150, 2],
      [3, 500, 1],
    ],
    lowVoltage: [
      [1, 2200, 'tv'],
      [1, 1800, 'internet'],
    ],
    wallLights: [
      [3, 1500],
      [3, 2500],
    ],
    led: [
      [1, 100, 3800],
      [2, 100, 5300],
    ],
    spots: [4, 3],
    lamp: 'chandelier',
  }),
  room('Кабинет', 'other', [9940, 0, 3200, 4000], {
    windows: [[0, 800]],
    doors: [[2, 1200]],
    sockets: [
      [0, 400, 2],
      [1, 1200, 3],
      [1, 2800, 1],
      [3, 900, 2],
      [3, 2500, 1],
    ],
    lines: [[1, 3700, 'aircon']],
    switches: [[2, 1050, 1]],
    lowVoltage: [[1, 1400, 'internet']],
    spots: [2, 2],
    lamp: 'panel',
  }),
  room('Ванная', 'bathroom', [0, 5740, 2400, 3800], {
    doors: [[0, 1300]],
    sockets: [
      [1, 1500, 2],
      [3, 900, 1],
    ],
    lines: [
      [3, 2600, 'washer'],
      [3, 3200, 'boiler'],
      [1, 300, 'warm_floor'],
    ],
    switches: [[0, 1100, 2]],
    lowVoltage: [[3, 2000, 'leak_sensor']],
    wallLights: [[1, 1900]],
    plumbing: [
      [1, 1900, 'sink'],
      [2, 1200, 'bath'],
      [3, 2600, 'washer'],
      [1, 3000, 'towel_rail'],
    ],
    risers: [[1, 3600]],
    spots: [2, 3],
  }),
  room('Туалет', 'toilet', [2520, 5740, 1200, 3800], {
    doors: [[0, 100]],
    sockets: [[3, 2500, 1]],
    switches: [[0, 1050, 1]],
    lowVoltage: [[1, 3000, 'leak_sensor']],
    plumbing: [
      [2, 600, 'toilet'],
      [1, 1500, 'sink'],
    ],
    risers: [[2, 100]],
    spots: [1, 2],
  }),
  room('Спальня', 'bedroom', [3840, 5740, 4500, 3800], {
    windows: [[2, 1100]],
    doors: [[0, 1500]],
    sockets: [
      [1, 500, 2],
      [1, 2700, 2],
      [2, 400, 1],
      [3, 800, 2],
      [3, 2900, 1],
    ],
    lines: [[3, 300, 'aircon']],
    switches: [
      [0, 1350, 2],
      [1, 700, 1],
      [1, 2500, 1],
    ],
    lowVoltage: [[3, 1900, 'tv']],
    wallLights: [
      [1, 800],
      [1, 2400],
    ],
    led: [[1, 500, 2200]],
    spots: [3, 2],
    lamp: 'chandelier',
  }),
  room('Детская', 'bedroom', [8460, 5740, 4680, 3800], {
    windows: [[2, 900]],
    doors: [[0, 1300]],
    sockets: [
      [1, 600, 2],
      [1, 2500, 2],
      [2, 300, 1],
      [3, 900, 2],
      [3, 2700, 1],
    ],
    switches: [[0, 1150, 2]],
    lowVoltage: [[3, 1200, 'internet']],
    wallLights: [[1, 1500]],
    spots: [3, 2],
    lamp: 'chandelier',
  }),
  room('Балкон', 'balcony', [4320, -1500, 5500, 1200], {
    windows: [
      [0, 600],
      [0, 3200],
    ],
    sockets: [[3, 600, 1]],
    switches: [[2, 2100, 1]],
    wallLights: [[1, 600]],
  }),
]

/**
 * Keep the order of the rooms: other benchmarks pick them by index, such as 0 for the hall, 3 for
 * the living room and 6 for the toilet.
 */
export const flat: readonly ProjectRoom[] = rooms.map((room, i) => ({
  id: `project-${room.id}`,
  sortOrder: i,
  room,
}))
