import { describe, expect, it } from 'vitest'
import { drawNotes, drawTitle } from './notes.ts'
import { Sheet } from './sheet.ts'
import { drawTable } from './tables.ts'

const heightOfLine = 1.65 * 2.2 + 0.6

describe('drawTable', () => {
  const columns = [
    { title: 'Поз.', width: 10, align: 'middle' },
    { title: 'Наименование', width: 30 },
    { title: 'Кол.', width: 20, align: 'end' },
  ] as const

  it('grows rows with their texts, aligns these, and takes its place with the caption', () => {
    const sheet = new Sheet(420, 297)
    const signs: [number, number][] = []
    const bottom = drawTable(
      sheet,
      100,
      50,
      columns,
      [
        ['1', 'Кран шаровой полнопроходной с накидной гайкой', '2', 'лишнее'],
        [(x, y) => signs.push([x, y]), null],
      ],
      { title: 'Спецификация', total: [undefined, 'Итого', '2'] },
    )
    const tall = 3 * 1.6 * 2.2 + 2.4
    expect(bottom).toBeCloseTo(50 + 7 + 6 + tall + 6 + 6)
    expect(sheet.occupied.at(-1)).toEqual({ x0: 100, y0: 50, x1: 160, y1: bottom })
    expect(signs).toEqual([[105, expect.closeTo(50 + 7 + 6 + tall + 3)]])

    const boxOf = (text: string) => sheet.texts.findLast((drawn) => drawn.text === text)!.box
    expect(boxOf('Итого').x0).toBeCloseTo(111.2)
    expect(boxOf('2').x1).toBeCloseTo(158.8)
    expect((boxOf('Кол.').x0 + boxOf('Кол.').x1) / 2).toBeCloseTo(150)
    expect(sheet.texts.some(({ text }) => text === 'лишнее')).toBe(false)
  })
})

describe('drawNotes', () => {
  it('numbers notes and indents their lines', () => {
    const sheet = new Sheet(420, 297)
    const notes = [
      { text: 'Все размеры в мм.' },
      { text: ' ' },
      { text: 'Проверьте.', color: 'red' },
    ]
    expect(drawNotes(sheet, 300, 100, 88, notes)).toBeCloseTo(100 + 4.6 + 2 * heightOfLine + 0.6)
    expect(sheet.texts.map(({ text }) => text)).toEqual([
      'ПРИМЕЧАНИЯ:',
      '1. ',
      'Все размеры в мм.',
      '3. ',
      'Проверьте.',
    ])
    expect(sheet.texts[4]!.box.x0).toBeCloseTo(sheet.texts[3]!.box.x1)
  })
})

describe('drawTitle', () => {
  it('writes capitals, and the scale below them', () => {
    const sheet = new Sheet(420, 297)
    expect(drawTitle(sheet, 20, 30, 'Розетки', { h: 4, scale: '1:50' })).toBeCloseTo(40.4)
    expect(sheet.texts.map(({ text, box }) => [text, box.y0])).toEqual([
      ['РОЗЕТКИ', 26],
      ['М 1:50', expect.closeTo(35.6 - 2.5)],
    ])
  })
})
