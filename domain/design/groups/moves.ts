// The groups that a crew added and the points that it moved from one group to another.

import type { ProjectTechPlan } from '../../records/tech-plan.ts'
import type { GroupDraft } from './drafts.ts'

export interface MovedDrafts {
  drafts: readonly GroupDraft[]
  /** Keys of the groups that a point left or joined. */
  touched: ReadonlySet<string>
  warnings: readonly string[]
}

/** The drafts and an empty one for each added group; a key that is taken is passed over. */
export function withAddedGroups(
  drafts: readonly GroupDraft[],
  added: ProjectTechPlan['extraGroups'] = [],
): GroupDraft[] {
  const all = [...drafts]
  for (const { key, kind, label } of added) {
    if (all.some((draft) => draft.key === key)) continue
    all.push({ key, kind, line: null, zone: null, items: [], custom: label })
  }
  return all
}

/** A point that is in no group any more stays out without a word. */
export function movePoints(
  drafts: readonly GroupDraft[],
  moves: ProjectTechPlan['moves'] = {},
): MovedDrafts {
  const byKey = new Map(drafts.map((draft) => [draft.key, draft]))
  const touched = new Set<string>()
  const warnings: string[] = []

  for (const [pointId, targetKey] of Object.entries(moves)) {
    const source = [...byKey.values()].find(({ items }) =>
      items.some(({ elementId }) => elementId === pointId),
    )
    if (!source || source.key === targetKey) continue

    const target = byKey.get(targetKey)
    if (!target) {
      warnings.push(`Группа «${targetKey}» не найдена — точка осталась в группе «${source.key}»`)
      continue
    }
    if (!mayExchange(source, target)) {
      warnings.push('Точку из группы света, розеток и LED переносят только в группу того же вида')
      continue
    }
    const at = source.items.findIndex(({ elementId }) => elementId === pointId)
    byKey.set(source.key, { ...source, items: source.items.filter((_, i) => i !== at) })
    byKey.set(targetKey, { ...target, items: [...target.items, source.items[at]!] })
    touched.add(source.key).add(targetKey)
  }
  return { drafts: [...byKey.values()], touched, warnings }
}

/** A socket may also get a line of its own, and come back from it. */
function mayExchange(source: GroupDraft, target: GroupDraft): boolean {
  const hasSockets = ({ kind }: GroupDraft) => kind === 'sockets' || kind === 'line'
  return source.kind === target.kind || (hasSockets(source) && hasSockets(target))
}
