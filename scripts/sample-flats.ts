// The flats that `npm run sheets` draws: one of a single room, one of three rooms with an L-shaped hall
// and a loggia that nobody put on the plan, the one of ten rooms that benchmarks use, and single rooms.

import { room, flat as tenRooms } from '../bench/flat.ts'
import type { Room } from '../domain/records/room.ts'
import type { ProjectTechPlan } from '../domain/records/tech-plan.ts'
import { samplePlan } from '../domain/room/samples.ts'

export interface SampleFlat {
  name: string
  rooms: readonly { id: string; room: Room }[]
  /** Where the crew marked panels and the water inlet. */
  doc: ProjectTechPlan
}

//  bathroom │ room with a kitchen
//  hall     │
const studio: Room[] = [
  room('Комната-кухня', 'kitchen', [1820, 0, 4600, 5200], {
    windows: [[1, 1900]],
    openings: [[3, 3700]],
    sockets: [
      [0, 500, 2],
      [0, 2400, 3],
      [2, 600, 2],
      [2, 3600, 3],
      [3, 1500, 1],
    ],
    lines: [
      [0, 1300, 'stove'],
      [0, 1900, 'oven'],
      [0, 3300, 'dishwasher'],
      [1, 4600, 'aircon'],
    ],
    switches: [[3, 3500, 2]],
    lowVoltage: [
      [2, 1100, 'tv'],
      [2, 1400, 'internet'],
    ],
    plumbing: [
      [0, 2800, 'kitchen_sink'],
      [0, 3300, 'dishwasher'],
    ],
    risers: [[0, 4400]],
    led: [[0, 300, 3600]],
    spots: [3, 2],
    lamp: 'chandelier',
  }),
  room('Прихожая', 'hall', [0, 0, 1700, 2900], {
    doors: [
      [0, 400],
      [2, 500],
    ],
    sockets: [[3, 1400, 1]],
    switches: [
      [0, 1400, 2],
      [2, 1450, 1],
    ],
    lowVoltage: [[1, 300, 'intercom']],
    spots: [1, 3],
  }),
  room('Санузел', 'bathroom', [0, 3020, 1700, 2180], {
    sockets: [[1, 500, 1]],
    lines: [[2, 300, 'washer']],
    plumbing: [
      [1, 900, 'sink'],
      [2, 700, 'washer'],
      [3, 500, 'toilet'],
      [3, 1400, 'shower'],
    ],
    risers: [[3, 100]],
    spots: [2, 2],
  }),
]

//      bedroom   │
//    ────────────┤ living room      loggia, off the plan
//    hall        │
//    ┌── ────────┤
//    │  │bathroom│
//  kitchen ──────┘
const hall = room('Прихожая', 'hall', [0, 0, 5000, 1500], {
  doors: [
    [5, 1900],
    [4, 600],
    [2, 1200],
    [1, 350],
    [0, 3300],
  ],
  sockets: [
    [0, 1200, 1],
    [0, 2600, 2],
    [4, 1700, 1],
  ],
  switches: [
    [5, 1700, 2],
    [2, 2150, 1],
  ],
  lowVoltage: [
    [5, 1450, 'intercom'],
    [0, 700, 'wifi'],
  ],
  spots: [4, 1],
})
const threeRooms: Room[] = [
  {
    ...hall,
    walls: [5000, 1500, 3000, 1500, 2000, 3000].map((length, i) => ({
      id: `w${i}`,
      length,
      angleToNext: i === 2 ? 270 : 90,
    })),
  },
  room('Кухня', 'kitchen', [-1500, 3120, 3500, 3300], {
    windows: [[2, 1000]],
    sockets: [
      [3, 600, 2],
      [3, 1700, 2],
      [1, 900, 2],
      [1, 2500, 1],
    ],
    lines: [
      [3, 1100, 'stove'],
      [3, 1400, 'oven'],
      [3, 2600, 'dishwasher'],
      [3, 1250, 'hood'],
    ],
    switches: [[0, 3250, 2]],
    lowVoltage: [[1, 1300, 'tv']],
    plumbing: [
      [3, 2100, 'kitchen_sink'],
      [3, 2600, 'dishwasher'],
    ],
    risers: [[3, 3150]],
    led: [[3, 500, 2400]],
    spots: [3, 2],
    lamp: 'pendant',
  }),
  room('Санузел', 'bathroom', [2120, 1620, 2880, 1800], {
    sockets: [[1, 600, 1]],
    lines: [
      [3, 1500, 'washer'],
      [2, 2500, 'warm_floor'],
    ],
    lowVoltage: [[2, 1300, 'leak_sensor']],
    plumbing: [
      [1, 950, 'sink'],
      [2, 900, 'bath'],
      [3, 1350, 'washer'],
      [0, 2500, 'toilet'],
    ],
    risers: [[2, 2750]],
    spots: [3, 2],
  }),
  room('Гостиная', 'living', [5120, -1500, 4300, 4920], {
    windows: [[1, 700]],
    doors: [[1, 3100]],
    sockets: [
      [0, 600, 2],
      [0, 3400, 2],
      [2, 700, 1],
      [2, 2100, 4],
      [3, 600, 2],
    ],
    lines: [[0, 300, 'aircon']],
    switches: [[3, 3300, 2]],
    lowVoltage: [
      [2, 2400, 'tv'],
      [2, 2700, 'internet'],
    ],
    wallLights: [
      [0, 1400],
      [0, 2600],
    ],
    spots: [3, 3],
    lamp: 'chandelier',
  }),
  room('Спальня', 'bedroom', [0, -3720, 5000, 3600], {
    windows: [[0, 1700]],
    sockets: [
      [1, 500, 2],
      [1, 2600, 2],
      [3, 1800, 2],
      [0, 400, 1],
    ],
    lines: [[0, 4700, 'aircon']],
    switches: [
      [2, 800, 2],
      [1, 800, 1],
      [1, 2400, 1],
    ],
    lowVoltage: [[3, 1500, 'tv']],
    wallLights: [
      [1, 1000],
      [1, 2200],
    ],
    lamp: 'chandelier',
  }),
  {
    ...room('Лоджия', 'balcony', [0, 0, 3200, 1200], {
      windows: [[0, 800]],
      sockets: [[3, 600, 1]],
      wallLights: [[1, 600]],
    }),
    placement: undefined,
  },
]

const flatOf = (
  name: string,
  rooms: readonly Room[],
  doc: Omit<ProjectTechPlan, 'version'>,
): SampleFlat => ({
  name,
  rooms: rooms.map((room) => ({ id: `project-${room.id}`, room })),
  doc: { version: 1, ...doc },
})

export const SAMPLE_FLATS: readonly SampleFlat[] = [
  flatOf('studio', studio, {
    panel: { roomId: 'room-Прихожая', wallId: 'w3', offset: 800 },
    waterInlet: { roomId: 'room-Санузел', wallId: 'w3', offset: 200 },
  }),
  flatOf('three-rooms', threeRooms, {
    panel: { roomId: 'room-Прихожая', wallId: 'w5', offset: 800 },
    waterInlet: { roomId: 'room-Санузел', wallId: 'w2', offset: 2600 },
  }),
  {
    name: 'flat',
    rooms: tenRooms,
    doc: {
      version: 1,
      panel: { roomId: tenRooms[0]!.id, wallId: 'w3', offset: 1300 },
      waterInlet: { roomId: tenRooms[6]!.id, wallId: 'w2', offset: 300 },
    },
  },
  flatOf('rooms', samplePlan.rooms, {}),
]
