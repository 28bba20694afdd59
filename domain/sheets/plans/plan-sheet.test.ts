import { describe, expect, it } from 'vitest'
import { flat } from '../../../bench/flat.ts'
import { type Box, roomAt } from '../../design/wiring/test-flats.ts'
import type { Room } from '../../records/room.ts'
import { legibilityFaults } from '../base/test-legibility.ts'
import { SOCKET_KINDS } from './legend.ts'
import { type PlanSheetConfig, planSheet } from './plan-sheet.ts'
import { socketTheme } from './sockets.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }
const box: Box = [0, 0, 4000, 3000]

const config: PlanSheetConfig = {
  title: 'План',
  theme: null,
  legend: [],
  notes: () => [],
}
const textsOf = (rooms: { id: string; room: Room }[], changes: Partial<PlanSheetConfig> = {}) =>
  planSheet(rooms, { ...config, ...changes }, frame).sheet.texts.map(({ text }) => text)

describe('planSheet', () => {
  const kitchen = roomAt('kitchen', box, { name: 'Кухня' })
  const hall = roomAt('hall', [0, 3120, 4000, 1500], { name: 'Прихожая' })
  const loggia = roomAt('loggia', box, { name: 'Лоджия', placement: undefined })
  const unmeasured = {
    id: 'store',
    room: { ...loggia.room, id: 'STORE', name: 'Кладовая', walls: [{ id: 'w0' }] },
  }

  it('says which rooms are missing, and sums up no areas without them', () => {
    const texts = textsOf([kitchen, hall, loggia, unmeasured]).join(' ')
    expect(texts).toContain('12,00')
    expect(texts).toContain('нет замеров')
    expect(texts).toContain('Не на плане квартиры: Лоджия — показаны отдельно.')
    expect(texts).toContain('Нет замеров: Кладовая — на листе не показаны.')
    expect(texts).not.toContain('Общая площадь')
    expect(textsOf([kitchen, hall])).toContain('18,00')
  })

  it('shows only rooms that it is about, where they stand alone', () => {
    const changes = { showRoom: ({ id }: { id: string }) => id === 'loggia', shownNote: 'лоджии' }
    const hidden = 'Показаны лоджии; Кухня — без точек этого листа.'
    expect(textsOf([kitchen, loggia], changes).join(' ')).toContain(hidden)
    expect(textsOf([kitchen, hall], changes).join(' ')).not.toContain('Показаны')
    expect(textsOf([kitchen], changes).join(' ')).not.toContain('Показаны')
  })

  it('names what a mistyped size puts beside its wall, and leaves it out', () => {
    const socket = { id: 's', type: 'socket', wallId: 'w0', offset: 24000 } as const
    const room = { ...kitchen.room, elements: [socket] }
    const theme = socketTheme({ kinds: new Set(SOCKET_KINDS) })
    const texts = textsOf([{ id: 'kitchen', room }], { theme })
    expect(texts.join(' ')).toContain('на плане нет: Кухня — розетка. Проверьте замер.')
    expect(texts.filter((text) => text === '4 000')).toHaveLength(2)
  })

  it('names the rooms that find no place on the sheet, and shows the others', () => {
    const rooms = Array.from({ length: 14 }, (_, i) =>
      roomAt(`${i}`, [0, 0, 9000, 7000], { name: `Зал ${i + 1}`, placement: undefined }),
    )
    const { sheet, scale } = planSheet(rooms, config, frame)
    expect(scale).toBe('1:200')
    const numbers = sheet.texts.filter(({ h }) => h === 4).map(({ text }) => text)
    expect(numbers).toEqual(['1', '2', '3', '4', '5', '6', '7', '8', '9'])
    expect(sheet.texts.map(({ text }) => text).join(' ')).toContain(
      'Не поместились на лист: Зал 10, Зал 11, Зал 12, Зал 13, Зал 14 —',
    )
  })

  it('explains in its legend what was drawn', () => {
    const legend = ['drawn', 'other', 'always'].map((key) => {
      return {
        key,
        label: `знак ${key}`,
        draw: () => {},
        ...(key === 'always' && { always: true }),
      }
    })
    const theme = {
      items: () => [],
      overlay: (_: unknown, { used }: { used: Set<string> }) => used.add('drawn'),
    }
    const texts = textsOf([kitchen], { legend, theme })
    expect(texts.filter((text) => text.startsWith('знак'))).toEqual(['знак drawn', 'знак always'])
  })
})

