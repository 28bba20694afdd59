import { describe, expect, it } from 'vitest'
import { DEFAULT_MATERIALS } from '../../estimate/default-materials.ts'
import { materialUse } from '../../estimate/tech-lines.ts'
import { mergeSameLines } from './same-lines.ts'
import { drafted, item, line, operation, uuid } from './test-lines.ts'

const CATALOG = [
  item(1, 'Грунтовка стен'),
  item(2, 'Грунтовка', { kind: 'material', unit: 'л' }),
  item(3, 'Краска', { kind: 'material', unit: 'л' }),
]

describe('mergeSameLines', () => {
  it('keeps the quantity of layers that share a work, and takes the materials of all', () => {
    const paint = materialUse(DEFAULT_MATERIALS.paint, 0.2, 5)
    const [first, second] = mergeSameLines(
      drafted(
        [
          line(operation('primer'), { quantity: 20, note: 'Два прохода' }),
          line(operation('paint', { name: 'Покраска', materials: [paint] }), {
            quantity: 10,
            note: 'Два слоя',
          }),
        ],
        CATALOG,
      ),
    )
    expect(first).toMatchObject({
      quantity: 20,
      line: {
        note: 'Два прохода; Покраска: Два слоя',
        lineNorms: [
          { materialItemId: uuid(2), perUnit: 0.3 },
          { materialItemId: uuid(3), perUnit: 0.1 }, // 0.2 on half of the area
        ],
      },
    })
    expect(second).toMatchObject({ line: null, sameLineAs: first?.key, checked: false, sum: 0 })
  })

  it('adds up what is counted', () => {
    const chases = { unit: 'м', additive: true }
    const catalog = [item(1, 'Грунтование', { unit: 'м' }), ...CATALOG.slice(1)]
    const more = { materials: [materialUse(DEFAULT_MATERIALS.primer, 1, 5)] }
    const ops = drafted(
      [
        line(operation('cable', chases), { quantity: 60 }),
        line(operation('pipes', { ...chases, ...more }), { quantity: 14.1 }),
        line(operation('gas', chases), { quantity: 0 }),
      ],
      catalog,
    )
    const [first, ...others] = mergeSameLines(ops)
    expect(first).toMatchObject({
      quantity: 74.1,
      basis: 'cable; pipes; gas',
      sum: 74100,
      line: { quantity: 74.1, lineNorms: [{ materialItemId: uuid(2) }] },
    })
    expect(first?.line?.lineNorms?.[0]?.perUnit).toBeCloseTo((60 * 0.3 + 14.1) / 74.1)
    expect(others.map(({ sameLineAs }) => sameLineAs)).toEqual([first?.key, first?.key])
    expect(ops[0]?.quantity).toBe(60)
  })

  it('keeps lines apart that are measured or placed apart', () => {
    const op = operation('primer')
    const lines = [
      line(op),
      line(op, { wallId: 'w0' }),
      line(op, { formula: 'wall_area_net', quantity: null }),
    ]
    expect(mergeSameLines(drafted(lines, CATALOG)).every((draftOp) => draftOp.line)).toBe(true)
  })
})
