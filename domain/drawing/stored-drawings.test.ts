// Compares whole drawings with the pictures in stored-drawings/, which any browser shows.
// After a wanted change `npm run test:unit -- stored-drawings -u` rewrites them; read the diff.

import { expect, it } from 'vitest'
import type { Room } from '../records/room.ts'
import { sampleKitchen, sampleLivingRoom } from '../room/samples.ts'
import { solveRoom } from '../room/solver.ts'
import { hall, roomOf } from '../room/test-rooms.ts'
import { elevationDrawing } from './elevation.ts'
import { planDrawing } from './plan.ts'
import type { Drawing } from './shapes.ts'
import { toSvg } from './svg.ts'

/**
 * Serves two pictures, the plan and the elevation of `w0`, so an edit here can change both. Six of
 * the eleven elements and both ceiling lights refer to `w0`.
 */
const bathroom: Room = roomOf([2400, 1800, 2400, 1800], {
  name: 'Санузел',
  kind: 'bathroom',
  elements: [
    { id: 'sink', type: 'plumbing', wallId: 'w0', offset: 500, fixture: 'sink' },
    { id: 'washer', type: 'plumbing', wallId: 'w0', offset: 1150, fixture: 'washer' },
    { id: 'toilet', type: 'plumbing', wallId: 'w0', offset: 1850, fixture: 'toilet' },
    { id: 'socket', type: 'socket', wallId: 'w0', offset: 800, elevation: 1000, gang: 2 },
    { id: 'strip', type: 'led', wallId: 'w0', offset: 200, width: 1200, elevation: 2100 },
    { id: 'sensor', type: 'lowvoltage', wallId: 'w0', offset: 2300, lowVoltage: 'leak_sensor' },
    { id: 'risers', type: 'riser', wallId: 'w1', offset: 50, medium: 'shared' },
    { id: 'bath', type: 'plumbing', wallId: 'w1', offset: 1000, fixture: 'bath' },
    { id: 'door', type: 'door', wallId: 'w2', offset: 300, width: 700, height: 2000 },
    { id: 'switch', type: 'switch', wallId: 'w2', offset: 1200, gang: 2 },
    { id: 'box', type: 'box', wallId: 'w3', offset: 1400, width: 400, depth: 300 },
  ],
  ceiling: [
    { id: 'spot', kind: 'spot', wallId: 'w0', offset: 600, distance: 700 },
    { id: 'panel', kind: 'panel', wallId: 'w0', offset: 1500, distance: 700 },
  ],
})

/** So crowded that not every size finds a free place. */
const twoWindows: Room = hall(
  [
    { type: 'window', offset: 420, width: 1500, elevation: 850, height: 1400 },
    { type: 'radiator', offset: 670, width: 1000, elevation: 100, height: 500 },
    { type: 'window', offset: 2960, width: 1380, elevation: 800, height: 1400 },
    { type: 'radiator', offset: 3250, width: 800, elevation: 100, height: 500 },
    { type: 'socket', offset: 180, elevation: 300 },
    { type: 'socket', offset: 2190, elevation: 300, gang: 2 },
    { type: 'socket', offset: 4560, elevation: 300, gang: 3 },
  ],
  { walls: roomOf([5200, 3600, 5200, 3600]).walls },
)

const plan = (room: Room): Drawing => planDrawing(room, solveRoom(room))
/**
 * `wallId` has to be a wall of the same room: the kitchen sample is asked for `k1`, the rooms
 * built with `roomOf` for `w0`.
 */
const elevation = (room: Room, wallId: string): Drawing =>
  elevationDrawing(room, solveRoom(room), wallId)

// The name is both the test's title and the file's name, so it must be unique, and renaming a row
// points it at another file. The drawings are built while this table is evaluated, before a test
// runs: an error thrown in one of them stops the whole file, not just its own row.
it.each([
  ['kitchen-plan', plan(sampleKitchen)],
  ['kitchen-window-wall', elevation(sampleKitchen, 'k1')],
  ['living-room-plan', plan(sampleLivingRoom)],
  ['bathroom-plan', plan(bathroom)],
  ['bathroom-wet-wall', elevation(bathroom, 'w0')],
  ['two-window-wall', elevation(twoWindows, 'w0')],
])('%s', async (name, drawing) => {
  // A line break between neighbouring tags lets a diff show which shape changed. The lookahead
  // skips `></text>`, since a break there would become content of an empty text. The markup
  // includes the style sheet, so a new colour in `ROLE_PAINT` changes all six pictures.
  const oneShapeALine = toSvg(drawing, { width: 800 }).replaceAll(/><(?!\/text)/g, '>\n<')
  // The comparison is asynchronous; without `await` the test could end before a mismatch is
  // reported. The added newline ends the stored file with a complete line.
  await expect(`${oneShapeALine}\n`).toMatchFileSnapshot(`stored-drawings/${name}.svg`)
})
