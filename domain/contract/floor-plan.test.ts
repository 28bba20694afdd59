/*
 * Checks how the readings of floor plan sheets become titled places, how those places find their
 * measured rooms, and how the two areas are compared. The helpers form a chain: `place` makes a
 * plan room, `sheet` wraps plan rooms in a reading, and `btiPlaces` turns readings into places.
 * The matching and checking tests go through `btiPlaces` too, so they also depend on the numbered
 * titles that it gives to repeated names.
 */
import { describe, expect, it } from 'vitest'
import type { BtiPhotoView, BtiRoom } from '../records/floor-plan.ts'
import type { RoomKind } from '../records/room.ts'
import { roomOf } from '../room/test-rooms.ts'
import {
  type BtiRoomRef,
  btiArea,
  btiAreaChecks,
  btiCheckText,
  btiRoomsToAdd,
  matchBtiRooms,
} from './floor-plan.ts'
import { btiPlaces } from './floor-plan-places.ts'

/**
 * Without a `number` the room fits any numbered room of the same name, so such cases are told
 * apart by name and area alone.
 */
function place(
  name: string,
  kind: RoomKind,
  areaM2: number | null,
  number: string | null = null,
): BtiRoom {
  return { name, kind, areaM2, number }
}

/**
 * A finished reading by default, the state that `btiPlaces` takes in.
 */
function sheet(rooms: BtiRoom[], fields: Partial<BtiPhotoView> = {}): BtiPhotoView {
  // `fields` is spread last, so that a test can override the status or the result.
  return {
    photoId: 'p',
    takenAt: '',
    uploaded: true,
    status: 'done',
    model: null,
    error: null,
    result: { rooms, totalAreaM2: null, summary: '' },
    clientShown: false,
    updatedAt: '',
    ...fields,
  }
}

/** A measured rectangle, 4 m deep. */
function measured(name: string, areaM2: number, kind?: RoomKind, link?: string): BtiRoomRef {
  // Lengths are millimetres: 10 m² gives 10 * 250 = 2500, and 2.5 m by 4 m is 10 m² again.
  const lengths = [areaM2 * 250, 4000, areaM2 * 250, 4000]
  // The name doubles as the id, so the expected pairs below can be read as names.
  const room = roomOf(lengths, { id: name, name, ...(kind && { kind }) })
  return { id: name, room, ...(link && { bti: { name: link, areaM2: null } }) }
}

/**
 * Shows each place by its title and the id of its room, in the order of the plan.
 */
function pairs(places: BtiRoom[], rooms: BtiRoomRef[]): [string, string | null][] {
  return matchBtiRooms(btiPlaces([sheet(places)]), rooms).map((match) => [
    match.place.title,
    match.roomId,
  ])
}

describe('btiPlaces', () => {
  const kitchen = place('Кухня', 'kitchen', 9.8, '3')

  // In the last case the 12 m² room of the second sheet takes its exact twin first. That leaves
  // only the 15 m² room for the one without an area, so no third place appears.
  it.each<[string, BtiRoom[][], string[]]>([
    ['the same room on two sheets', [[kitchen], [kitchen]], ['Кухня']],
    ['the same room twice on one sheet', [[kitchen, kitchen]], ['Кухня']],
    [
      'two rooms of one name',
      [[place('Комната', 'living', 15), place('комната', 'living', 12)]],
      ['Комната 1', 'комната 2'],
    ],
    [
      'two rooms of one name on two sheets, one without its area',
      [
        [place('Комната', 'living', 15), place('Комната', 'living', 12)],
        [place('Комната', 'living', 12), place('Комната', 'living', null)],
      ],
      ['Комната 1', 'Комната 2'],
    ],
  ])('merges %s', (_, sheets, titles) => {
    expect(btiPlaces(sheets.map((rooms) => sheet(rooms))).map(({ title }) => title)).toEqual(titles)
  })

  // The later sheet only fills nulls: the number and the area come from it, while the name and the
  // kind stay those of the first sheet.
  it('fills the gaps of a room from a later sheet, and skips unfinished readings', () => {
    const views = [
      sheet([place('кухня', 'other', null)]),
      sheet([kitchen]),
      sheet([place('Ванная', 'bathroom', 4)], { status: 'pending' }),
      sheet([], { result: null }),
    ]
    expect(btiPlaces(views)).toEqual([{ ...kitchen, name: 'кухня', kind: 'other', title: 'кухня' }])
  })
})

