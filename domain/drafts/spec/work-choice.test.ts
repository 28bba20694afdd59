import { describe, expect, it } from 'vitest'
import { ELECTRICAL_OPS } from '../../design/electrical/operations.ts'
import { PLUMBING_OPS } from '../../design/plumbing/operations.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { TechOperation } from '../../estimate/tech-lines.ts'
import type { TileSpec } from '../../records/segments.ts'
import { groutOp, tileOp } from '../finishing/tile-operations.ts'
import { operationMatcher } from '../operation-matching.ts'
import { item, line } from './test-lines.ts'
import { chooseWorks } from './work-choice.ts'

const TILE: TileSpec = { material: 'ceramic', widthMm: 300, heightMm: 600, layout: 'straight' }
const FLAGS = { wet: true, warm: false, small: false, apron: false }
const TILING = [tileOp('wall', TILE, SEGMENT_PRESETS.standard, FLAGS).op, groutOp('wall', TILE).op]
const POINTS = [ELECTRICAL_OPS.points, ELECTRICAL_OPS.strobe(0.45)]
const SINK = [PLUMBING_OPS.sink, PLUMBING_OPS.mixer]

/** What stands for each operation; "?" after it where the draft asks whether it is billed twice. */
function chosen(ops: readonly TechOperation[], works: readonly string[]): string[] {
  const catalog = works.map((name, i) => item(i, name, { unit: unitOf(name) }))
  const lines = ops.map((op) => line(op))
  return chooseWorks(lines, operationMatcher(catalog)).map(
    (choice) => (choice.item?.name ?? '—') + (choice.hints.length > 0 ? '?' : ''),
  )
}

function unitOf(name: string): string {
  if (name.startsWith('Штроб')) return 'м'
  return /розет|смесит|раковин/i.test(name) ? 'шт' : 'м²'
}

describe('chooseWorks', () => {
  it.each([
    ['carries what it includes', TILING, ['Плитка на стены с затиркой'], [0, 0], ''],
    [
      'asks where that has a price too',
      TILING,
      ['Плитка на стены с затиркой', 'Фуга'],
      [0, 1],
      '?',
    ],
    ['prices works apart', TILING, ['Плитка на стены', 'Затирка швов'], [0, 1], ''],
    ['knows turnkey points', POINTS, ['Розетка под ключ', 'Штробление'], [0, 1], '?'],
    ['prices no mixer as a sink', SINK, ['Раковина со смесителем'], [0, -1], '?'],
  ])('%s', (_, ops, works, [first, second], question) => {
    const nameAt = (place: number | undefined) => works[place ?? -1] ?? '—'
    expect(chosen(ops, works)).toEqual([nameAt(first), nameAt(second) + question])
  })

  it('names the works of which none fits better, instead of a new one alone', () => {
    const catalog = ['Штробление (кирпич)', 'Штробление (бетон)'].map((name, i) =>
      item(i, name, { unit: 'м' }),
    )
    expect(chooseWorks([line(ELECTRICAL_OPS.strobe(0.45))], operationMatcher(catalog))).toEqual([
      {
        item: null,
        hints: [
          'В каталоге одинаково подходят «Штробление (кирпич)», «Штробление (бетон)» — возьмите одну из них вместо новой работы',
        ],
      },
    ])
  })
})
