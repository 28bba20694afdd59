// Labels of the pipes that go down from a cabinet over an installation, between its niche and the floor.
// Each reads upward under its pipe. The outputs of a manifold stand in one row; the manifold in front
// comes first, since its pipes are those that one sees.
//
//   ║  ║  ║
//   Т  Т  Т
//   3  3  3      in front
//   1  2  3
//
//   В  В  В      behind
//   1  1  1

import type { CabinetManifold } from '../../../design/cabinet/layout.ts'
import type { Water } from '../../../records/water-cabinet.ts'
import { boxesOverlap, type SheetBox } from '../boxes.ts'
import { INK, LW } from '../inks.ts'
import { textWidth } from '../text.ts'
import { WATER_INK } from './front-pen.ts'
import {
  coverLines,
  type InstallScene,
  levelBox,
  TURNED,
  turnedBox,
  writeLabel,
} from './install-scene.ts'
import { HALF_SMALL, SMALL_H } from './letters.ts'
import { outputCode, outputText } from './manifolds.ts'
import { manifoldOrder } from './mounting.ts'

interface PipeLabel {
  /** The pipe's axis on the sheet. */
  x: number
  water: Water
  color: string
  /** The full text, and one for where there is little room. */
  text: string
  short: string
}

type Length = 'text' | 'short'

/** A label and the y at which it ends. */
interface Place {
  label: PipeLabel
  text: string
  y: number
}

export function labelPipesDown(scene: InstallScene): void {
  const { layout, niche } = scene
  const rows = manifoldOrder(layout)
    .toReversed()
    .map((manifold) => outputLabels(scene, manifold))
  const places = placeRows(scene, rows, ['text', 'short'])
  const isWhole = places.length === rows.flat().length
  for (const place of isWhole ? places : placeRows(scene, rows, ['short'])) write(scene, place)

  for (const { x, dir, label: text, water } of layout.ports) {
    if (dir !== 'down') continue
    const label = { x: niche.X(x), water, color: WATER_INK[water], text, short: text }
    const row = findRow(scene, [], [label], 'text')
    if (row) write(scene, row[0]!)
    else writeBeside(scene, label)
  }
}

/** All labels that find room, each row as long as one of `lengths` allows. */
function placeRows(
  scene: InstallScene,
  rows: readonly (readonly PipeLabel[])[],
  lengths: readonly Length[],
): Place[] {
  const places: Place[] = []
  const find = (labels: readonly PipeLabel[]) => {
    const taken = places.flatMap((place) => [boxOf(place), wayTo(scene, place)])
    for (const length of lengths) {
      const row = findRow(scene, taken, labels, length)
      if (row) return row
    }
    return null
  }
  for (const labels of rows) {
    const row = find(labels)
    if (row) {
      places.push(...row)
      continue
    }
    // Pipes that are drawn too close for one row take two.
    for (const odd of [1, 0]) places.push(...(find(labels.filter((_, i) => i % 2 !== odd)) ?? []))
  }
  return places
}

function outputLabels(
  { layout, options, niche }: InstallScene,
  { water, outputs }: CabinetManifold,
): PipeLabel[] {
  return outputs.map(({ n, x, used }) => {
    const short = used ? outputCode(water, n) : 'рез.'
    return {
      x: niche.X(x),
      water,
      color: used ? WATER_INK[water] : INK.gray,
      text: outputText(layout, water, n, options.tags) ?? short,
      short,
    }
  })
}

const BELOW_NICHE = 1.5
const STEP = 0.8

/** The highest row in which all labels have room; null when there is none. */
function findRow(
  scene: InstallScene,
  taken: readonly SheetBox[],
  labels: readonly PipeLabel[],
  length: Length,
): Place[] | null {
  const longest = Math.max(0, ...labels.map((label) => textWidth(label[length], SMALL_H)))
  const { nicheBottomY, floorY } = scene
  for (let y = nicheBottomY + BELOW_NICHE; y + longest < floorY - 1; y += STEP) {
    const row = labels.map((label): Place => ({ label, text: label[length], y }))
    const boxes = row.map(boxOf)
    const hasRoom = boxes.every((box, i) => {
      const next = boxes[i + 1]
      return isFree(scene, taken, box) && !(next && boxesOverlap(box, next, BESIDE))
    })
    if (hasRoom) return row
  }
  return null
}

/** Figures don't reach below their baseline. */
function boxOf({ label, text, y }: Place): SheetBox {
  const below = text === label.short ? 0 : 0.48
  return turnedBox(label.x + HALF_SMALL, y, text, below)
}

/** From the pipe's end to its label. */
function wayTo({ nicheBottomY }: InstallScene, { label, y }: Place): SheetBox {
  return { x0: label.x - 0.1, x1: label.x + 0.1, y0: nicheBottomY, y1: y - 0.4 }
}

/** What labels keep free beside each other, and what below. */
const BESIDE = 0.2
const UNDER = 1.2

function isFree(scene: InstallScene, taken: readonly SheetBox[], box: SheetBox): boolean {
  const roomy = { ...box, y0: box.y0 - UNDER, y1: box.y1 + UNDER }
  return (
    ![...scene.labels, ...taken].some((label) => boxesOverlap(label, roomy, BESIDE)) &&
    !scene.keepOut.some((taken) => boxesOverlap(taken, box, 0.4)) &&
    !scene.room.lines.some((line) => boxesOverlap(line, box))
  )
}

/** Over the lines of the toilet's frame, and joined to the pipe where nothing stands between them. */
function write(scene: InstallScene, place: Place): void {
  const { sheet, room, labels, nicheBottomY } = scene
  const { label, text, y } = place
  coverLines(scene, boxOf(place))

  const way = wayTo(scene, place)
  if (y > nicheBottomY + BELOW_NICHE + 0.1 && !labels.some((one) => boxesOverlap(one, way))) {
    const style = { w: LW.hair, color: WATER_INK[label.water], dash: '1 0.6' }
    sheet.line(label.x, way.y0, label.x, way.y1, style)
    room.lines.push(way)
  }
  writeLabel(scene, label.x + HALF_SMALL, y, text, { ...TURNED, color: label.color })
}

/** From a pipe to a level label beside it, and from the shelf. */
const ASIDE = 1.2
const BELOW_SHELF = 0.8

/** Where the flush plate leaves no room below a pipe, its label reads level beside the pipe's end. */
function writeBeside(scene: InstallScene, { x, text, color }: PipeLabel): void {
  const { nicheBottomY, floorY, leftFace, rightFace } = scene
  const sides = [
    { x: x - ASIDE, anchor: 'end' },
    { x: x + ASIDE, anchor: 'start' },
  ] as const
  for (let y = nicheBottomY + BELOW_SHELF + SMALL_H; y < floorY; y += STEP) {
    const free = sides.find((side) => {
      const box = levelBox(side.x, y, text, side.anchor)
      return box.x0 > leftFace && box.x1 < rightFace && isFree(scene, [], box)
    })
    if (!free) continue

    const { anchor } = free
    coverLines(scene, levelBox(free.x, y, text, anchor))
    writeLabel(scene, free.x, y, text, { anchor, color })
    return
  }
}
