// Which catalog work a draft takes for each line of the technology, and what it asks about it.
// Crews also price works together: «Укладка плитки с затиркой», «Электроточка под ключ». Where the
// catalog has nothing else for the included work, the line of the whole carries both; where it has, the
// draft asks whether that work is billed twice.

import type { TechLine, TechOperation } from '../../estimate/tech-lines.ts'
import { hasStem, normText, stemRuleTest } from '../../language/stems.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import { additionTest, splitAddition, type WorkMatch } from '../operation-matching.ts'

export interface WorkChoice {
  item: CatalogItem | null
  hints: string[]
}

interface MatchedLine extends WorkMatch {
  line: TechLine
  /** The work has the line's operation only as an addition. */
  isAddition: boolean
}

type Whole = MatchedLine & { item: CatalogItem }

const AND = / *(?:[,+]| и ) */
const TURNKEY = /под ключ/

/** What a point of these operations takes, when it is priced as a whole. */
const WHOLE_POINT: Readonly<Record<string, readonly string[]>> = {
  el_points: ['el_strobe', 'el_boxes', 'el_cable'],
  pl_points: ['pl_strobe'],
}

/** A choice for each line, in their order. */
export function chooseWorks(
  techLines: readonly TechLine[],
  matchWork: (op: TechOperation) => WorkMatch,
): WorkChoice[] {
  const matched = techLines.map((line): MatchedLine => {
    const match = matchWork(line.op)
    const isAddition = match.item !== null && additionTest(line.op)(normText(match.item.name))
    return { ...match, line, isAddition }
  })
  const wholes = matched.filter(
    (match): match is Whole => match.item !== null && !match.isAddition && isWhole(match.item),
  )

  return matched.map(({ line, item, tied, isAddition }) => {
    const around = wholes.filter((whole) => isNear(whole.line, line) && includes(whole, line.op))
    const hints = [...tieHint(tied), ...around.slice(0, 1).map(includedHint)]
    if (item && !isAddition) return { item, hints }

    const carrier = around.find((whole) => isSamePlace(whole.line, line))
    if (carrier) return { item: carrier.item, hints: [] }
    const isOther = wholes.some((whole) => whole.item === item)
    return { item: isOther ? null : item, hints }
  })
}

/** The operation becomes a new work; the crew may well have meant one of its own. */
function tieHint(tied: WorkMatch['tied']): string[] {
  if (tied.length === 0) return []
  const names = tied.map(({ name }) => `«${name}»`).join(', ')
  return [`В каталоге одинаково подходят ${names} — возьмите одну из них вместо новой работы`]
}

function includedHint({ item }: Whole): string {
  return `Работа «${item.name}» может уже включать эту — проверьте, чтобы не посчитать дважды`
}

function isWhole({ name }: CatalogItem): boolean {
  const folded = normText(name)
  return splitAddition(folded).added !== '' || TURNKEY.test(folded)
}

function includes({ line, item }: Whole, op: TechOperation): boolean {
  const name = normText(item.name)
  if (TURNKEY.test(name) && WHOLE_POINT[line.op.key]?.includes(op.key)) return true

  const works = splitAddition(name).added.split(AND)
  // By the piece, «со смесителем» is refused as a work of its own.
  const rule = op.unit === 'шт' ? { match: op.match } : op
  return (
    stemRuleTest(rule)(name) &&
    works.some((work) => hasStem(work.split(' ', 1)[0]!, op.match[0] ?? []))
  )
}

/** In one room, or for the whole flat. */
function isNear(a: TechLine, b: TechLine): boolean {
  return a !== b && (a.roomId === b.roomId || a.roomId === null || b.roomId === null)
}

/** One estimate line can measure both. Pieces would add up on it. */
function isSamePlace(a: TechLine, b: TechLine): boolean {
  const isHere = a.roomId === b.roomId && a.wallId === b.wallId
  return isHere && a.formula === b.formula && a.op.unit === b.op.unit && !b.op.additive
}
