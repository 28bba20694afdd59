import { describe, expect, it } from 'vitest'
import { cabinetLayout } from '../../../design/cabinet/cabinet-layout.ts'
import { cabinetWith, PLAIN_ITEMS, TEES } from '../../../design/cabinet/test-cabinets.ts'
import { INK } from '../inks.ts'
import { cabinetNotes } from './cabinet-notes.ts'

const space = { bottomMm: 900, widthMm: 450, heightMm: 900, depthMm: 250 }

describe('cabinetNotes', () => {
  it('ends on the floor with what the crew has to check, in red', () => {
    const cabinet = cabinetWith(PLAIN_ITEMS, { notes: ['Заметка'], warnings: ['Шкаф: нет крана.'] })
    const inlet = { space: null, leak: null, gasNote: null, outside: [] }
    const notes = cabinetNotes(cabinet, cabinetLayout(cabinet, TEES), { inlet })
    expect(notes[0]?.text).toContain('размеры ниши 500 × 900 × 200 мм (Ш × В × Г)')
    expect(notes.slice(2)).toEqual([
      { text: 'Заметка.' },
      { text: 'Шкаф: нет крана.', color: INK.note },
      { text: 'Черновик для сантехника — проверьте перед монтажом.', color: INK.note },
    ])
  })

  it.each([
    [850, ['Не влезает: От пола нужна ниша ~500 × 900 × 200 мм, по высоте есть ~850 мм']],
    [900, []],
  ])('tells whether a cabinet on the floor fits %i mm under the ceiling', (heightMm, expected) => {
    const cabinet = cabinetWith(PLAIN_ITEMS)
    const place = { mount: 'floor', bottomMm: 0, widthMm: null, heightMm, depthMm: null } as const
    const layout = cabinetLayout(cabinet, TEES, { mount: place.mount, space: place })
    const inlet = { space: place, leak: null, gasNote: null, outside: [] }
    const misfits = cabinetNotes(cabinet, layout, { inlet }).filter(({ text }) =>
      text.startsWith('Не влезает'),
    )
    expect(misfits).toEqual(
      expected.map((text) => ({
        text: `${text} — уточните место или состав шкафа.`,
        color: INK.note,
      })),
    )
  })

  it('tells over an installation where everything hangs and what does not fit', () => {
    const cabinet = cabinetWith([...PLAIN_ITEMS, 'backup_heater:storage'])
    const place = { mount: 'over_installation', ...space } as const
    const layout = cabinetLayout(cabinet, TEES, { mount: place.mount, space: place })
    const outside = [{ key: 'backup_heater', roomName: 'Кладовая', pipeM: 4.5 }] as const
    const inlet = { space: place, leak: null, gasNote: 'Рядом газ', outside }
    const texts = cabinetNotes(cabinet, layout, { inlet }).map(({ text }) => text)
    expect(texts[2]).toMatch(/^Низ ниши — 900 мм от чистого пола: рама инсталляции 820 \+ полка 80/)
    expect(texts[3]).toMatch(
      /место — «Кладовая», трубы до него ≈ 4,5 м на воду\..*обратный и предохранительный клапан/,
    )
    expect(texts[4]).toMatch(/^Не влезает: Над инсталляцией нужна ниша/)
    expect(texts[5]).toBe('Рядом газ.')
  })
})
