/*
 * Checks that colours, things and notes repeated across pages are told once, and that the lists
 * keep their limits. Comparison of two texts is tested first, in both directions; the room tests
 * then build on it through notesOf, which makes each argument one source.
 */
import { describe, expect, it } from 'vitest'
import type { DesignColor, DesignRoomReading } from '../records/design-readings.ts'
import { designRoomNotes, sameDesignPoint } from './room-notes.ts'
import { designRoom } from './test-designs.ts'

const notesOf = (...rooms: Partial<DesignRoomReading>[]) =>
  designRoomNotes(rooms.map((room) => ({ refId: 'f', page: 1, room: designRoom(room) })))

const color = (name: string, hex: string | null = null): DesignColor => ({ name, hex, where: null })

describe('sameDesignPoint', () => {
  // Words are compared by their stems with spaces around them, so «пол» isn't found in «полка».
  // «Тёплыйпол» matches only because the texts are also compared with spaces removed. A text
  // without letters or digits equals nothing, not even itself.
  it.each([
    ['Тёплый пол', 'тёплые полы в ванной', true],
    ['LED-подсветка', 'led подсветка', true],
    ['теплый  пол', 'Тёплыйпол', true],
    ['пол', 'полка', false],
    ['ниша у ванны', 'ниша у окна', false],
    ['—', '—', false],
    ['', 'ниша', false],
  ])('«%s» and «%s»: %s', (a, b, same) => {
    expect(sameDesignPoint(a, b)).toBe(same)
    expect(sameDesignPoint(b, a)).toBe(same)
  })
})

describe('designRoomNotes', () => {
  it('tells a thing once, in its longest words and its first place', () => {
    expect(
      notesOf(
        { extras: ['Тёплый пол', 'Ниша'] },
        { extras: ['Тёплые полы в санузле', 'тёплый пол'] },
      ).extras,
    ).toEqual(['Тёплые полы в санузле', 'Ниша'])
  })

  it('keeps a note that is also a thing among the things only', () => {
    // «подсветка» is first absorbed by the longer note about the niche. That note then replaces
    // the thing «Ниша» and leaves the notes.
    const { extras, notes } = notesOf({
      extras: ['Ниша', 'Подсветка зеркала'],
      notes: ['Ниша с подсветкой в душе', 'подсветка', 'Уточнить цвет затирки'],
    })
    expect(extras).toEqual(['Ниша с подсветкой в душе', 'Подсветка зеркала'])
    expect(notes).toEqual(['Уточнить цвет затирки'])
  })

  it('takes a colour once, by its code or its name, and six at most', () => {
    // «графит» repeats a code and the second «серый» a name; «хаки» would be the seventh colour.
    const { colors } = notesOf({
      colors: [
        color('Серый', '#808080'),
        color('графит', '#808080'),
        color('серый'),
        ...['белый', 'чёрный', 'синий', 'дуб', 'охра', 'хаки'].map((name) => color(name)),
      ],
    })
    expect(colors.map(({ name }) => name)).toEqual([
      ...['Серый', 'белый', 'чёрный', 'синий', 'дуб', 'охра'],
    ])
  })

  it('takes 12 things and 8 notes, and still the longer words for those it has', () => {
    const many = (word: string) => Array.from({ length: 20 }, (_, i) => `${word} ${i + 10}`)
    const { extras, notes } = notesOf(
      { extras: many('розетка'), notes: many('размер') },
      { extras: ['розетка 10 у кровати', '—'] },
    )
    // Merging comes before the limit is checked, so the thirteenth text can still replace the
    // first.
    expect(extras).toHaveLength(12)
    expect(extras[0]).toBe('розетка 10 у кровати')
    expect(notes).toHaveLength(8)
  })
})
