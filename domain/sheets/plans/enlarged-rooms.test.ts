import { describe, expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import { legibilityFaults } from '../base/test-legibility.ts'
import { socketPlanSheet } from './sockets.ts'

const frame = { object: 'Квартира', brigade: 'Бригада', date: '12.05.2026', sheetNo: 2, sheets: 9 }
const socketAt = (wall: number, offset: number) => {
  const id = `${wall}-${offset}`
  return { id, type: 'socket', wallId: `w${wall}`, offset, elevation: 1050 } as const
}

/** A large room, and a bathroom with so many sockets. Its door was measured from the large room. */
const draw = (sockets: number) => {
  const door = { id: 'door', type: 'door', wallId: 'w2', offset: 12_900, width: 700 } as const
  const elements = Array.from({ length: sockets }, (_, i) =>
    socketAt(1 + (i % 3), 300 * (1 + i / 3)),
  )
  const rooms = [
    roomAt('living', [0, 0, 14_000, 5000], { elements: [door] }),
    roomAt('bath', [0, 5120, 1800, 1500], { elements }),
  ]
  const { sheet, svg, scale } = socketPlanSheet(rooms, frame)
  return { sheet, svg, scale, texts: sheet.texts.map(({ text }) => text) }
}

describe('a crowded room', () => {
  const { sheet, svg, scale, texts } = draw(9)

  it('is drawn once more at a larger scale, which costs the plan none of its own', () => {
    expect(texts.filter((text) => text.startsWith('Помещение 2 (М 1:'))).toHaveLength(1)
    expect(scale).toBe(draw(1).scale)
    expect(legibilityFaults(sheet)).toEqual([])
  })

  it('says there how high its points are, and on the plan where to look', () => {
    expect(texts.filter((text) => /^см\. М 1:\d+$/.test(text))).toHaveLength(1)
    expect(texts.join(' ')).toMatch(/Помещение 2 показано ещё раз,\s+крупнее/)
    expect(svg.split('data-el="1-300"')).toHaveLength(3)
  })

  it('is only one with many points', () => {
    expect(draw(3).texts.some((text) => text.startsWith('Помещение 2 (М'))).toBe(false)
  })
})
