// What a designer's project says about the rooms of a flat: two files of 30 pages, each of which shows
// all ten rooms and says as much about them as a reading may hold.

import { designPlaces, designRoomSources, matchDesignRooms } from '../domain/readings/places.ts'
import { designRoomNotes } from '../domain/readings/room-notes.ts'
import { designFile, designRoom } from '../domain/readings/test-designs.ts'
import type { Case } from './measure.ts'

const NAMES = [
  ...['Кухня', 'Гостиная', 'Спальня', 'Детская', 'Кабинет'],
  ...['Санузел', 'Ванная', 'Прихожая', 'Гардероб', 'Лоджия'],
]
const THINGS = [
  ...['Подсветка ниши', 'тёплый пол по всей площади', 'Скрытый плинтус', 'встроенный шкаф'],
  ...[
    'Зеркало в полный рост',
    'карниз в нише потолка',
    'Трековые светильники',
    'розетки у кровати',
  ],
  ...['полка над инсталляцией', 'Раздвижная перегородка', 'теневой шов', 'рейки на стене'],
]

const pages = Array.from({ length: 60 }, (_, page) =>
  NAMES.map((roomName, room) =>
    designRoom({
      roomName,
      colors: [{ name: `серый ${page % 4}`, hex: null, where: null }],
      extras: THINGS.map((thing, i) => `${thing}, узел ${(page * 7 + room + i) % 40}`),
      notes: THINGS.slice(4).map((thing, i) => `${thing}: уточнить размер ${(page + i) % 30} см`),
    }),
  ),
)
const refs = [designFile('first', pages.slice(0, 30)), designFile('second', pages.slice(30))]
const rooms = NAMES.map((name, i) => ({ id: `p${i}`, room: { id: `r${i}`, name, walls: [] } }))

export const cases: Case[] = [
  {
    name: 'find out what 60 pages of a design say about each of 10 rooms',
    run: () => {
      const matches = matchDesignRooms(designPlaces(refs), rooms)
      return rooms.map(({ id }) => designRoomNotes(designRoomSources(refs, id, matches)))
    },
    goal: { ms: 100 },
  },
]
