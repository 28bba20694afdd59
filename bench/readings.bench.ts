// What a designer's project says about the rooms of a flat: two files of 30 pages, each of which shows
// all ten rooms and says as much about them as a reading may hold.

import { effectiveRoomFinish } from '../domain/estimate/finishes.ts'
import { designChanges } from '../domain/readings/changes.ts'
import { designPlaces, designRoomSources, matchDesignRooms } from '../domain/readings/places.ts'
import { designRoomNotes } from '../domain/readings/room-notes.ts'
import { designFile, designRoom, PRESETS } from '../domain/readings/test-designs.ts'
import { DESIGN_MAX_REFS, DESIGN_PDF_MAX_PAGES } from '../domain/records/design-files.ts'
import { DESIGN_MAX_ROOMS, type DesignTileZone } from '../domain/records/design-readings.ts'
import type { Case } from './measure.ts'

/**
 * Builds two sets of made-up design readings and times how they are matched to ten rooms. The
 * first set is 60 pages that each describe all ten rooms, and its case goes all the way from
 * places through matches and sources to notes and changes. The second fills files, pages and rooms
 * up to their limits and is only matched. Both sets take their room names from `NAMES`, which also
 * names the rooms they are matched to.
 */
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

/**
 * Odd pages tile an apron from 850 to 1450 mm and even ones the whole wall from 0 to 1500, so
 * pages disagree about the same room.
 */
function zoneOf(page: number): DesignTileZone {
  const place = page % 2 ? 'apron' : 'all'
  const [bottomMm, topMm] = page % 2 ? [850, 1450] : [0, 1500]
  return { place, bottomMm, topMm, fromDrawing: false, confidence: 'guess' }
}

/**
 * Values repeat in cycles of different length, so the pages partly agree and partly differ. Tile
 * heights run through 300, 600, 900 and 1200, and the first extra of room 2 on page 1 ends in (7 +
 * 2 + 0) % 40 = 9.
 */
const pages = Array.from({ length: 60 }, (_, page) =>
  NAMES.map((roomName, room) =>
    designRoom({
      roomName,
      segment: { value: 'comfort', reason: `молдинги, лист ${page % 3}`, confidence: 'guess' },
      walls: {
        kind: { value: room > 4 ? 'tile' : 'paint', confidence: 'sure' },
        tile: { widthMm: 600, heightMm: 300 * (1 + (page % 4)), confidence: 'guess' },
        zone: zoneOf(page),
        accents: ['за диваном', 'у окна'].map((where) => ({
          kind: 'decor',
          where,
          confidence: 'sure',
        })),
      },
      floor: { kind: { value: page % 2 ? 'parquet' : 'laminate', confidence: 'sure' } },
      colors: [{ name: `серый ${page % 4}`, hex: null, where: null }],
      extras: THINGS.map((thing, i) => `${thing}, узел ${(page * 7 + room + i) % 40}`),
      notes: THINGS.slice(4).map((thing, i) => `${thing}: уточнить размер ${(page + i) % 30} см`),
    }),
  ),
)
/**
 * Splits the 60 pages evenly, so the second file starts with page 30 of `pages`.
 */
const refs = [designFile('first', pages.slice(0, 30)), designFile('second', pages.slice(30))]
const rooms = NAMES.map((name, i) => ({ id: `p${i}`, room: { id: `r${i}`, name, walls: [] } }))

/** As many rooms as the files of one project may show, each under a name of its own. */
const places = designPlaces(
  Array.from({ length: DESIGN_MAX_REFS }, (_, file) => {
    const numbers = Array.from({ length: DESIGN_PDF_MAX_PAGES }, (_, page) => page)
    // The names repeat every ten rooms, and the suffix keeps them distinct: room 13 on page 2 of
    // file 0 is `Детская 0-2-13`.
    const roomsOf = (page: number) =>
      Array.from({ length: DESIGN_MAX_ROOMS }, (_, i) =>
        designRoom({ roomName: `${NAMES[i % 10]} ${file}-${page}-${i}` }),
      )
    return designFile(`file ${file}`, numbers.map(roomsOf))
  }),
)

export const cases: Case[] = [
  {
    name: 'find out what 60 pages of a design say about 10 rooms, and what they would change',
    run: () => {
      // One matching serves all ten rooms, so it stays outside the loop.
      const matches = matchDesignRooms(designPlaces(refs), rooms)
      return rooms.map((room) => {
        // Looks sources up by the outer id, `p3` and not `r3`, the same records that were given to
        // the matching.
        const sources = designRoomSources(refs, room.id, matches)
        const current = effectiveRoomFinish(null, room, PRESETS)
        return [designRoomNotes(sources), designChanges(current, sources, room, PRESETS)]
      })
    },
    goal: { ms: 100 },
  },
  {
    name: `match ${places.length} places of a design to 10 rooms`,
    // `places` is built on loading, so this case times the matching without the collecting of
    // places.
    run: () => matchDesignRooms(places, rooms),
    goal: { ms: 100 },
  },
]
