// What is wrong with lanes that were laid out line by line: they lie upon those of another line, run
// through symbols, or turn back where the lanes before and after them changed places.

import { sum } from '../../../room/lists.ts'
import type { SheetBox } from '../../base/boxes.ts'
import { segmentHitsBox } from '../../base/segments.ts'
import type { Line, LineRun } from './drawn-network.ts'
import type { LanePart } from './lane-ways.ts'
import { dot } from './vectors.ts'

/** In millimetres of lanes that lie upon others. */
export interface LaneFaults {
  total: number
  of: (runs: readonly LineRun[]) => number
}

const THROUGH_SYMBOL = 2
const TURNED_BACK = { by: 0.3, amount: 1 }
/** The panel's cables leave it side by side for so long at least. */
const PANEL_FRONT = { least: 0.5, amount: 10 }

/** Lanes that are closer lie upon each other. On one line they may be pressed closer together. */
const UPON = 0.5
const UPON_ON_LINE = 0.3
/** Lanes may touch at their ends. */
const LEAST_OVERLAP = 0.8

/** The parts of each cable follow each other. */
export function laneFaults(
  parts: readonly LanePart[],
  symbols: ReadonlyMap<LineRun, readonly SheetBox[]>,
): LaneFaults {
  const byRun = new Map<LineRun, number>()
  const longest = longestInHarnesses(parts)
  const isDrawn = ({ run }: LanePart): boolean =>
    !run.line.isHarness || longest.get(run.line)?.run === run
  const count = (run: LineRun, amount: number): void => {
    byRun.set(run, (byRun.get(run) ?? 0) + amount)
  }
  parts.forEach((part, i) => {
    const { run, from, to, length } = part
    for (const box of isDrawn(part) ? symbols.get(run)! : []) {
      if (segmentHitsBox(from, to, box)) count(run, THROUGH_SYMBOL)
    }
    const isPanelFront = run.line.isPanelFront
    if (length >= (isPanelFront ? PANEL_FRONT.least : -TURNED_BACK.by)) return
    const next = parts[i + 1]?.run
    const amount = isPanelFront ? PANEL_FRONT.amount : TURNED_BACK.amount
    count(run, amount)
    if (next?.cable === run.cable) count(next, amount)
  })
  countOverlaps(parts.filter(isDrawn), count)
  return {
    total: sum([...byRun.values()]),
    of: (runs) => sum(runs.map((run) => byRun.get(run) ?? 0)),
  }
}

/** All lanes of a harness are one: the longest stands for them. */
function longestInHarnesses(parts: readonly LanePart[]): Map<Line, LanePart> {
  const longest = new Map<Line, LanePart>()
  for (const part of parts) {
    const { line } = part.run
    if (line.isHarness && part.length > (longest.get(line)?.length ?? 0)) longest.set(line, part)
  }
  return longest
}

/** The closer two lanes lie, the more it counts. */
function countOverlaps(
  parts: readonly LanePart[],
  count: (run: LineRun, amount: number) => void,
): void {
  const laid = parts.map(laidPart).sort((a, b) => a.heading - b.heading || a.across - b.across)
  laid.forEach((part, i) => {
    for (let k = i + 1; k < laid.length; k++) {
      const other = laid[k]!
      const apart = other.across - part.across
      if (other.heading !== part.heading || apart >= UPON) break
      if (other.run.cable === part.run.cable) continue
      if (other.run.line === part.run.line && apart >= UPON_ON_LINE) continue

      const overlap = Math.min(part.to, other.to) - Math.max(part.from, other.from)
      if (overlap < LEAST_OVERLAP) continue
      const amount = overlap * (1 - apart / UPON)
      count(part.run, amount)
      count(other.run, amount)
    }
  })
}

/** The part measured along its line and across it. */
function laidPart({ run, from, to }: LanePart) {
  const { dir, normal } = run.edges[0]!
  const [a, b] = [dot(from, dir), dot(to, dir)]
  return {
    run,
    heading: Math.round(dir[0] * 50),
    across: dot(from, normal),
    from: Math.min(a, b),
    to: Math.max(a, b),
  }
}
