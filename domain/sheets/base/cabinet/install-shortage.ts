// Where the measured place is too small for the cabinet over an installation: the measured wall or
// ceiling as a red dashed line, and what it leaves.

import { boundsOf, boxesOverlap, type SheetBox, type SheetPoint } from '../boxes.ts'
import { FRAME } from '../frames.ts'
import { INK, LW } from '../inks.ts'
import { mmText, textWidth } from '../text.ts'
import {
  type Anchor,
  coverLines,
  type InstallScene,
  isClear,
  isOnLine,
  levelBox,
  TURNED,
  turnedBox,
  writeLabel,
} from './install-scene.ts'
import { SMALL_H } from './letters.ts'

/**
 * A place to try for a level note: x and y of its text, and the end of the text that stands at x.
 * Lists of candidates run from the most wanted place to the least.
 */
type Candidate = readonly [x: number, y: number, anchor: Anchor]

const RED_LINE = { color: INK.note, w: LW.thin, dash: '2.4 1' }

/**
 * The null checks only narrow the types, since `installGeometry` sets `shortW` and `shortH` only
 * where the measure is known.
 */
export function drawMeasuredLimits(scene: InstallScene): void {
  const { geometry, room, ceilingY, floorY, leftEdge, rightEdge } = scene
  const { realR, shortW, realCeil, shortH } = geometry
  if (shortW && realR !== null) {
    const x = room.X(realR)
    drawLimit(scene, [x, ceilingY], [x, floorY])
  }
  if (shortH && realCeil !== null) {
    const y = room.Y(realCeil)
    drawLimit(scene, [leftEdge - 1, y], [rightEdge + 1, y])
  }
}

function drawLimit({ sheet, dashes }: InstallScene, start: SheetPoint, end: SheetPoint): void {
  sheet.line(...start, ...end, RED_LINE)
  dashes.push(boundsOf([start, end]))
}

/**
 * Tries a level note beside the red wall line first, then a turned one along it under the niche.
 * If neither finds room, the line stays without a note.
 */
export function noteShortWidth(scene: InstallScene): void {
  const { geometry, room, ceilingY, nicheTopY, nicheBottomY, floorY } = scene
  const { realR, shortW, side } = geometry
  if (!shortW || realR === null) return

  const x = room.X(realR)
  // `realR` includes the gap at the side, so it is taken off again: with a gap of 20, a wall at
  // 920 gives a niche of up to 900.
  const text = `стена по замеру — ниша до ${mmText(realR - side)}`
  const before = (y: number): Candidate => [x - 1, y, 'end']
  const behind = (y: number): Candidate => [x + 1, y, 'start']
  // Sheet y grows downwards: just under the ceiling, just above the niche, then halfway between
  // them.
  const overNiche = [ceilingY + 2.6, nicheTopY - 0.8, (ceilingY + nicheTopY) / 2 + 0.8]
  const underNiche = steps(nicheBottomY + 3, floorY - 2, 2.6)
  const isWritten = putNote(scene, text, [
    ...overNiche.flatMap((y) => [before(y), behind(y)]),
    ...underNiche.flatMap((y) => [behind(y), before(y)]),
  ])
  if (isWritten) return

  // A turned text runs down from its y, so its whole length must fit above the floor. When the
  // space under the niche is shorter than that, `steps` returns an empty list and nothing is
  // written.
  const lowest = floorY - 1 - textWidth(text, SMALL_H)
  putTurnedNote(
    scene,
    text,
    steps(nicheBottomY + 1.5, lowest, 1.5).flatMap((y) => [
      [x - 0.6, y],
      [x + 2.2, y],
    ]),
  )
}

export function noteShortHeight(scene: InstallScene): void {
  const { geometry, room, leftEdge, leftFace, ceilingY } = scene
  const { realCeil, shortH } = geometry
  if (!shortH || realCeil === null) return

  const y = room.Y(realCeil)
  const candidates: Candidate[] = [
    [leftEdge - 1.5, y - 0.6, 'end'],
    [leftEdge - 1.5, y + 2.4, 'end'],
    [leftFace + 1, ceilingY + 2.6, 'start'],
  ]
  // The shorter wording is tried only after the full one has failed at all three places, and it is
  // also the one that gets turned.
  const short = `потолок ${mmText(realCeil)}`
  if (putNote(scene, `потолок по замеру ${mmText(realCeil)}`, candidates)) return
  if (putNote(scene, short, candidates)) return
  putTurnedNote(scene, short, [
    [leftEdge - 0.8, y + 0.6],
    [leftEdge - 3, y + 0.6],
  ])
}

/** From `start` on while below `end`. */
function steps(start: number, end: number, step: number): number[] {
  // The small subtraction keeps a rounding error from adding a step that lands on `end`: 0 to 7.8
  // by 2.6 gives 0, 2.6 and 5.2.
  const count = Math.max(0, Math.ceil((end - start) / step - 1e-6))
  return Array.from({ length: count }, (_, i) => start + step * i)
}

/** Clear of all lines, or else over those of the toilet's frame. */
function putNote(scene: InstallScene, text: string, candidates: readonly Candidate[]): boolean {
  const boxOf = ([x, y, anchor]: Candidate) => levelBox(x, y, text, anchor, SMALL_H, 0.5)
  const free = candidates.filter((candidate) => isFreeOfNiche(scene, boxOf(candidate)))
  // An earlier candidate on a line loses to a later one off the lines; only when all free ones are
  // on lines does the first win.
  const place = free.find((candidate) => !isOnLine(scene, boxOf(candidate))) ?? free[0]
  if (!place) return false

  const [x, y, anchor] = place
  // Before the label, so that the text is written over the cover.
  if (isOnLine(scene, boxOf(place))) coverLines(scene, boxOf(place))
  writeLabel(scene, x, y, text, { anchor, color: INK.note })
  return true
}

function putTurnedNote(
  scene: InstallScene,
  text: string,
  candidates: readonly (readonly [x: number, y: number])[],
): void {
  // Unlike `putNote`, this never settles for a place on a line.
  const free = candidates.find(([x, y]) => {
    const box = turnedBox(x, y, text, 0.5)
    return isFreeOfNiche(scene, box) && !isOnLine(scene, box)
  })
  if (free) writeLabel(scene, ...free, text, { ...TURNED, color: INK.note })
}

function isFreeOfNiche(scene: InstallScene, box: SheetBox): boolean {
  const { sheet, room, geometry, nicheTopY, nicheBottomY } = scene
  const niche = { x0: room.X(0), x1: room.X(geometry.W), y0: nicheTopY, y1: nicheBottomY }
  return (
    box.x0 >= FRAME.x0 + 1 &&
    box.x1 <= FRAME.x1 - 1 &&
    !boxesOverlap(niche, box, 0.3) &&
    isClear(scene, box) &&
    !scene.room.lines.some((line) => boxesOverlap(line, box)) &&
    sheet.isFree(box, 0.3)
  )
}
