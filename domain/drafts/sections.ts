// Price lists repeat «Грунтовка» and «Покраска» under «Стены» and under «Потолки», and call the taking down
// of a bath «Ванна» under «Демонтаж»: there the section tells what the name leaves out.

import type { TechOperation } from '../estimate/tech-lines.ts'
import { hasStem, normText, type Stem, type StemRule } from '../language/stems.ts'
import type { CatalogItem } from '../records/catalog.ts'
import { DEMOLITION_EXCLUDE, FLOOR_WORD, NOT_ON_CEILINGS } from './finishing/stems.ts'

const CEILING: Stem = 'потол'
const SURFACES: readonly (readonly Stem[])[] = [['стен'], [CEILING], [FLOOR_WORD]]

type Sectioned = Pick<CatalogItem, 'name'> & Partial<Pick<CatalogItem, 'category'>>

/** The work's name, with the word that its section stands for: «Демонтаж: Ванна». */
export function nameInSection({ name, category }: Sectioned): string {
  const section = normText(category ?? '')
  const takesDown =
    hasStem(section, DEMOLITION_EXCLUDE) && !hasStem(section, ['монтаж', 'подготов', 'чернов'])
  return takesDown ? `Демонтаж: ${name}` : name
}

/** Of an operation's works those that no section gives to another surface, if there are any. */
export function inOwnSection<Work extends { item: Sectioned }>(
  operation: Sectioned,
  works: readonly Work[],
): readonly Work[] {
  const own = surfacesOf(operation)
  if (own.length === 0) return works

  const fitting = works.filter(({ item }) => {
    const surfaces = surfacesOf(item)
    return surfaces.length === 0 || surfaces.some((surface) => own.includes(surface))
  })
  return fitting.length > 0 ? fitting : works
}

/** Those that the name tells, else those of the section. */
function surfacesOf({ name, category }: Sectioned): (readonly Stem[])[] {
  const named = surfacesIn(name)
  return named.length > 0 ? named : surfacesIn(category ?? '')
}

function surfacesIn(text: string): (readonly Stem[])[] {
  const folded = normText(text)
  return SURFACES.filter((stems) => hasStem(folded, stems))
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
  const isOnCeiling = ({ item }: Work) => hasStem(normText(item.category ?? ''), [CEILING])
  return [{ ...rule, match, exclude }, rule.stage === 'finish' ? works : works.filter(isOnCeiling)]
}
