import { describe, expect, it } from 'vitest'
import { roomAt } from '../../design/wiring/test-flats.ts'
import { Sheet } from '../base/sheet.ts'
import { drawBlock } from './draw-block.ts'
import { planBlocks } from './flat-blocks.ts'
import type { PlanTheme, RoomMark } from './theme.ts'

const mark = (text: string): RoomMark => {
  return { id: text, text, draw: () => {}, legend: `mark ${text}` }
}

const draw = (
  width: number,
  depth: number,
  theme: PlanTheme | null,
  prepare?: (sheet: Sheet) => void,
) => {
  const block = planBlocks([roomAt('r', [0, 0, width, depth])]).blocks[0]!
  const sheet = new Sheet(420, 297)
  prepare?.(sheet)
  const used = new Set<string>()
  drawBlock(sheet, block, theme, { scale: 50, x: 100, y: 100, used })
  const boxOf = (text: string) => sheet.texts.find((other) => other.text === text)?.box
  return { sheet, used: [...used], boxOf }
}
const marked: PlanTheme = { items: () => [], marks: () => [mark('×2'), mark('×3')] }

describe('a room’s number', () => {
  it('stands in the middle, or beside what is there', () => {
    const middleOf = (prepare?: (sheet: Sheet) => void) => {
      const { x0, x1 } = draw(4000, 3000, null, prepare).boxOf('1')!
      return (x0 + x1) / 2
    }
    expect(middleOf()).toBeCloseTo(140)
    const lamp = (sheet: Sheet) => sheet.occupy({ x0: 138, y0: 100, x1: 142, y1: 160 })
    expect(Math.abs(middleOf(lamp) - 140)).toBeGreaterThan(3)
  })

  it('is drawn even where it doesn’t fit', () => {
    expect(draw(4000, 150, null).boxOf('1')).toBeDefined()
  })
})

describe('marks of a room', () => {
  it('stand under its number, line by line', () => {
    const { boxOf, used } = draw(4000, 3000, marked)
    expect(boxOf('×3')!.y0 - boxOf('×2')!.y0).toBeCloseTo(4.2)
    expect(boxOf('×2')!.y0).toBeGreaterThan(boxOf('1')!.y1)
    expect(used).toEqual(['mark ×2', 'mark ×3'])
  })

  it('find the free part of a crowded room', () => {
    const crowd = (sheet: Sheet) => sheet.occupy({ x0: 113, y0: 100, x1: 180, y1: 160 })
    expect(draw(4000, 3000, marked, crowd).used).toEqual(['mark ×2', 'mark ×3'])
  })

  it('are left out, and out of the legend, where there is no room', () => {
    expect(draw(4000, 150, marked).used).toEqual([])
  })
})
