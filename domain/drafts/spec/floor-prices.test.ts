import { expect, it } from 'vitest'
import { plasterOp } from '../finishing/wall-operations.ts'
import { mergeSameLines } from './same-lines.ts'
import { drafted, item, line } from './test-lines.ts'

const PLASTER = plasterOp('rule', 10, false).op
const GYPSUM = item(9, 'Штукатурка гипсовая', { kind: 'material', unit: 'кг' })

it.each([
  ['Штукатурка стен (за м² пола)', 'м²'],
  ['Штукатурка стен', 'м2 пола'],
])(
  '«%s» in %s is counted by the floor, once for all walls and with their plaster',
  (name, unit) => {
    const walls = ['w0', 'w1'].map((wallId) => line(PLASTER, { wallId, quantity: 10 }))
    const [first, second] = mergeSameLines(drafted(walls, [item(1, name, { unit }), GYPSUM]))
    expect(first).toMatchObject({ quantity: 12, sum: 12_000, line: { formula: 'floor_area' } })
    expect(second).toMatchObject({ line: null, sameLineAs: first!.key })
    expect(first!.line!.lineNorms![0]!.perUnit * 12).toBeCloseTo(20 * 8.5, 1)
  },
)

it('leaves other works their own walls', () => {
  const [wall] = drafted([line(PLASTER, { quantity: 10 })], [item(1, 'Штукатурка стен')])
  expect(wall).toMatchObject({ quantity: 10, line: { formula: null } })
})
