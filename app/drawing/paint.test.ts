/*
 * Checks the look that a shape gets from its role, its kind and its `approx` mark, and how a whole
 * drawing is turned into painted shapes. `paintFor` is asked about one shape at a time.
 * `paintDrawing` gets a short list in which the order matters, because later shapes lie on top of
 * earlier ones.
 */
import type { Shape } from '@crew/domain/drawing/shapes'
import { describe, expect, it } from 'vitest'
import { paintDrawing, paintFor } from './paint'

const line = { kind: 'line', x1: 0, y1: 0, x2: 1, y2: 0 } as const
const text = { kind: 'text', x: 0, y: 0, text: '1', size: 1, anchor: 'middle' } as const
const circle = { kind: 'circle', cx: 0, cy: 0, r: 1 } as const

describe('paintFor', () => {
  it.each<[string, Shape, object]>([
    ['dashes an opening', { ...line, role: 'opening' }, { strokeDasharray: '6 3' }],
    [
      'dashes what is approximate in its own way',
      { ...line, role: 'opening', approx: true },
      { strokeDasharray: '5 4' },
    ],
    [
      'fills the middle of a junction box',
      { ...circle, role: 'junction-box' },
      { fill: '#6d28d9' },
    ],
    ['pales an approximate wall', { ...circle, role: 'wall', approx: true }, { fill: '#cbd5e1' }],
    ['writes a riser in its line colour', { ...text, role: 'riser-gas' }, { fill: '#a16207' }],
    ['slants notes', { ...text, role: 'note' }, { fill: '#b45309', fontStyle: 'italic' }],
    [
      'writes approximate values in amber',
      { ...text, role: 'label', approx: true },
      { fill: '#b45309', stroke: 'none' },
    ],
  ])('%s', (_, shape, expected) => {
    // Compares just the fields a case names; other fields of the paint may change unnoticed.
    expect(paintFor(shape)).toMatchObject(expected)
  })

  it('leaves approximate hatching undashed, and its own table as it was', () => {
    expect(paintFor({ ...line, role: 'hatch', approx: true }).strokeDasharray).toBeUndefined()
    // Painted only for its side effect: if the approximate look were written into a shared entry,
    // the plain wall below would come out changed.
    paintFor({ ...line, role: 'wall', approx: true })
    expect(paintFor({ ...line, role: 'wall' })).toEqual({
      fill: '#334155',
      stroke: '#334155',
      strokeWidth: 1,
    })
  })
})

it('draws neighbouring lines of one look as one path, and never moves anything under another', () => {
  const size = { ...line, role: 'dimension', refId: 'w1' } as const
  const items: Shape[] = [
    size,
    { ...size, x2: 5 },
    { ...size, approx: true },
    { ...circle, role: 'socket' },
    size,
    { ...size, refId: 'w2' },
  ]
  const shapes = paintDrawing({ items, viewBox: { x: 0, y: 0, width: 9, height: 9 } })
  // Six items give five shapes, as only the first two join. The approximate line differs in look,
  // the line after the circle would slip under it if it joined the earlier ones, and the last
  // belongs to another `refId`.
  expect(shapes.map(({ shape }) => ('d' in shape ? shape.d : shape.kind))).toEqual([
    'M0 0L1 0M0 0L5 0',
    'M0 0L1 0',
    'circle',
    'M0 0L1 0',
    'M0 0L1 0',
  ])
  expect(shapes.map(({ paint }) => paint.strokeDasharray)[1]).toBe('5 4')
})
