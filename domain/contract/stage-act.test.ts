import { expect, it } from 'vitest'
import { type ActLine, stageActWorks } from './stage-act.ts'

function line(id: string, name: string, fields: Partial<ActLine> = {}): ActLine {
  return { id, name, kind: 'work', unit: 'м²', quantity: 10, price: 100, phase: 'walls', ...fields }
}

it('joins equal works and counts each line up to its quantity', () => {
  const lines = [
    line('a', 'Штукатурка стен'),
    line('b', 'штукатурка стен', { quantity: 20 }),
    line('c', 'Штукатурка  стен', { quantity: 3, price: 0 }),
    line('d', 'Шпаклёвка', { kind: 'material' }),
    line('e', 'Плитка', { phase: 'tile' }),
  ]
  const progress = new Map([
    ['a', { done: 15, pending: 0 }],
    ['c', { done: 1, pending: 0 }],
  ])

  expect(stageActWorks(lines, 'walls', progress)).toEqual({
    works: [
      { name: 'Штукатурка стен', unit: 'м²', quantity: 30, done: 10, pct: 33 },
      { name: 'Штукатурка  стен', unit: 'м²', quantity: 3, done: 1, pct: 33 },
    ],
    pct: 33,
  })
  expect(stageActWorks(lines, 'floor', progress)).toEqual({ works: [], pct: null })

  const part = stageActWorks(
    [line('a', 'Стяжка', { quantity: 1 })],
    'walls',
    new Map([['a', { done: 0.57, pending: 0 }]]),
  )
  expect(part.works[0]?.pct).toBe(57)
})
