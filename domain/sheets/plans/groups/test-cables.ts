// Finds what would mislead an electrician on a sheet of circuit groups: cables that begin elsewhere than at
// the power panel, hang in the air or lie upon each other, and labels of cables that are not theirs.

import { boundsOf, inflate, type SheetBox, type SheetPoint } from '../../base/boxes.ts'
import { INK } from '../../base/inks.ts'
import { segmentHitsBox } from '../../base/segments.ts'
import type { Sheet, SheetText } from '../../base/sheet.ts'
import { svgNumber } from '../../base/svg-number.ts'
import { leavesPanel } from '../wiring/cables.ts'
import type { WiringDrawing } from '../wiring/drawing.ts'
import { isInLabelArea, pointToSegment } from '../wiring/label-geometry.ts'
import { HARNESS_WIRE, WIRE } from '../wiring/net-groups.ts'
import { segmentsOf } from '../wiring/polylines.ts'
import { distance, moved, towards } from '../wiring/vectors.ts'

/** One line for each fault. */
export function cableFaults(sheet: Sheet, wiring: WiringDrawing): string[] {
  return [
    ...startFaults(sheet, wiring),
    ...looseCables(wiring),
    ...pointsWithoutCable(sheet),
    ...hiddenCables(wiring),
    ...leaderFaults(wiring),
    ...loneLabelFaults(sheet, wiring),
  ]
}

/** The lanes of the panel's cables begin right in front of its symbol. */
function startFaults({ parts }: Sheet, { cables, layout }: WiringDrawing): string[] {
  const panel = inflate(symbolBox(parts, 'panel'), 0.9)
  return cables.filter(leavesPanel).flatMap(({ id }) => {
    const start = layout.lanes.get(id)![0]!
    return segmentHitsBox(start, start, panel) ? [] : [`${id} begins off the panel`]
  })
}

/** What leads aside from a cable begins on it. */
function looseCables({ cables, layout }: WiringDrawing): string[] {
  return cables.flatMap(({ id, parent }) => {
    const start = layout.lanes.get(id)![0]!
    return !parent || isOn(start, layout.lanes.get(parent)!) ? [] : [`${id} hangs in the air`]
  })
}

/** Each dot where a cable goes down the wall lies on a line of its colour, or on a harness. */
function pointsWithoutCable({ parts }: Sheet): string[] {
  const lines = parts.flatMap((part) => {
    const [, color, weight] = /stroke="(#\w+)" stroke-width="([\d.]+)"/.exec(part) ?? []
    const isCable = weight === String(HARNESS_WIRE) || weight === svgNumber(WIRE)
    return isCable ? segmentsOf(pointsOf(part)).map((line) => ({ color, line })) : []
  })
  return parts.flatMap((part) => {
    const [, x, y, color] = /^<circle cx="(\S+)" cy="(\S+)" r="0.4" fill="(#\w+)"/.exec(part) ?? []
    const dot: SheetPoint = [Number(x), Number(y)]
    const isOnCable = lines.some(
      (cable) =>
        (cable.color === color || cable.color === INK.black) &&
        pointToSegment(dot, ...cable.line) < 0.5,
    )
    return color === undefined || isOnCable ? [] : [`no cable leads to the point at ${dot}`]
  })
}

/** Of a line or polyline. */
function pointsOf(part: string): SheetPoint[] {
  const [, x1, y1, x2, y2] = /^<line x1="(\S+)" y1="(\S+)" x2="(\S+)" y2="(\S+)"/.exec(part) ?? []
  const ends: SheetPoint[] = [
    [Number(x1), Number(y1)],
    [Number(x2), Number(y2)],
  ]
  if (x1 !== undefined) return ends
  return [...part.matchAll(/(-?[\d.]+),(-?[\d.]+)/g)].map(([, x, y]) => [Number(x), Number(y)])
}

/** A cable does not lie upon that of another group for more than three millimetres. */
function hiddenCables({ cables, layout }: WiringDrawing): string[] {
  const lines = cables.flatMap(({ id, number }) =>
    layout.strands
      .get(id)!
      .flatMap(segmentsOf)
      .map((line) => ({ number, line })),
  )
  return lines.flatMap(({ number, line: [a, b] }) => {
    const length = distance(a, b)
    const passed = Array.from({ length: Math.floor(length) }, (_, i) =>
      moved(a, towards(a, b), i + 0.5),
    )
    const hiding = lines.find(
      (other) =>
        other.number !== number &&
        passed.filter((point) => pointToSegment(point, ...other.line) < 0.25).length > 3,
    )
    return hiding ? [`groups ${number} and ${hiding.number} share a line at ${a}`] : []
  })
}

/** Around all points of the polygons in the element's group. */
function symbolBox(parts: readonly string[], id: string): SheetBox {
  const group = parts.slice(parts.indexOf(`<g data-el="${id}">`) + 1)
  return boundsOf(pointsOf(group.slice(0, group.indexOf('</g>')).join()))
}

/** A leader has a tick on each cable that it counts. */
function leaderFaults({ cables, layout, leaders }: WiringDrawing): string[] {
  return leaders.flatMap(({ stretch, rows, ticks }) => {
    const ids = new Set(layout.stretches[stretch]!.ids)
    const named = cables.filter(({ id }) => ids.has(id))
    const text = rows.join(' ')
    const offCable = ticks.filter(
      (tick) => !named.some(({ id }) => isOn(tick, layout.lanes.get(id)!)),
    )
    const groups = /гр\.([\d, ]+)/.exec(text)?.[1]?.split(', ').map(Number) ?? []
    const foreign = groups.filter((number) => !named.some((cable) => cable.number === number))
    return [
      ...(offCable.length > 0 ? [`«${text}» has a tick beside its cable`] : []),
      ...(foreign.length > 0 ? [`«${text}» names a group that is not there`] : []),
    ]
  })
}

function isOn(point: SheetPoint, lane: readonly SheetPoint[]): boolean {
  return segmentsOf(lane).some(([a, b]) => pointToSegment(point, a, b) < 0.05)
}

/** The nearest cable to a label on a cable is of its group. */
function loneLabelFaults({ texts }: Sheet, { cables, layout }: WiringDrawing): string[] {
  const labels = texts.filter(
    ({ text, h, box }) => h === 1.8 && isInLabelArea(box) && /^гр\.\d+( ВВГ.*)?$/.test(text),
  )
  return labels.flatMap((label) => {
    const distances = cables.map(({ id, number }) => ({
      number,
      distance: distanceTo(label, layout.lanes.get(id)!),
    }))
    const [nearest] = distances.sort((a, b) => a.distance - b.distance)
    const isOwn = nearest && label.text.split(' ')[0] === `гр.${nearest.number}`
    if (!isOwn) return [`«${label.text}» stands at a cable of group ${nearest?.number}`]
    return nearest.distance < 1
      ? []
      : [`«${label.text}» stands ${nearest.distance} mm from its cable`]
  })
}

function distanceTo({ box }: SheetText, lane: readonly SheetPoint[]): number {
  const reach = [0.2, 0.4, 0.6, 0.8, 1, 1.5, 2, 3].find((by) =>
    segmentsOf(lane).some(([a, b]) => segmentHitsBox(a, b, inflate(box, by))),
  )
  return reach ?? Infinity
}
