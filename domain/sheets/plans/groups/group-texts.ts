// What sheets say of a circuit group, and which groups feed the points of a room.

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import { CABLE_SECTION_LABELS } from '../../../records/tech-plan.ts'
import type { Net } from '../wiring/net-groups.ts'

export const NET_SHEET_TITLES: Record<Net, string> = {
  light: 'План групповой сети освещения',
  power: 'План групповой силовой сети',
}

interface Grouped {
  groups: readonly CircuitGroup[]
}

/** The number of the group that feeds each placed point. */
export function groupNumbers({ groups }: Grouped): Map<string, number> {
  return new Map(groups.flatMap(({ elementIds, number }) => elementIds.map((id) => [id, number])))
}

/** The numbers of the groups that feed the room's LED strips. */
export function ledGroupsOf({ groups }: Grouped, roomId: string): number[] {
  return groups
    .filter(({ kind, items }) => kind === 'led' && items.some((item) => item.roomId === roomId))
    .map(({ number }) => number)
}

/** The numbers of the groups that feed lights of the room which have no place yet. */
export function normLightGroups({ groups }: Grouped, roomId: string): number[] {
  return groups
    .filter(
      ({ kind, items }) =>
        kind === 'light' &&
        items.some((item) => item.roomId === roomId && item.elementId === null && item.points > 0),
    )
    .map(({ number }) => number)
}

/** "C16", "2P C40", "АВДТ C16 30 мА" */
export function breakerText({
  breaker: { poles, curve, amps },
  protection,
  rcdMa,
}: Pick<CircuitGroup, 'breaker' | 'protection' | 'rcdMa'>): string {
  const breaker = `${poles === 2 ? '2P ' : ''}${curve}${amps}`
  if (protection !== 'rcbo') return breaker
  return `АВДТ ${breaker}${rcdMa ? ` ${rcdMa} мА` : ''}`
}

/** "3×2,5" */
export function cableText({ cable }: Pick<CircuitGroup, 'cable'>): string {
  return CABLE_SECTION_LABELS[cable]
}
