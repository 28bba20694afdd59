import { describe, expect, it } from 'vitest'
import { dragLabel, snapsText } from './drag'

describe('texts under a dragged point', () => {
  it.each([
    ['socket', undefined, 'от угла 1100 · высота 300 мм'],
    ['led', 1000, 'от угла 1100 · длина 1000 · высота 300 мм'],
    ['plumbing', undefined, 'от угла 1100 · высота выводов 300 мм'],
  ] as const)('tell where a point of the kind %s is', (type, width, label) => {
    expect(dragLabel({ type }, { offset: 1100, elevation: 300, width })).toBe(label)
  })

  it('tell what holds it, along the wall and in height', () => {
    const along = { axis: 'u', at: 150, kind: 'corner', label: '150 от угла' } as const
    const upward = { axis: 'z', at: 300, kind: 'height', label: '300' } as const
    expect(snapsText([along, upward])).toBe('↔ 150 от угла · ↕ 300')
    expect(snapsText([])).toBe('')
  })
})
