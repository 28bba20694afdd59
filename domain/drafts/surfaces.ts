// Which works may stand for an operation by where they are done: on walls, ceilings or floors.

import type { TechOperation } from '../estimate/tech-lines.ts'
import type { StemRule } from '../language/stems.ts'
import { CEILING, NOT_ON_CEILINGS, type Surface } from '../language/work-words.ts'
import { preferably } from '../room/lists.ts'
import { isOnCeiling, readInSection, type Sectioned } from './sections.ts'

/** Of an operation's works those that no section gives to another surface, if there are any. */
export function onOwnSurface<Work extends { surfaces: readonly Surface[] }>(
  operation: Sectioned,
  works: readonly Work[],
): readonly Work[] {
  const { surfaces: own } = readInSection(operation)
  if (own.length === 0) return works

  return preferably(
    works,
    ({ surfaces }) => surfaces.length === 0 || surfaces.some((surface) => own.includes(surface)),
  )
}

/**
 * The rule of an operation on ceilings for works that leave the surface out, and those works. Any
 * «Шлифовка» will do, but drywall only under «Потолки»: partitions are made of it, too.
 */
export function onAnySurface<
  Rule extends StemRule & Pick<TechOperation, 'stage'>,
  Work extends { item: Sectioned },
>(rule: Rule, works: readonly Work[]): [Rule, readonly Work[]] {
  const match = rule.match.filter((stems) => !stems.includes(CEILING))
  if (match.length === rule.match.length) return [rule, []]

  const exclude = [...(rule.exclude ?? []), NOT_ON_CEILINGS, 'обо[иеяй]', 'откос']
  const fitting = rule.stage === 'finish' ? works : works.filter(({ item }) => isOnCeiling(item))
  return [{ ...rule, match, exclude }, fitting]
}
