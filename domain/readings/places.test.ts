/*
 * Checks how rooms read in design files become places and how places find project rooms, along
 * with two helpers for file paths and readable pages. The matching cases pin the order of the
 * passes: equal names, then the only ones of a kind, then the only ones of like use. The last test
 * follows the whole path from files through places and matches to the sources of one room.
 */
import { describe, expect, it } from 'vitest'
import type { DesignPageView } from '../records/design-files.ts'
import type { DesignReading } from '../records/design-readings.ts'
import type { RoomKind } from '../records/room.ts'
import { designFilePath, readPages } from './design-files.ts'
import { type DesignPlace, designPlaces, designRoomSources, matchDesignRooms } from './places.ts'
import { designFile, designRoom } from './test-designs.ts'

/**
 * The two ids differ, so a match that returned the inner room's id would fail the tests. A kind
 * that isn't given is left off the object rather than set to undefined.
 */
const projectRoom = (id: string, name: string, kind?: RoomKind) => ({
  id,
  room: { id: `measured ${id}`, name, walls: [], ...(kind && { kind }) },
})

/**
 * Matching reads only the name and the kind of a place, so the rest can stay empty.
 */
const place = (roomName: string | null, roomKind: RoomKind | null = null): DesignPlace => ({
  key: '',
  title: '',
  roomName,
  roomKind,
  sources: [],
})

describe('designFilePath', () => {
  it('names a file, or one page of it', () => {
    expect(designFilePath('b', 'p', 'f')).toBe('/brigades/b/projects/p/design/f/file')
    expect(designFilePath('b', 'p', 'f', 3)).toBe('/brigades/b/projects/p/design/f/file?page=3')
  })
})

describe('readPages', () => {
  it('leaves out unread pages and those that say nothing about finishes', () => {
    const reading: DesignReading = { pageKind: 'drawing', rooms: [], summary: '' }
    // Page 1 has a reading, but of kind "other"; page 2 has none. Page 3 stays, without its error
    // field.
    const pages: DesignPageView[] = [
      { page: 1, reading: { ...reading, pageKind: 'other' }, error: null },
      { page: 2, reading: null, error: 'сбой' },
      { page: 3, reading, error: null },
    ]
    expect(readPages({ pages })).toEqual([{ page: 3, reading }])
  })
})

describe('designPlaces', () => {
  it('gathers one room from several files under the name that was read first', () => {
    // The names differ in case and outer spaces but fold to one key. The second reading supplies
    // the kind that the first lacks, and the file bound to a room is skipped.
    const first = designRoom({ roomName: 'Кухня' })
    const second = designRoom({ roomName: ' кухня ', roomKind: 'kitchen' })
    const files = [
      designFile('a', [[first]]),
      designFile('bound', [[first]], { roomId: 'r' }),
      designFile('b', [[], [second]]),
    ]
    expect(designPlaces(files)).toEqual([
      {
        key: 'name:кухня',
        title: 'Кухня',
        roomName: 'Кухня',
        roomKind: 'kitchen',
        sources: [
          { refId: 'a', page: 1, room: first },
          { refId: 'b', page: 2, room: second },
        ],
      },
    ])
  })

  it('keeps rooms without a name apart, by where they were read', () => {
    // An empty name counts as no name. The key ends with the page and the position on it, both
    // from 1, so the two rooms of page 2 stay apart; the title of an image gets no page number.
    const bathroom = designRoom({ roomKind: 'bathroom' })
    const picture = { fileName: 'ванная.jpg', contentType: 'image/jpeg' } as const
    const places = designPlaces([
      designFile('plan', [[], [bathroom, designRoom({ roomName: '' })]]),
      designFile('picture', [[bathroom]], picture),
    ])
    expect(places.map(({ key, title }) => [key, title])).toEqual([
      ['ref:plan:2:1', 'Санузел — plan.pdf, стр. 2'],
      ['ref:plan:2:2', 'Без названия — plan.pdf, стр. 2'],
      ['ref:picture:1:1', 'Санузел — ванная.jpg'],
    ])
  })
})

describe('matchDesignRooms', () => {
  // None of these has a kind set, so the passes by kind have to tell it from the name.
  const kitchen = projectRoom('kitchen', 'Кухня')
  const bathroom = projectRoom('bathroom', 'Санузел')
  const hall = projectRoom('hall', 'Прихожая')

  // A row holds its title, the places, the rooms and the room id expected for each place.
  // «Кухонная зона» equals no room's name but is the only kitchen, so it gets that room. Two
  // kitchens on either side make no single pair, so null stays. The bathroom takes its room in the
  // pass by kind, before the toilet could get it by like use. «Кладовая» stays unmatched although
  // «Чулан» is the one room left, because "other" takes no part in the passes by kind.
  it.each<[string, DesignPlace[], ReturnType<typeof projectRoom>[], (string | null)[]]>([
    ['by name, whatever the kind says', [place('КУХНЯ', 'bedroom')], [kitchen], ['kitchen']],
    [
      'by name before any match by kind',
      [place(null, 'kitchen'), place('кухня')],
      [kitchen],
      [null, 'kitchen'],
    ],
    [
      'the only ones of a kind',
      [place('Кухонная зона'), place(null, 'hall')],
      [hall, kitchen],
      ['kitchen', 'hall'],
    ],
    [
      'neither of two places for one room',
      [place('Кухня 1'), place('Кухня 2')],
      [kitchen],
      [null, null],
    ],
    [
      'no place to one of two rooms',
      [place(null, 'kitchen')],
      [kitchen, projectRoom('k2', 'Кухня')],
      [null],
    ],
    [
      'the only ones of like use',
      [place(null, 'toilet'), place('Коридор')],
      [bathroom, hall],
      ['bathroom', 'hall'],
    ],
    [
      'like use only when one is left',
      [place(null, 'toilet'), place(null, 'bathroom')],
      [bathroom],
      [null, 'bathroom'],
    ],
    [
      'other rooms by name only',
      [place('Кладовая', 'other'), place('Гардероб')],
      [projectRoom('g', 'гардероб'), projectRoom('s', 'Чулан')],
      [null, 'g'],
    ],
  ])('matches %s', (_, places, rooms, expected) => {
    const matches = matchDesignRooms(places, rooms)
    expect(matches.map(({ place }) => place)).toEqual(places)
    expect(matches.map(({ roomId }) => roomId)).toEqual(expected)
  })
})

describe('designRoomSources', () => {
  it("puts the room's own files before what is matched to it", () => {
    const room = designRoom({ roomName: 'Кухня' })
    const files = [
      designFile('flat', [[room]]),
      designFile('own', [[room], [room]], { roomId: 'kitchen' }),
    ]
    // Only "flat" yields a place here; "own" names its room itself, so its pages reach the result
    // without a match.
    const matches = matchDesignRooms(designPlaces(files), [projectRoom('kitchen', 'кухня')])
    const origins = designRoomSources(files, 'kitchen', matches).map(
      ({ refId, page }) => `${refId} ${page}`,
    )
    expect(origins).toEqual(['own 1', 'own 2', 'flat 1'])
    expect(designRoomSources(files, 'kitchen')).toHaveLength(2)
    expect(designRoomSources(files, 'bedroom', matches)).toEqual([])
  })
})
