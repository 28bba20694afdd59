// How rooms are called on site, and what else is said of the room as a whole before it is measured.

import type { RoomKind } from '../records/room.ts'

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
const OTHER_ROOM =
  /^(?:комнат|помещени|квартир|объект|кабинет|мансард|кладов|гардероб|гостев|котельн|прачечн|постироч|тамбур|веранд|террас|столов(?:ая|ую|ой)|чердак|подвал|гараж|студи|мастерск|офис|бан[яю]|предбанник|парилк|игров|совмещен|раздельн)/

/** "Меряем кухню", "площадь 18 квадратов": no things that a height or a length could belong to. */
const MEASURING = /^(?:замер|измер|мер[яи]|начин|начн|поехал|площад|квадрат)/

/** "Слушай, записываю лазером", "по сантехнике", "по часовой стрелке", "добавь" */
const OPENING =
  /^(?:слуша|смотр|запис|запиш|пиш|дикт|что$|лазер|рулетк|электрик|сантехник|стенам$|вход|ид[еу]м|пойд|этаж|час(?:ово|ам)|против$|стрелк|(?:добавь|поставь|отметь|внеси)(?:те)?$)/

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
