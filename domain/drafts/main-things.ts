// «Полка над раковиной», «Гофра унитаза» and «Отвод полотенцесушителя» are about another thing than the one
// that is put up, and cheaper. A name tells its thing first, behind what is done and of what sort it is.

import type { Stem } from '../language/stems.ts'
import { preferably } from '../room/lists.ts'

/** «Монтаж напольного», «Снятие и установка», «Чистовая установка» */
const BEFORE_THING = [
  '(?:установ|навес|сбор|замен|врез|подвес|постав|повес|подключ|монтаж|снят|устройств)[а-я]*',
  '[а-я]+(?:[аоыи]я|[ыио]й|[ое]е|ые|ие|[ыи]х|[ое]го)',
  'и',
].join('|')

const compiled = new Map<string, RegExp>()

/** Of works, by their folded names, those on one of the things themselves, if there are any. */
export function onThingItself<Work extends { name: string }>(
  things: readonly Stem[],
  works: readonly Work[],
): readonly Work[] {
  const first = thingFirst(things)
  return preferably(works, ({ name }) => first.test(name))
}

/** Behind a colon, too: «Сантехника: раковина» */
function thingFirst(things: readonly Stem[]): RegExp {
  const key = things.join('|')
  const pattern = compiled.get(key) ?? new RegExp(`(?:^|: )(?:(?:${BEFORE_THING}) )*(?:${key})`)
  compiled.set(key, pattern)
  return pattern
}
