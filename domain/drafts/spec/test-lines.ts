// Operations, lines and catalog items for the tests of spec drafts.

import { sampleWork } from '../../contract/reports/test-reports.ts'
import { DEFAULT_MATERIALS } from '../../estimate/default-materials.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import { materialUse, type TechLine, type TechOperation } from '../../estimate/tech-lines.ts'
import type { CatalogItem } from '../../records/catalog.ts'
import { hall } from '../../room/test-rooms.ts'
import type { SpecDraftOp } from './draft-op.ts'
import { type DraftContext, draftOps } from './draft-ops.ts'

export function uuid(number: number): string {
  return `00000000-0000-4000-8000-${String(number).padStart(12, '0')}`
}

/** An item of the catalog with this number in its id. */
export function item(number: number, name: string, fields: Partial<CatalogItem> = {}): CatalogItem {
  return sampleWork(uuid(number), { name, price: 1000, ...fields })
}

export function operation(key: string, fields: Partial<TechOperation> = {}): TechOperation {
  return {
    key,
    name: 'Грунтовка стен',
    match: [['грунт']],
    unit: 'м²',
    trade: 'painter',
    stage: 'walls',
    category: 'Стены',
    outputPerDay: 100,
    pauseDays: 0,
    materials: [materialUse(DEFAULT_MATERIALS.primer, 0.3, 5)],
    ...fields,
  }
}

/** A line for the hall, 12.6 m² unless it says otherwise. */
export function line(op: TechOperation, fields: Partial<TechLine> = {}): TechLine {
  return {
    op,
    roomId: 'hall',
    wallId: null,
    formula: null,
    quantity: 12.6,
    basis: op.key,
    note: null,
    ...fields,
  }
}

export function drafted(
  lines: readonly TechLine[],
  catalog: readonly CatalogItem[],
  context: Partial<DraftContext> = {},
): SpecDraftOp[] {
  const rooms = [{ id: 'hall', room: hall() }]
  const whole = { rooms, spec: null, presets: SEGMENT_PRESETS, lines: [], ...context, catalog }
  return draftOps(lines, whole)
}