describe('a column that is too long for the sheet', () => {
  it.each([13, 20, 30, 45])('goes on elsewhere with a table of %i groups', (count) => {
    const rows = Array.from({ length: count }, (_, i) => [`гр.${i + 1}`, 'Розетки кухни', 'C16'])
    const columns = [
      { title: '№', width: 12 },
      { title: 'Назначение', width: 60 },
      { title: 'Автомат', width: 17 },
    ]
    const note =
      'Кабели розеточных групп — от щита ЩР по потолку до входа в помещение, дальше шлейфом от розетки к розетке вдоль стен; спуски — по стене вертикально.'
    let drawn = 0
    const legend = Array.from({ length: 50 }, (_, i) => {
      return { key: `never ${i}`, label: 'Знак, которого на листе нет', draw: () => {} }
    })
    const { sheet } = planSheet(
      flat,
      {
        ...config,
        legend,
        theme: { ...socketTheme({ kinds: new Set(SOCKET_KINDS) }), overlay: () => drawn++ },
        tables: () => [{ title: 'Группы щита ЩР', columns, rows }],
        notes: () => Array.from({ length: 16 }, () => note),
      },
      frame,
    )

    const last = sheet.texts.at(-1)!
    expect(last.text).toContain('проверьте перед монтажом')
    expect(legibilityFaults(sheet)).toEqual([])
    // Drawing a plan takes long: what its legend may need is reckoned with beforehand.
    expect(drawn).toBe(1)
    const inColumn = sheet.texts.filter(({ box }) => box.x0 > 322 && box.y0 < 274)
    expect(Math.min(...inColumn.map(({ h }) => h))).toBeGreaterThanOrEqual(1.8)
  })

  it('leaves its place to a plan that no smaller scale would save', () => {
    const hotel = Array.from({ length: 24 }, (_, i) =>
      roomAt(`${i}`, [3120 * (i % 12), i < 12 ? 0 : 5620, 3000, 4000], { name: `Номер ${i + 1}` }),
    )
    const rows = Array.from({ length: 99 }, (_, i) => [`гр.${i + 1}`, 'Розетки'])
    const columns = [
      { title: '№', width: 12 },
      { title: 'Назначение', width: 77 },
    ]
    const tables = () => [{ title: 'Группы щита ЩР', columns, rows }]
    const { sheet } = planSheet(hotel, { ...config, tables }, frame)
    const texts = sheet.texts.map(({ text }) => text)
    expect(texts).toEqual(expect.arrayContaining(['гр.99', 'Группы щита ЩР (продолжение)']))
    // In the room and in the schedule.
    expect(texts.filter((text) => text === '24')).toHaveLength(2)
    expect(legibilityFaults(sheet)).toEqual([])
  })

  it('names each room that loses its place to the column', () => {
    const rooms = Array.from({ length: 30 }, (_, i) =>
      roomAt(`${i}`, [0, 0, 3000, 4000], { name: `Зал-${i + 1}`, placement: undefined }),
    )
    const rows = Array.from({ length: 84 }, (_, i) => [`гр.${i + 1}`])
    const tables = () => [{ title: 'Группы щита ЩР', columns: [{ title: '№', width: 89 }], rows }]
    const { sheet } = planSheet(rooms, { ...config, tables }, frame)
    const drawn = sheet.texts.filter(({ text, box }) => /^\d+$/.test(text) && box.x0 < 318).length
    const notes = sheet.texts.map(({ text }) => text).join(' ')
    const [, missing = ''] = /Не поместились на лист: (.*?) —/.exec(notes)!
    expect(drawn + missing.split(',').length).toBe(30)
  })

  it('lets the legend go on beside the title block rather than shrink the plan', () => {
    const rowsOf = (count: number) => {
      const legend = Array.from({ length: count }, (_, i) => {
        return { key: `${i}`, label: `Знак ${i}`, draw: () => {}, always: true }
      })
      const { scale, sheet } = planSheet(flat, { ...config, legend }, frame)
      return { scale, texts: sheet.texts.map(({ text }) => text) }
    }
    const short = rowsOf(10)
    const long = rowsOf(50)
    expect(long.scale).toBe(short.scale)
    expect(long.texts).toContain('Условные обозначения (продолжение)')
    expect(long.texts.filter((text) => text.startsWith('Знак '))).toHaveLength(50)
  })
})
