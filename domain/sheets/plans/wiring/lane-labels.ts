// Labels on cables that run alone: the kind of cable and its group once for each group, and the group's
// number in its other rooms.
//
//   гр.3 ВВГнг-LS 3×2,5         гр.3
//   ─────────────────────      ─────────

import { inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import type { Segment } from '../../base/segments.ts'
import { textWidth } from '../../base/text.ts'
import type { Cable } from './cables.ts'
import type { WiringDrawing } from './drawing.ts'
import type { LabelField } from './label-field.ts'
import { pointToSegment } from './label-geometry.ts'
import { CABLE_LABEL_H, groupInk, trunkLabel } from './net-groups.ts'
import type { SheetPolygon } from './polygons.ts'
import { segmentsOf } from './polylines.ts'
import type { WiringPlan } from './runs.ts'
import { between, distance, moved, towards } from './vectors.ts'

/** A straight piece of a cable without neighbours. */
interface LonePiece {
  cable: Cable
  line: Segment
  length: number
  /** In which it lies; null outside of all. */
  room: SheetPolygon | null
}

export function labelLoneCables(
  field: LabelField,
  { groups }: Pick<WiringPlan, 'groups'>,
  { cables, layout }: WiringDrawing,
): void {
  const pieces = lonePieces(field, cables, layout)
  const numbers = [...new Set(cables.flatMap(({ number }) => number ?? []))].sort((a, b) => a - b)
  for (const number of numbers) {
    const own = pieces.filter(({ cable }) => cable.number === number)
    const group = groups.find((other) => other.number === number)
    const isTrunk = ({ cable }: LonePiece): boolean => cable.trunk
    const trunksFirst = [...own.filter(isTrunk), ...own.filter((piece) => !isTrunk(piece))]
    const named = group && labelFirst(field, trunksFirst, trunkLabel(group))

    for (const room of field.rooms) {
      const inRoom = own.filter((piece) => piece.room === room)
      if (room !== named?.room) labelFirst(field, inRoom, `гр.${number}`)
    }
  }
}

/** The longest first. */
function lonePieces(
  field: LabelField,
  cables: readonly Cable[],
  { edges }: WiringDrawing['layout'],
): LonePiece[] {
  const byId = new Map(cables.map((cable) => [cable.id, cable]))
  const pieces = edges.flatMap(({ a, b, normal, cables: [only, ...others] }): LonePiece[] => {
    const cable = only && others.length === 0 ? byId.get(only.id) : undefined
    if (!only || !cable) return []
    const line: Segment = [moved(a, normal, only.offset), moved(b, normal, only.offset)]
    const room = field.roomAt(moved(line[0], between(...line), 0.5))
    return [{ cable, line, length: distance(a, b), room }]
  })
  return pieces.sort((a, b) => b.length - a.length)
}

/** Writes the text on the first piece that has a place for it; returns that piece. */
function labelFirst(
  field: LabelField,
  pieces: readonly LonePiece[],
  text: string,
): LonePiece | undefined {
  return pieces.find((piece) => tryLabel(field, piece, text))
}

const PLACES = [0.5, 0.35, 0.65, 0.22, 0.78]
/** Baselines over the cable and under it, or left and right of it. */
const BASELINES = [0.7, -2.5]
/** How far a line may lean, as a share of its length. */
const LEAN = 0.03
/** To other cables: nobody may take the text for theirs. */
const OTHERS_AIR = 1.2

function tryLabel(field: LabelField, { cable, line, length }: LonePiece, text: string): boolean {
  const [a, b] = line
  const width = textWidth(text, CABLE_LABEL_H)
  const isLevel = Math.abs(b[1] - a[1]) < LEAN * length
  const isUpright = Math.abs(b[0] - a[0]) < LEAN * length
  if ((!isLevel && !isUpright) || length < width + 1) return false

  const dir = towards(a, b)
  const lane = segmentsOf(field.lanes.get(cable.id) ?? [])
  const isOnLane = (point: SheetPoint): boolean =>
    lane.some(([from, to]) => pointToSegment(point, from, to) < 0.05)
  for (const share of PLACES) {
    const middle = moved(a, dir, length * share)
    // Lanes bend before or after the lines to which they belong.
    if (![-width / 2, width / 2].every((by) => isOnLane(moved(middle, dir, by)))) continue

    for (const over of BASELINES) {
      const [x, y] = isLevel ? [middle[0], middle[1] - over] : [middle[0] - over, middle[1]]
      const box = boxOf(x, y, width, isLevel)
      if (!isFree(field, box, cable)) continue
      const rotate = isLevel ? 0 : -90
      field.sheet.text(x, y, text, {
        h: CABLE_LABEL_H,
        anchor: 'middle',
        rotate,
        color: groupInk(cable.number),
      })
      return true
    }
  }
  return false
}

function boxOf(x: number, y: number, width: number, isLevel: boolean): SheetBox {
  const [up, down] = [CABLE_LABEL_H, 0.3 * CABLE_LABEL_H]
  return isLevel
    ? { x0: x - width / 2, y0: y - up, x1: x + width / 2, y1: y + down }
    : { x0: x - up, y0: y - width / 2, x1: x + down, y1: y + width / 2 }
}

function isFree(field: LabelField, box: SheetBox, { id }: Cable): boolean {
  return (
    field.isFree(box, 0.3) &&
    !field.crosses(box) &&
    !field.crosses(inflate(box, OTHERS_AIR), new Set([id]))
  )
}
