// The routed cables of one block as polylines on its sheet, and the junction boxes between them.

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import { PANEL_NODE, type Wiring, type WiringRun } from '../../../design/wiring/wiring.ts'
import { distance } from '../../../room/geometry.ts'
import { boxAround, type SheetPoint } from '../../base/boxes.ts'
import { BOX_SYMBOL } from '../ceiling-symbols.ts'
import type { DrawContext } from '../theme.ts'
import { boxPlaces, type WiringBox } from './box-places.ts'
import { offWalls, withStraightEnds } from './off-walls.ts'
import { noBacktrack } from './polylines.ts'
import { laneDepths, type WallSymbols } from './wall-symbols.ts'

/** What drawings of cables read of a technical plan. */
export interface WiringPlan {
  groups: readonly CircuitGroup[]
  wiring: Wiring | null
}

export interface SheetRun {
  run: WiringRun
  pts: readonly SheetPoint[]
  /** Of its group; null without a known one. */
  number: number | null
}

/** A vertex this close to a box's place on the wall leads to the box. */
const AT_BOX_MM = 30

/** Of all groups without `groupKeys`. Cables keep off the symbols on walls where they are known. */
export function sheetRuns(
  { groups, wiring }: WiringPlan,
  context: DrawContext,
  groupKeys?: ReadonlySet<string>,
  symbols?: WallSymbols,
): { runs: SheetRun[]; boxes: WiringBox[] } {
  if (!wiring) return { runs: [], boxes: [] }

  const { block, S, fromFlat } = context
  const rooms = new Set(block.rooms.map(({ id }) => id))
  const numbers = new Map(groups.map(({ key, number }) => [key, number]))
  const boxes = boxPlaces(wiring, context, groupKeys, symbols)
  const boxSymbols = boxes.map(({ wall, at }) => ({ wall, box: boxAround(...at, BOX_SYMBOL) }))
  const kept = symbols && { symbols, depths: laneDepths(symbols, boxSymbols, context) }
  const runs = wiring.runs.flatMap((run): SheetRun[] => {
    const { groupKey, kind, path, roomId } = run
    const isWanted = !groupKeys || (groupKey !== null && groupKeys.has(groupKey))
    if (kind !== 'power' || path.length === 0 || !rooms.has(roomId) || !isWanted) return []

    const real = path.map(fromFlat)
    const drawn = offWalls(context, run, real, kept).map((at, i) => {
      // Also where the box that it feeds hangs right over the panel.
      if (i === 0 && run.from === PANEL_NODE) return at
      const own = boxes.find(
        ({ box }) => box.groupKey === groupKey && distance(box.at, path[i]!) < AT_BOX_MM,
      )
      return own?.planAt ?? at
    })
    const pts = noBacktrack((kept ? withStraightEnds(real, drawn) : drawn).map(S))
    return [{ run, pts, number: numbers.get(groupKey ?? '') ?? null }]
  })
  const snapped = gridOf([...boxes.map(({ at }) => at), ...runs.flatMap(({ pts }) => pts)])
  return {
    runs: runs.map((run) => ({ ...run, pts: noBacktrack(run.pts.map(snapped)) })),
    boxes: boxes.map(({ box, at }) => ({ box, at: snapped(at) })),
  }
}

/** Closer coordinates become one: ways that should be straight are, and those that should meet do. */
const SAME_COORDINATE = 0.045

function gridOf(points: readonly SheetPoint[]): (point: SheetPoint) => SheetPoint {
  const [xs, ys] = [0, 1].map((axis) => {
    const known = new Map<number, number>()
    let kept = -Infinity
    for (const value of [...new Set(points.map((point) => point[axis]!))].sort((a, b) => a - b)) {
      if (value - kept > SAME_COORDINATE) kept = value
      known.set(value, kept)
    }
    return known
  })
  return ([x, y]) => [xs!.get(x)!, ys!.get(y)!]
}
