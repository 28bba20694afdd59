import { expect, it } from 'vitest'
import { matchOperation } from '../../drafts/operation-matching.ts'
import { HEATING_OPS } from '../heating/operations.ts'
import { PLUMBING_OPS } from './operations.ts'

const { points, strobe, collector, ...fixtureOps } = PLUMBING_OPS
const { install, supply, strobe: heatingStrobe, ...radiatorOps } = HEATING_OPS
const operations = [
  ...[points([]), strobe(1), collector([]), ...Object.values(fixtureOps)],
  ...[install([]), supply([]), heatingStrobe(1), ...Object.values(radiatorOps)],
]
const catalog = operations.map(({ name, unit, stage }) => ({
  kind: 'work' as const,
  name,
  unit,
  stage,
}))

it.each(operations.map((op) => [op.name, op] as const))(
  'finds «%s» among the works of a catalog that has all of them',
  (name, op) => {
    expect(matchOperation(op, catalog)?.name).toBe(name)
  },
)
