import type { Shape } from '@crew/domain/drawing/shapes'
import { analyzeRoom } from '@crew/domain/room/analysis'
import { wallNumber } from '@crew/domain/room/issues'
import { fireEvent, render, screen } from '@testing-library/react'
import { describe, expect, it, vi } from 'vitest'
import { MiniPlan, wallMarkPaint } from './mini-plan'

const analysis = analyzeRoom({
  id: 'r',
  name: 'Кухня',
  walls: [4000, 3000, 4000, 3000].map((length, i) => ({ id: `w${i}`, length })),
})

describe('MiniPlan', () => {
  it('marks walls by their chips and says what its colours mean', () => {
    const onToggle = vi.fn()
    const plan = (done: string[]) => (
      <MiniPlan analysis={analysis} selected={['w1']} done={new Set(done)} onToggle={onToggle} />
    )
    const { rerender } = render(plan([]))
    expect(screen.queryByText('готово раньше')).toBeNull()
    rerender(plan(['w1', 'w2']))
    expect(screen.getByText('готово раньше')).toBeTruthy()

    const marked = screen.getAllByRole('checkbox', { checked: true })
    expect(marked.map((chip) => chip.textContent)).toEqual(['Стена 2'])
    fireEvent.click(screen.getByRole('checkbox', { name: 'Стена 3' }))
    expect(onToggle).toHaveBeenCalledWith('w2')
  })

  it('paints a wall and its number, today before earlier', () => {
    const paint = (shape: Partial<Shape>) =>
      wallMarkPaint(
        { kind: 'circle', role: 'label', refId: 'w1', ...shape } as Shape,
        today,
        before,
      )
    const today = new Set(['w1'])
    const before = new Set(['w1', 'w2'])
    expect(paint({})?.fill).toBe('#2448c8')
    expect(paint({ refId: 'w2' })?.fill).toBe('#16a34a')
    expect(paint({ kind: 'text' })).toMatchObject({ fill: '#ffffff', noHalo: true })
    expect(paint({ role: 'dimension' })).toBeUndefined()
    expect(paint({ refId: 'w0' })).toBeUndefined()
  })

  it('numbers the walls of the room alone', () => {
    expect([wallNumber(analysis.room, 'w3'), wallNumber(analysis.room, 'gone')]).toEqual([4, 0])
  })
})
