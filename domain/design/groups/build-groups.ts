// The numbered circuit groups of a flat's panel, each with its breaker, protection, cable and length.
// The crew's own decisions in the technical plan replace what the rules give.

import type { DedicatedLine } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import {
  GROUP_KIND_LABELS,
  GroupKind,
  type GroupOverride,
  type ProjectTechPlan,
} from '../../records/tech-plan.ts'
import { DEDICATED_LINE_LABELS } from '../../room/fittings.ts'
import { groupBy, sum } from '../../room/lists.ts'
import { groupBreakerCable, type LineRatings } from './breakers.ts'
import type { CircuitGroup } from './circuit-group.ts'
import { defaultDrafts, type GroupDraft } from './drafts.ts'
import type { GroupRoom, LedDrivers } from './group-room.ts'
import { groupLength, type RoutedLengths } from './lengths.ts'
import { movePoints, withAddedGroups } from './moves.ts'
import { groupProtection, type Protection } from './protection.ts'
import { groupWarnings } from './warnings.ts'

/**
 * These count as wet in whatever room they stand; any other line is wet only through the zone of
 * its draft.
 */
const WET_LINES: readonly DedicatedLine[] = [
  'washer',
  'dryer',
  'boiler',
  'warm_floor',
  'flow_heater',
]

export interface CircuitGroups {
  groups: CircuitGroup[]
  /**
   * What went wrong with the moves comes first, then the warnings of each finished group.
   */
  warnings: string[]
}

/**
 * Drafts by rule come first, then the crew's groups and moves, and only then ratings, numbers and
 * labels. `ratings` goes both to the drafts and to the breakers, so that load and breaker speak of
 * the same appliance.
 */
export function buildGroups(
  rooms: readonly GroupRoom[],
  segment: Segment,
  led: LedDrivers | null,
  doc: ProjectTechPlan | null,
  routes?: RoutedLengths,
  ratings?: LineRatings,
): CircuitGroups {
  // The crew's groups must exist before the moves, which may lead into them.
  const planned = withAddedGroups(defaultDrafts(rooms, led, ratings), doc?.extraGroups)
  const { drafts, touched, warnings } = movePoints(planned, doc?.moves)
  const names = new Map(rooms.map(({ roomId, name }) => [roomId, name]))

  // Numbers are given after empty groups are dropped and the rest sorted, so they run from 1
  // without gaps.
  const groups = inPanelOrder(drafts).map((draft, i): CircuitGroup => {
    const override = doc?.groups?.[draft.key]
    const { items, kind, line, zone } = draft
    const roomIds = [...new Set(items.map(({ roomId }) => roomId))]
    // The crew may replace amperes and cable separately: with 25 A set for sockets, the cable
    // stays 3x2.5.
    const { amps, cable } = groupBreakerCable(kind, line, ratings)
    // Whether each point has its own cable from the panel, or the cable runs on from point to
    // point.
    const separate = kind === 'line' || segment === 'elite'
    return {
      key: draft.key,
      number: i + 1,
      kind,
      label: override?.label ?? draft.custom ?? labelOf(draft, roomIds, names),
      line,
      roomIds,
      elementIds: items.flatMap(({ elementId }) => elementId ?? []),
      items,
      points: sum(items.map(({ points }) => points)),
      watts: sum(items.map(({ watts = 0 }) => watts)),
      breaker: { amps: override?.breakerA ?? amps, curve: override?.curve ?? 'C', poles: 1 },
      ...protectionWith(override, groupProtection(kind, line, segment)),
      rcdId: null,
      cable: override?.cable ?? cable,
      ...groupLength(draft, separate, routes),
      wet: zone === 'wet' || (line !== null && WET_LINES.includes(line)),
      edited: override !== undefined || touched.has(draft.key),
    }
  })
  // Labels become distinct before the warnings, which quote them.
  const labelled = withDistinctLabels(groups)
  return { groups: labelled, warnings: [...warnings, ...groupWarnings(labelled, routes?.reach)] }
}

/** By kind, the crew's own groups last. Of the groups made by rule only those with points stay. */
function inPanelOrder(drafts: readonly GroupDraft[]): GroupDraft[] {
  // The shift by the number of kinds puts even the crew's sockets, 0 + 4, after LED, 3.
  const rank = ({ kind, custom }: GroupDraft) =>
    GroupKind.options.indexOf(kind) + (custom === null ? 0 : GroupKind.options.length)
  // `filter` makes a new array, so sorting leaves the given drafts alone; drafts of equal rank
  // keep their order.
  return drafts
    .filter(({ items, custom }) => items.length > 0 || custom !== null)
    .sort((a, b) => rank(a) - rank(b))
}

function protectionWith(override: GroupOverride | undefined, byRule: Protection): Protection {
  const protection = override?.protection ?? byRule.protection
  // "None" wins over a current the crew has set. The 30 mA serve where the crew adds protection
  // and neither they nor the rule name a current.
  const rcdMa = protection === 'none' ? null : (override?.rcdMa ?? byRule.rcdMa ?? 30)
  return { protection, rcdMa }
}

/** «Розетки: Кухня, Зал» or «Бойлер (Ванная)». */
function labelOf(
  { kind, line }: GroupDraft,
  roomIds: readonly string[],
  names: ReadonlyMap<string, string>,
): string {
  const places = roomIds.map((id) => names.get(id) ?? id).join(', ')
  return line
    ? `${DEDICATED_LINE_LABELS[line]} (${places})`
    : `${GROUP_KIND_LABELS[kind]}: ${places}`
}

/** Groups of the same label get numbers: «Розетки: Зал — 1», «Розетки: Зал — 2». */
function withDistinctLabels(groups: readonly CircuitGroup[]): CircuitGroup[] {
  // Labels set by the crew take part too, so two groups given the same name are also numbered.
  const sameLabel = groupBy(groups, ({ label }) => label)
  return groups.map((group) => {
    const same = sameLabel.get(group.label)!
    if (same.length === 1) return group
    return { ...group, label: `${group.label} — ${same.indexOf(group) + 1}` }
  })
}
