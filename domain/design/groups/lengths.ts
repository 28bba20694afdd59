// The cable metres of a circuit group: by the routes found on the flat's plan where there are any,
// else by the norm formulas. Routes lead from the panel to each point, so in a chain of sockets most
// of them is one and the same cable.

import { roundTo } from '../../estimate/money.ts'
import type { CircuitGroup, GroupItem } from './circuit-group.ts'
import type { GroupDraft } from './drafts.ts'

/** Cable to one more point of a chain, at most. */
const CHAIN_STEP_M = 3

/** Routed metres. */
export interface RoutedLengths {
  /** By element id, from the panel to the point. */
  points?: ReadonlyMap<string, number>
  /** By project-room id, from the panel to the room. */
  rooms?: ReadonlyMap<string, number>
  /** By group key, all cable of the group. */
  groups?: ReadonlyMap<string, number>
  /** By group key, from the panel to the group's farthest point. */
  reach?: ReadonlyMap<string, number>
}

/** `separate`: each point has a cable of its own, and all their metres add up. */
export function groupLength(
  { key, items }: Pick<GroupDraft, 'key' | 'items'>,
  separate: boolean,
  routes: RoutedLengths = {},
): Pick<CircuitGroup, 'lengthM' | 'lengthBy'> {
  const whole = routedLength(routes.groups, key)
  if (whole !== null) return { lengthM: roundTo(whole, 1), lengthBy: 'route' }

  const routed: number[] = []
  let formulaM = 0
  for (const item of items) {
    const length = pointLength(item, routes)
    if (length === null) formulaM += item.routeM
    else routed.push(length)
  }
  const [longest, ...others] = routed.sort((a, b) => b - a)
  if (longest === undefined) return { lengthM: roundTo(formulaM, 1), lengthBy: 'formula' }

  const lengthM = others.reduce(
    (sum, length) => sum + (separate ? length : Math.min(length, CHAIN_STEP_M)),
    longest + formulaM,
  )
  return { lengthM: roundTo(lengthM, 1), lengthBy: 'route' }
}

/** Null where nothing usable was routed. */
export function routedLength(
  lengths: ReadonlyMap<string, number> | undefined,
  id: string,
): number | null {
  const length = lengths?.get(id)
  return length !== undefined && Number.isFinite(length) && length >= 0 ? length : null
}

function pointLength({ elementId, points }: GroupItem, routes: RoutedLengths): number | null {
  return elementId === null || points <= 0 ? null : routedLength(routes.points, elementId)
}
