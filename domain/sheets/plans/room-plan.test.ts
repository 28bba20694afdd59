import { describe, expect, it } from 'vitest'
import { analyzeRoom } from '../../room/analysis.ts'
import { sampleBathroom, sampleKitchen } from '../../room/samples.ts'
import { Sheet } from '../base/sheet.ts'
import { roomPlanExtent } from './block.ts'
import { drawRoomPlan } from './room-plan.ts'

const socket = { id: 's', type: 'socket', wallId: 'k1', offset: 500, elevation: 1100 } as const
const kitchen = { ...sampleKitchen, elements: [...sampleKitchen.elements!, socket] }

const draw = (key: boolean) => {
  const { solved, elements } = analyzeRoom(kitchen)
  const sheet = new Sheet(420, 297)
  const scale = 50
  const box = drawRoomPlan(sheet, kitchen, solved, elements, {
    ...{ number: 7, wet: false, scale, x: 60, y: 60, key },
  })
  return { sheet, box, texts: sheet.texts.map(({ text }) => text) }
}

describe('drawRoomPlan', () => {
  it('shows a room with its sockets and sizes', () => {
    const { texts, sheet } = draw(false)
    expect(texts).toEqual(expect.arrayContaining(['7', 'H=1100', '3 200', '2 800']))
    expect(sheet.parts.join('')).toContain('data-el="s"')
  })

  it('shows only the numbers of its walls on a key plan', () => {
    const { texts, sheet } = draw(true)
    expect(texts).toEqual(['7', '1', '2', '3', '4'])
    expect(sheet.parts.join('')).not.toContain('data-el')
  })

  it('tells beforehand how large it will be', () => {
    const { solved } = analyzeRoom(sampleBathroom)
    // 1700 × 1500 mm with walls of 150 mm and a margin of 17 on the sheet.
    expect(roomPlanExtent(solved, 50)).toEqual({
      w: expect.closeTo(34 + 40),
      h: expect.closeTo(30 + 40),
      pad: 20,
    })
  })
})
