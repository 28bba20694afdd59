// The cable of circuit groups as it was routed on the flat's plan. Where only some rooms of a group
// were routed, the others count by the norm formulas, and how far the group reaches is unknown.

import { roundTo } from '../../estimate/money.ts'
import { sum } from '../../room/lists.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import type { RoutedLengths } from '../groups/lengths.ts'
import type { RoutedWiring } from '../wiring/routing.ts'
import { PANEL_NODE, type WiringRun } from '../wiring/wiring.ts'

/** The given lengths, with those of each routed group in place. */
export function withRoutedGroups(
  routes: RoutedLengths,
  groups: readonly CircuitGroup[],
  { wiring, wired }: RoutedWiring,
): RoutedLengths {
  const lengths = new Map(routes.groups)
  const reaches = new Map(routes.reach)
  for (const { key, items } of groups) {
    const cableM = wiring.cableByGroupM[key]
    const rooms = wired.get(key)
    if (cableM === undefined || !rooms) continue

    const unrouted = items.filter(({ roomId }) => !rooms.has(roomId))
    lengths.set(key, roundTo(cableM + sum(unrouted.map(({ routeM }) => routeM)), 1))
    const reach = unrouted.length === 0 ? farthestFromPanel(wiring.runs, key) : null
    if (reach !== null) reaches.set(key, roundTo(reach, 1))
  }
  return { ...routes, groups: lengths, reach: reaches }
}

/** Metres of cable from the panel to the group's farthest point; null for a group without runs. */
export function farthestFromPanel(
  runs: readonly Pick<WiringRun, 'groupKey' | 'from' | 'to' | 'lengthM'>[],
  groupKey: string,
): number | null {
  // One connection may consist of several runs: along the corridor, through the room, down the wall.
  const links = new Map<string, Map<string, number>>()
  for (const run of runs) {
    if (run.groupKey !== groupKey) continue
    const targets = links.get(run.from) ?? new Map<string, number>()
    links.set(run.from, targets.set(run.to, (targets.get(run.to) ?? 0) + run.lengthM))
  }
  if (!links.has(PANEL_NODE)) return null

  const reached = new Map([[PANEL_NODE, 0]])
  const open = [PANEL_NODE]
  for (let node = open.pop(); node !== undefined; node = open.pop()) {
    for (const [target, lengthM] of links.get(node) ?? []) {
      if (reached.has(target)) continue
      reached.set(target, reached.get(node)! + lengthM)
      open.push(target)
    }
  }
  return Math.max(...reached.values())
}
