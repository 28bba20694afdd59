// Price lists repeat «Грунтовка» and «Покраска» under «Стены» and under «Потолки»: there the section tells
// the surface that the name leaves out.

import type { TechOperation } from '../estimate/tech-lines.ts'
import { hasStem, normText, type Stem, type StemRule } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'
import { FLOOR_WORD, NOT_ON_CEILINGS } from './finishing/stems.ts'

const CEILING: Stem = 'потол'
const SURFACES: readonly (readonly Stem[])[] = [['стен'], [CEILING], [FLOOR_WORD]]

type Sectioned = Partial<Pick<CatalogItem, 'category'>>

/** Of an operation's works those that no section gives to another surface, if there are any. */
export function inOwnSection<Work extends { name: string; item: Sectioned }>(
  operation: Sectioned,
  works: readonly Work[],
): readonly Work[] {
  const own = surfacesOf(operation.category)
  if (own.length === 0) return works

  const fitting = works.filter(({ name, item }) => {
    const named = surfacesOf(name)
    const surfaces = named.length > 0 ? named : surfacesOf(item.category)
    return surfaces.length === 0 || surfaces.some((surface) => own.includes(surface))
  })
  return fitting.length > 0 ? fitting : works
}

/**
 * The rule of a ceiling's finish for works that leave the surface out, such as «Шлифовка»; null for all
 * others.
 */
export function onAnySurface<Rule extends StemRule & Pick<TechOperation, 'stage'>>(
  rule: Rule,
): Rule | null {
  const match = rule.match.filter((stems) => !stems.includes(CEILING))
  if (rule.stage !== 'finish' || match.length === rule.match.length) return null
  return {
    ...rule,
    match,
    exclude: [...(rule.exclude ?? []), NOT_ON_CEILINGS, 'обо[иеяй]', 'откос'],
  }
}

function surfacesOf(text: string | null | undefined): (readonly Stem[])[] {
  const folded = normText(text ?? '')
  return SURFACES.filter((stems) => hasStem(folded, stems))
}
