import { describe, expect, it } from 'vitest'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { WallFinishKind } from '../../records/finishes.ts'
import type { Segment } from '../../records/segments.ts'
import type { OperationResult } from './operation.ts'
import { primerPasses, puttyOps, puttyPlan, wallPutty } from './putty.ts'
import { cornerOp, paintOp, plasterOp, wallPrimer } from './wall-operations.ts'

function text({ op, note }: OperationResult): string {
  const materials = op.materials.map(({ material, perUnit }) => `${material.key} ${perUnit}`)
  return [op.key, ...materials, note].join('; ')
}

describe('layers on a wall', () => {
  it.each<[Segment, WallFinishKind, number, string[]]>([
    ['economy', 'paint', 2, ['putty_finish; putty 0.5; Уровень Q2: один сплошной слой 0,5 кг/м²']],
    [
      'comfort',
      'paint',
      4,
      [
        'putty_start; putty_start 1.5; Уровень Q3: стартовый слой 1,5 кг/м²',
        'putty_finish; putty 1; Уровень Q3: финиш 2 прохода, 1 кг/м²',
        'sanding; 2 прохода',
      ],
    ],
    [
      'elite',
      'paint',
      5,
      [
        'putty_start; putty_start 2; Уровень Q4: стартовый слой 2 кг/м²',
        'putty_finish; putty 1.5; Уровень Q4: финиш 3 прохода, 1,5 кг/м²',
        'sanding; 3 прохода, с боковой лампой',
      ],
    ],
    ['standard', 'wallpaper', 2, ['putty_finish; putty 1; Уровень Q2: один сплошной слой 1 кг/м²']],
    [
      'elite',
      'decor',
      4,
      [
        'putty_start; putty_start 1.5; Уровень Q3: стартовый слой 1,5 кг/м²',
        'putty_finish; putty 0.5; Уровень Q3: финиш 1 проход, 0,5 кг/м²',
        'sanding; 1 проход',
      ],
    ],
    ['elite', 'tile', 2, []],
  ])('%s, %s: %d passes of primer', (segment, finish, passes, layers) => {
    const preset = SEGMENT_PRESETS[segment]
    const putty = wallPutty(finish, preset)
    const reinforced = finish === 'paint' && preset.reinforce
    expect(primerPasses(finish, putty?.plan ?? null, reinforced, putty?.q === 'Q4')).toBe(passes)
    expect(putty ? puttyOps('wall', finish, putty.q, putty.plan).map(text) : []).toEqual(layers)
  })

  it('primes and paints as often as asked', () => {
    expect(text(wallPrimer(4))).toBe('primer; primer 0.6; Грунт глубокого проникновения, 4 прохода')
    expect(text(paintOp('wall', 3))).toBe('paint; paint 0.375; В 3 слоя, 0,125 л/м² на слой')
  })

  it.each([
    [plasterOp('rule', 8, false), 'Штукатурка стен под правило', 18, 5, 'gypsum_plaster 6.8'],
    [plasterOp('high', 22, false), 'Высококачественная штукатурка стен', 18, 5, 'beacon 0.35'],
    [plasterOp('beacons', 15, true), 'Штукатурка стен цементная по маякам', 12, 7, 'beacon 0.35'],
    [plasterOp('high', 15, true), 'Штукатурка стен цементная по маякам', 12, 7, 'plaster 25.5'],
  ])('plasters: %j', (result, name, outputPerDay, pauseDays, part) => {
    expect(result.op).toMatchObject({ name, outputPerDay, pauseDays })
    expect(text(result)).toContain(part)
  })

  it('names the kind of plaster in the note even where the work does not', () => {
    expect(plasterOp('high', 15, true).note).toBe('Высококачественная, слой 15 мм, цементная')
  })

  it('takes no plaster for a right corner', () => {
    expect(cornerOp(0, false).materials).toEqual([])
    expect(cornerOp(12.5, true).materials).toMatchObject([
      { material: { key: 'cement_plaster' }, perUnit: 12.5 },
    ])
  })

  it('looks for ceiling works on a ceiling, where one is slower', () => {
    const ops = puttyOps('ceiling', 'paint', 'Q4', puttyPlan('Q4', 'paint')).map(({ op }) => op)
    expect(ops.map(({ key, outputPerDay }) => [key, outputPerDay])).toEqual([
      ['ceiling_putty_start', 40],
      ['ceiling_putty_finish', 40],
      ['ceiling_sanding', 48],
    ])
    for (const { match, prefer = [] } of ops) {
      expect(match).toContainEqual(['потол'])
      expect(prefer).not.toContain('стен')
    }
  })
})
