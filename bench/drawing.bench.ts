// What is computed for each move of a finger on a drawing, and the writing of a drawing as a file.

import { applyMoves } from '../domain/drawing/dragging/aligning.ts'
import { dragAlongWallOnPlan, dragElement } from '../domain/drawing/dragging/dragging.ts'
import { elevationDrawing } from '../domain/drawing/elevation.ts'
import { planDrawing } from '../domain/drawing/plan.ts'
import { type Drawing, round1, type Shape } from '../domain/drawing/shapes.ts'
import { toSvg } from '../domain/drawing/svg.ts'
import { SVG_STYLE } from '../domain/drawing/svg-style.ts'
import { solveRoom } from '../domain/room/solver.ts'
import type { Case } from './measure.ts'
import { fullRoom } from './rooms.ts'

const solved = solveRoom(fullRoom)
const dragOptions = { solved, tolerance: 40 }

/** A finger that goes along the first wall, over whatever stands there. */
let touch = 0
function nextTouch(): number {
  touch = (touch + 37) % 8000
  return touch
}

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

export const cases: Case[] = [
  {
    name: 'one move of a drag on a wall with 20 elements, redrawn',
    run: () => {
      const place = dragElement(fullRoom, 'w0', 'e0', nextTouch(), 900, dragOptions)!
      return elevationDrawing(applyMoves(fullRoom, [{ id: 'e0', ...place }]), solved, 'w0')
    },
    goal: { ms: 1 },
  },
  {
    name: 'one move of a drag on the plan of a room with 40 elements, redrawn',
    run: () => {
      const place = dragAlongWallOnPlan(fullRoom, 'e0', { x: nextTouch(), y: 0 }, dragOptions)!
      return planDrawing(applyMoves(fullRoom, [{ id: 'e0', ...place }]), solved)
    },
    goal: { ms: 1 },
  },
  {
    name: 'write an SVG drawing of 2,000 shapes',
    run: () => toSvg(drawing),
    reference: { name: 'joining the same strings', run: joinStrings },
    goal: { times: 2 },
  },
]
