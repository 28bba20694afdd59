// How rooms are called on site, and what else is said of the room as a whole before it is measured.

import type { RoomKind } from '../records/room.ts'
import { beginsWith } from './word-patterns.ts'

export const SPOKEN_ROOM_KINDS: readonly { kind: RoomKind; pattern: RegExp }[] = [
  { kind: 'kitchen', pattern: /^(?:кухн|кухон)/ },
  { kind: 'bathroom', pattern: /^(?:ванн|сануз|душев)/ },
  { kind: 'toilet', pattern: /^(?:туалет|уборн)/ },
  { kind: 'bedroom', pattern: /^(?:спальн|детск)/ },
  { kind: 'living', pattern: /^(?:гостин|зал[еау]?$)/ },
  { kind: 'hall', pattern: /^(?:прихож|холл)/ },
  { kind: 'corridor', pattern: /^коридор/ },
  { kind: 'balcony', pattern: /^(?:балкон|лоджи)/ },
]

/** Rooms without a kind of their own, and what tells one room from another. */
const OTHER_ROOM = beginsWith(
  'комнат|помещени|квартир|объект|студи|офис',
  'кабинет|столов(?:ая|ую|ой)|гостев|игров|мастерск',
  'кладов|гардероб|тамбур|котельн|прачечн|постироч',
  'мансард|чердак|подвал|гараж|веранд|террас',
  'бан[яю]|предбанник|парилк',
  'совмещен|раздельн', // "совмещённый санузел"
)

/** "Меряем кухню", "площадь 18 квадратов": no things that a height or a length could belong to. */
const MEASURING = /^(?:замер|измер|мер[яи]|начин|начн|поехал|площад|квадрат)/

/** What else people say before they measure. */
const OPENING = beginsWith(
  'слуша|смотр|что$', // "слушай, что меряем"
  'запис|запиш|пиш|дикт', // "записывай"
  'лазер|рулетк', // "меряю лазером"
  'электрик|сантехник|стенам$', // "по сантехнике"
  'вход|ид[еу]м|пойд|час(?:ово|ам)|против$|стрелк', // "от входа идём по часовой стрелке"
  'этаж', // "второй этаж"
  '(?:добавь|поставь|отметь|внеси)(?:те)?$', // "добавь розетку"
)

/** Whether a word names a room, or says that one is measured. */
export function beginsRoom(word: string): boolean {
  const isRoom =
    OTHER_ROOM.test(word) || SPOKEN_ROOM_KINDS.some(({ pattern }) => pattern.test(word))
  return isRoom || MEASURING.test(word)
}

/** Whether a word is said of the room as a whole, or only to whoever writes. */
export function isRoomTalk(word: string): boolean {
  return beginsRoom(word) || OPENING.test(word)
}
