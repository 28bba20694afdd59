// Tells by the words beside a thing whether there is one to draw: "убрать дверь", "окно заложено",
// "хотят розетку".

import { isRoomTalk } from './room-words.ts'

/** The thing goes, is missing or only wished for. */
const TAKES_AWAY =
  /^(?:убер|убир|убра|удал|сним|снос|снес|сня|демонт|разбер|разбир|слома|лома|сруб|спил|(?:с|от|вы)ре[жз]|выки|выбр|вынес|вынос|залож|заклад|задел|замур|заши|закры|перен|перест|отсутств|лишн|сотр|стер|нуж|хоч|нету |вопрос|не (?:буд|нуж|над|став|дела))/

/** "забили", "забито" */
const IS_DONE = /^.{3,}(?:[аеиыоя]ли|ено|ано|ито|ыто|ято)$/

/** "30 от пола" has none, nor have "стол" and "зеркало". */
const VERB =
  /^(?!пола$|угла$|зеркал).{2,}(?:ть|ти|чь|ем|им|ут|ют|ат|ят|ет|ит|тся|[аеиуыя]л[аои]?|[сшг]л[аи]|йте|ите)$/

/** Verbs that only say that the thing is there, or is measured. */
const SHOWS =
  /^(?:сто[ия]т|вис[ия]т|наход|име[ею]|ид[еу]т|располо|стави|постав|добав|дела|сдела|запи|пиш)/

/** Whether the two words before a thing speak against it; there any verb but a few does. */
export function deniesNextThing(before: string, word: string): boolean {
  const isVerb = VERB.test(word) && !SHOWS.test(word) && !isRoomTalk(word)
  return before === 'не' || isVerb || TAKES_AWAY.test(`${word} `)
}

/** Whether the two words behind it do: "дверь … уберём", but not "дверь … открывается внутрь". */
export function deniesLastThing(word: string, next: string): boolean {
  return TAKES_AWAY.test(`${word} ${next}`) || (IS_DONE.test(word) && !SHOWS.test(word))
}
