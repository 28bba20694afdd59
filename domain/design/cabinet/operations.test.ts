import { describe, expect, it } from 'vitest'
import { matchOperation } from '../../drafts/operation-matching.ts'
import { DEFAULT_MATERIALS } from '../../estimate/default-materials.ts'
import { findMaterial } from '../../estimate/packs.ts'
import { ELECTRICAL_MATERIALS } from '../electrical/materials.ts'
import { HEATING_MATERIALS } from '../heating/materials.ts'
import { PLUMBING_MATERIALS } from '../plumbing/materials.ts'
import { PLUMBING_OPS } from '../plumbing/operations.ts'
import { CABINET_MATERIALS } from './materials.ts'
import { CABINET_OPS, cabinetOpVariants } from './operations.ts'

const materialCalled = (name: string, unit = 'шт') =>
  ({ kind: 'material', name, unit, packSize: null, packUnit: null }) as const

describe('materials of the water cabinet', () => {
  const catalog = [
    CABINET_MATERIALS,
    PLUMBING_MATERIALS,
    HEATING_MATERIALS,
    ELECTRICAL_MATERIALS,
    DEFAULT_MATERIALS,
  ]
    .flatMap((materials) => Object.values(materials))
    .map(({ newMaterial }) => ({ kind: 'material' as const, ...newMaterial }))

  it.each(
    Object.values(CABINET_MATERIALS).map(
      (material) => [material.newMaterial.name, material] as const,
    ),
  )('find «%s» in a catalog that has everything', (name, material) => {
    expect(findMaterial(material, catalog)?.item.name).toBe(name)
  })

  it('never take a motorised valve for a plain one', () => {
    const motorised = [materialCalled('Кран шаровой полнопроходной с электроприводом ¾″')]
    expect(findMaterial(CABINET_MATERIALS.ballValve, motorised)).toBeNull()
    expect(findMaterial(CABINET_MATERIALS.ballValveFullBore, motorised)).toBeNull()
    expect(findMaterial(CABINET_MATERIALS.leakValve, motorised)).not.toBeNull()
  })

  it('take no half-inch thread for the ¾″ of the node', () => {
    const found = (name: string) =>
      findMaterial(CABINET_MATERIALS.ballValve, [materialCalled(name)])
    expect(found('Кран шаровой 1/2"')).toBeNull()
    expect(found('Кран шаровой 1/2–3/4')).not.toBeNull()
    expect(found('Кран шаровой')).not.toBeNull()
  })

  it.each(['Люк под плитку 500 х 700 нажимной', 'Люк невидимка 50*70'])(
    'find the size of «%s»',
    (name) => {
      expect(
        findMaterial(CABINET_MATERIALS.hatchHidden50x70, [materialCalled(name)]),
      ).not.toBeNull()
      expect(findMaterial(CABINET_MATERIALS.hatchHidden50x60, [materialCalled(name)])).toBeNull()
    },
  )
})

describe('works on the water cabinet', () => {
  const operations = cabinetOpVariants()
  const { points, strobe, collector, ...fixtures } = PLUMBING_OPS
  const catalog = [
    ...operations,
    points([]),
    strobe(1),
    collector([]),
    ...Object.values(fixtures),
  ].map(({ name, unit, stage }) => ({ kind: 'work' as const, name, unit, stage }))

  it('are 28, each with a key and a name of its own', () => {
    expect(new Set(operations.map(({ key, name }) => `${key} ${name}`)).size).toBe(28)
  })

  it.each(operations.map((op) => [op.name, op] as const))(
    'find «%s» in a catalog that has everything',
    (name, op) => {
      expect(matchOperation(op, catalog)?.name).toBe(name)
    },
  )

  it('go by their variant, the first one unless it is known', () => {
    expect(CABINET_OPS.backup([], 'instant8')).toEqual(CABINET_OPS.backup([], 'instant6'))
    expect(CABINET_OPS.access([])).toEqual(CABINET_OPS.access([], 'hatch'))
    expect(CABINET_OPS.access([], 'hidden_hatch').stage).toBe('tile')
    expect(CABINET_OPS.access([], 'curtain')).toEqual({ ...CABINET_OPS.access([]), prefer: [] })
  })
})
