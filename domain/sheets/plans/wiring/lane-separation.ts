// Moves lanes aside that lie upon others, or that run through symbols. Lines are laid out one by one, and
// often lie closer together than their lanes are wide.
//
//   ──────────── a             ──────────── a
//   ════════════ b, c   ──►    ──────────── b
//                              ──────────── c, of another line

import { leastBy } from '../../../room/lists.ts'
import { boxAround, inflate, type SheetBox } from '../../base/boxes.ts'
import { segmentHitsBox } from '../../base/segments.ts'
import {
  type DrawnNetwork,
  endsAndStops,
  type LaneCable,
  type Line,
  type LineRun,
} from './drawn-network.ts'
import { type Band, besideLine, freeBand, isEndOf, type Obstacle } from './lane-clearance.ts'
import { type LaneFaults, laneFaults } from './lane-faults.ts'
import { laneWays } from './lane-ways.ts'
import type { Surroundings } from './line-layout.ts'

/** Lanes may graze a symbol. */
const INTO_SYMBOL = 0.3
/** The lanes of so many lines are moved at most. */
const MOST_LINES = 16

export function separateLanes(
  network: DrawnNetwork,
  cables: readonly LaneCable[],
  { walls, obstacles, fixtures }: Surroundings,
): void {
  const symbols = symbolsBeside(network, cables, [
    ...obstacles,
    ...fixtures.map(({ at, r }) => ({ box: boxAround(...at, r), soft: true })),
  ])
  const look = (): LaneFaults => {
    const ways = [...laneWays(network, cables).values()]
    return laneFaults(
      ways.flatMap(({ parts }) => parts),
      symbols,
    )
  }
  const boxes = obstacles.flatMap(({ box, soft }) => (soft ? [box] : []))
  const endsAtSymbol = (run: LineRun): boolean =>
    endsOn(run, network).some((end) => !boxes.some((box) => segmentHitsBox(end, end, box)))

  const untried = new Set(network.lines.filter(({ isPanelFront }) => !isPanelFront))
  let faults = look()
  for (let i = 0; i < MOST_LINES; i++) {
    const worst = leastBy(untried, ({ runs }) => -faults.of(runs))
    if (!worst || faults.of(worst.runs) === 0) return

    untried.delete(worst)
    const band = freeBand(worst, network, walls)
    for (const runs of bundlesOf(worst)) {
      const limits = runs.map((run) => limitsOf(run, band, endsAtSymbol(run), runs.length === 1))
      faults = shifted(runs, limits, faults, look)
    }
  }
}

/** What lanes may reach, besides what their own cables lead to. */
function symbolsBeside(
  network: DrawnNetwork,
  cables: readonly LaneCable[],
  obstacles: readonly Obstacle[],
): Map<LineRun, SheetBox[]> {
  const foreign = cables.map((_, i) => {
    const own = endsAndStops(i, network, cables)
    return obstacles
      .filter((obstacle) => !isEndOf(own, obstacle))
      .map(({ box }) => inflate(box, -INTO_SYMBOL))
  })
  return new Map(
    network.lines.flatMap((line) => {
      const offsets = line.runs.map(({ offset }) => Math.abs(offset))
      const isBeside = besideLine(line, network, Math.max(...offsets) + MOST_SHIFT)
      return line.runs.map((run): [LineRun, SheetBox[]] => [
        run,
        foreign[run.cable]!.filter(isBeside),
      ])
    }),
  )
}

/** Where its cable begins or ends on the run. */
function endsOn({ cable, first, edges }: LineRun, { nodes, sequences }: DrawnNetwork) {
  const sequence = sequences[cable]!
  const passed = [first, first + edges.length]
  return [0, sequence.length - 1]
    .filter((end) => passed.includes(end))
    .map((end) => nodes[sequence[end]!]!)
}

/** The lanes of a line that may move together: all, or those on one side of lights; and each by itself. */
function bundlesOf({ runs, isHarness }: Line): LineRun[][] {
  if (isHarness) return [runs]
  const free = runs.filter(({ pinned }) => !pinned)
  const sides =
    free.length === runs.length
      ? [free]
      : [free.filter(({ offset }) => offset > 0), free.filter(({ offset }) => offset < 0)]
  return [...sides, ...free.map((run) => [run])]
}

/** The least and the greatest offset that a lane may have. */
type Limits = readonly [number, number]

/** A lane ends no further beside its symbol. */
const BESIDE_SYMBOL = 0.5
/** Between neighbours on one line. */
const LEAST_GAP = 0.35

/** Lanes stay between walls, clear of lights and in front of their symbols; a single one in its place. */
function limitsOf(
  run: LineRun,
  { below, above }: Band,
  endsAtSymbol: boolean,
  isAlone: boolean,
): Limits {
  const { line, edges, offset } = run
  const least = [-below]
  const most = [above]
  if (line.runs.some(({ pinned }) => pinned)) (offset > 0 ? least : most).push(offset)
  if (endsAtSymbol) {
    least.push(Math.min(offset, -BESIDE_SYMBOL))
    most.push(Math.max(offset, BESIDE_SYMBOL))
  }
  const beside = isAlone
    ? line.runs.filter((other) => other !== run && other.edges.some((edge) => edges.includes(edge)))
    : []
  for (const other of beside) {
    if (other.offset < offset) least.push(other.offset + LEAST_GAP)
    else most.push(other.offset - LEAST_GAP)
  }
  return [Math.max(...least), Math.min(...most)]
}

/** The smallest that helps is taken. */
const SHIFTS = [0.45, -0.45, 0.9, -0.9, 1.35, -1.35, 1.8, -1.8, 2.7, -2.7]
const MOST_SHIFT = Math.max(...SHIFTS)
/** Less gain is not worth a move. */
const LEAST_GAIN = 0.3

/** Moves the lanes to where the fewest faults are left, and answers with those. */
function shifted(
  runs: readonly LineRun[],
  limits: readonly Limits[],
  faults: LaneFaults,
  look: () => LaneFaults,
): LaneFaults {
  if (faults.of(runs) === 0) return faults

  const offsets = runs.map(({ offset }) => offset)
  const moveBy = (by: number): void => {
    runs.forEach((run, i) => {
      run.offset = offsets[i]! + by
    })
  }
  const mayMove = (by: number): boolean =>
    limits.every(([least, most], i) => offsets[i]! + by >= least && offsets[i]! + by <= most)
  let best = { by: 0, faults }
  for (const by of SHIFTS.filter(mayMove)) {
    moveBy(by)
    const left = look()
    if (left.total < best.faults.total - LEAST_GAIN) best = { by, faults: left }
    if (left.of(runs) === 0) break
  }
  moveBy(best.by)
  return best.faults
}
