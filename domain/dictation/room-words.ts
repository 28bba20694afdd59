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

/** "Меряем кухню", "площадь 18 квадратов": no things that a height or a length could belong to. */
const MEASURING =
  /^(?:комнат|помещени|квартир|объект|замер|измер|мер[яи]|начин|начн|поехал|площад|квадрат)/

/** Whether a word names the room, or says that it is measured. */
export function isRoomTalk(word: string): boolean {
  return MEASURING.test(word) || SPOKEN_ROOM_KINDS.some(({ pattern }) => pattern.test(word))
}
