// What a work does, told from what it is for: «Стяжка под плитку» lays no tiles, and «Монтаж экрана на
// радиатор» hangs no radiator.

import { withoutPrice } from './price-words.ts'
import { spellOut } from './short-words.ts'
import { normText, type StemRule, stemPattern, stemRuleTest } from './stems.ts'

/** The name of a work, folded once for many rules. */
export interface WorkName {
  name: string
  /** The name without what the work is for: «монтаж экрана». */
  deed: string
}

/** What may stand before the thing that a work is for. */
const BEFORE_THING = [
  /\d+ /, // «под 2 розетки»
  /[а-я]+(?:[ую]ю|[ыио]й|[ыо]е|(?<![нт])ие|[ыи]х|[ое]го|[ое]му) /, // «под новую розетку»
  /(?:укладк|поклейк|оклейк|облицовк|отделк|установк|монтаж|настил)[а-я]* /, // «под укладку плитки»
  /[а-я]+(?: и | или |\/)/, // «под обои или плитку»
]
const PURPOSE = new RegExp(
  `(?:^|[^а-я])(?:под|на|для|к|перед|до(?= [а-я])) (?:${BEFORE_THING.map(({ source }) => source).join('|')})*[а-я]+`,
  'g',
)

/** «6.3 Вывод» has no 3 outlets. */
const ROW_NUMBER = /^\s*\d+(?:[.)]|(?:\.\d+)+[.)]?)\s*(?=[а-я])/

export function foldWorkName(workName: string): WorkName {
  const name = spellOut(withoutPrice(normText(workName).replace(ROW_NUMBER, '')))
  return { name, deed: name.replace(PURPOSE, ' ') }
}

/** For rules whose first group names what is done; the other groups tell where, or of what sort. */
export function deedTest({ match, exclude }: StemRule): (work: WorkName) => boolean {
  const [deeds = [], ...others] = match
  const does = stemPattern(deeds)
  const fits = stemRuleTest({ match: others, exclude })
  return ({ name, deed }) => does.test(deed) && fits(name)
}
