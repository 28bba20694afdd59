// Drawing, dragging and routing, as they run while a finger moves or after an edit.

import { applyMoves } from '../domain/drawing/dragging/aligning.ts'
import { dragAlongWallOnPlan, dragElement } from '../domain/drawing/dragging/dragging.ts'
import { elevationDrawing } from '../domain/drawing/elevation.ts'
import { planDrawing } from '../domain/drawing/plan.ts'
import { orthoNetwork } from '../domain/drawing/routes/lane-network.ts'
import { orthoPaths, TRUNK_PROFILE } from '../domain/drawing/routes/lane-paths.ts'
import type { RoutePoint } from '../domain/drawing/routes/plan-route.ts'
import { type Drawing, round1, type Shape } from '../domain/drawing/shapes.ts'
import { toSvg } from '../domain/drawing/svg.ts'
import { SVG_STYLE } from '../domain/drawing/svg-style.ts'
import type { ElementType, Room, WallElement } from '../domain/records/room.ts'
import { analyzeRoom } from '../domain/room/analysis.ts'
import { apartmentLayout } from '../domain/room/layout.ts'
import { solveRoom } from '../domain/room/solver.ts'
import type { Case } from './measure.ts'

/** A U-shaped room of 8 walls with 40 elements, most of them on its first wall. */
const room: Room = {
  id: 'room',
  name: 'Кухня-гостиная',
  kind: 'kitchen',
  ceilingHeight: 2700,
  walls: [8000, 4000, 2500, 1500, 3000, 1500, 2500, 4000].map((length, i) => ({
    id: `w${i}`,
    length,
    angleToNext: [90, 90, 90, 270, 270, 90, 90, 90][i]!,
  })),
  elements: Array.from({ length: 40 }, (_, i): WallElement => {
    const types: ElementType[] = ['socket', 'switch', 'window', 'socket', 'radiator', 'plumbing']
    const type = types[i % types.length]!
    const wall = i < 20 ? 0 : 1 + (i % 7)
    return {
      id: `e${i}`,
      type,
      wallId: `w${wall}`,
      offset: 300 + (wall === 0 ? 370 * i : 211 * (i % 5)),
      ...(type === 'window' && { width: 900, height: 1400, elevation: 900 }),
      ...(type === 'radiator' && { width: 700, height: 500, elevation: 120 }),
    }
  }),
}
const solved = solveRoom(room)
const dragOptions = { solved, tolerance: 40 }

const shapes: Shape[] = Array.from({ length: 2000 }, (_, i) => ({
  kind: 'line',
  role: 'dimension',
  refId: `wall-${i}`,
  x1: round1(i * 1.7),
  y1: round1(i * 2.3),
  x2: round1(i * 3.1),
  y2: i,
}))
const drawing: Drawing = { viewBox: { x: 0, y: 0, width: 6200, height: 4600 }, items: shapes }

/** The least that writing the same document takes: its texts and numbers, joined. */
function joinStrings(): string {
  const lines = shapes.map((shape) => {
    if (shape.kind !== 'line') return ''
    const { role, refId, x1, y1, x2, y2 } = shape
    return `<line class="tv-${role}" data-role="${role}" data-ref="${refId}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"/>`
  })
  return `<svg><style>${SVG_STYLE}</style>${lines.join('')}</svg>`
}

/** Six slightly slanted rooms with 60 sockets each. */
const slanted: Room[] = Array.from({ length: 6 }, (_, i) => ({
  id: `r${i}`,
  name: 'Комната',
  kind: i === 0 ? 'hall' : 'bedroom',
  ceilingHeight: 2700,
  walls: [5000, 4000, 5100 + 10 * i, 4005].map((length, w) => ({
    id: `w${w}`,
    length,
    angleToNext: [91, 90, 88.5, 90.5][w]!,
  })),
  elements: [
    { id: 'right', type: 'door', wallId: 'w1', offset: 1500, width: 900 },
    { id: 'up', type: 'door', wallId: 'w2', offset: 2000, width: 900 },
  ],
  placement: { x: 5120 * (i % 3), y: 4100 * Math.floor(i / 3), rotationDeg: 0 },
}))
const points = slanted.flatMap(({ id }) =>
  Array.from(
    { length: 60 },
    (_, i): RoutePoint => ({
      id: `${id}-${i}`,
      roomId: id,
      wallId: `w${i % 4}`,
      offset: 250 + 57 * i,
    }),
  ),
)
const layout = apartmentLayout(slanted)
const network = orthoNetwork(layout, points)

/** A finger that goes along the first wall, over whatever stands there. */
let touch = 0
function nextTouch(): number {
  touch = (touch + 37) % 8000
  return touch
}

export const cases: Case[] = [
  {
    name: 'write an SVG drawing of 2,000 shapes',
    run: () => toSvg(drawing),
    reference: { name: 'joining the same strings', run: joinStrings },
    goal: 'within 2 times the reference',
  },
  {
    name: 'analyse a room of 8 walls and 40 elements, draw its plan and its fullest wall',
    run: () => {
      const analysis = analyzeRoom(room)
      planDrawing(room, analysis.solved)
      return elevationDrawing(room, analysis.solved, 'w0')
    },
    goal: 'under 4 ms',
  },
  {
    name: 'one move of a drag on the wall editor, redrawn',
    run: () => {
      const place = dragElement(room, 'w0', 'e0', nextTouch(), 900, dragOptions)!
      return elevationDrawing(applyMoves(room, [{ id: 'e0', ...place }]), solved, 'w0')
    },
    goal: 'under 1 ms',
  },
  {
    name: 'one move of a drag on the plan, redrawn',
    run: () => {
      const place = dragAlongWallOnPlan(room, 'e0', { x: nextTouch(), y: 0 }, dragOptions)!
      return planDrawing(applyMoves(room, [{ id: 'e0', ...place }]), solved)
    },
    goal: 'under 1 ms',
  },
  {
    name: 'lay the cable lanes of 6 slanted rooms with 60 points each',
    run: () => orthoNetwork(layout, points),
    goal: 'once for a flat',
  },
  {
    name: 'one search for the paths to all 360 points',
    run: () => orthoPaths(network, 'r0-0', { ...TRUNK_PROFILE, offAxis: 1 }),
    goal: 'under 100 ms',
  },
]