describe('matchBtiRooms', () => {
  // The kitchens pair although 12.5 m² is 25% over 10 m², because each is the only one of its
  // group; the storeroom stays alone since kind `other` has no group. With places of 14 and 15 m²,
  // the 14.8 m² room goes to the second (1.3% off against 5.7%), and the first takes the 12.5 m²
  // room, 10.7% off. In the last case the closest pair, 10 and 12.5 m², is still 25% apart, above
  // the 20% limit.
  it.each<[string, BtiRoom[], BtiRoomRef[], [string, string | null][]]>([
    [
      'by link, then by name',
      [place('Комната', 'other', null), place('Комната', 'other', 5)],
      [measured('Комната', 9), measured('Детская', 9, 'other', 'комната 2')],
      [
        ['Комната 1', 'Комната'],
        ['Комната 2', 'Детская'],
      ],
    ],
    [
      'the only ones of a kind, whatever their areas',
      [place('Кухня', 'kitchen', 10), place('Кладовая', 'other', 3)],
      [measured('Столовая', 12.5, 'kitchen'), measured('Склад', 3)],
      [
        ['Кухня', 'Столовая'],
        ['Кладовая', null],
      ],
    ],
    [
      'the nearest areas',
      [place('Комната', 'bedroom', 15), place('Комната', 'bedroom', 12)],
      [measured('Спальня', 14.5), measured('Детская', 12.2)],
      [
        ['Комната 1', 'Спальня'],
        ['Комната 2', 'Детская'],
      ],
    ],
    [
      'each room once, with the place whose area is nearer',
      [place('Комната', 'bedroom', 14), place('Комната', 'bedroom', 15)],
      [measured('Спальня', 14.8), measured('Детская', 12.5)],
      [
        ['Комната 1', 'Детская'],
        ['Комната 2', 'Спальня'],
      ],
    ],
    [
      'no areas that are too far apart',
      [place('Комната', 'bedroom', 10), place('Комната', 'bedroom', 30)],
      [measured('Спальня', 12.5), measured('Детская', 40)],
      [
        ['Комната 1', null],
        ['Комната 2', null],
      ],
    ],
  ])('pairs %s', (_, places, rooms, expected) => {
    expect(pairs(places, rooms)).toEqual(expected)
  })

  it('leaves the rest to be added', () => {
    const places = btiPlaces([sheet([place('Кухня', 'kitchen', 10), place('Холл', 'hall', 5)])])
    expect(btiRoomsToAdd(places, [measured('Кухня', 10)]).map(({ title }) => title)).toEqual([
      'Холл',
    ])
  })
})

describe('btiAreaChecks', () => {
  // One place and one room of the same name, so they pair by name whatever their areas.
  function checkTexts(plan: BtiRoom, room: BtiRoomRef): string[] {
    return btiAreaChecks(btiPlaces([sheet([plan])]), [room]).map(btiCheckText)
  }

  // The verdict follows the exact difference: 5% still agrees, 6.2% doesn't. The area is shown to
  // tenths and the percentage as a whole number.
  it.each([
    [10.62, 'Кухня: по плану 10 м², по замерам 10,6 м² (+6%) — проверьте замеры'],
    [10.5, 'Кухня: по плану 10 м², по замерам 10,5 м² (+5%) — сходится'],
    [9.7, 'Кухня: по плану 10 м², по замерам 9,7 м² (−3%) — сходится'],
    [10, 'Кухня: по плану 10 м², по замерам 10 м² (±0%) — сходится'],
  ])('compares %f m² with the plan', (area, text) => {
    expect(checkTexts(place('Кухня', 'kitchen', 10), measured('Кухня', area))).toEqual([text])
  })

  // Each pair matches by name, so an empty result comes from the check itself and not from a
  // failed match.
  it('checks no balcony, no place without an area and no room without measurements', () => {
    const empty: BtiRoomRef = { id: 'e', room: { id: 'e', name: 'Кухня', walls: [] } }
    expect(checkTexts(place('Балкон', 'balcony', 3), measured('Балкон', 9))).toEqual([])
    expect(checkTexts(place('Кухня', 'kitchen', null), measured('Кухня', 9))).toEqual([])
    expect(checkTexts(place('Кухня', 'kitchen', 9), empty)).toEqual([])
  })
})

// A half rounds up, and a whole number gets no decimal part.
it('writes areas to tenths', () => {
  expect([12.25, 12].map(btiArea)).toEqual(['12,3 м²', '12 м²'])
})
