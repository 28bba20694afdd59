// Reports and catalog works for the tests of the rules on them.

import type { CatalogItem } from '../../records/catalog.ts'
import type { ReportItem, ReportStatus, WorkReportData } from '../../records/reports.ts'
import type { ReviewedReport } from './reports.ts'

export function sampleWork(id: string, fields: Partial<CatalogItem> = {}): CatalogItem {
  return {
    id,
    kind: 'work',
    name: id,
    unit: 'м²',
    price: 0,
    category: null,
    defaultFormula: null,
    stage: null,
    outputPerDay: null,
    outputSource: null,
    outputSamples: null,
    pauseDays: null,
    trade: null,
    packSize: null,
    packUnit: null,
    norms: [],
    normsSource: null,
    updatedAt: '',
    ...fields,
  }
}

export function sampleItem(id: string, fields: Partial<ReportItem> = {}): ReportItem {
  return {
    id,
    lineId: null,
    estimateId: null,
    catalogItemId: null,
    name: 'Штукатурка',
    unit: 'м²',
    roomId: null,
    quantity: 1,
    ...fields,
  }
}

/** A confirmed full day of Ivan's on one flat. */
export function sampleReport(
  id: string,
  data: Partial<WorkReportData> = {},
  status: ReportStatus = 'confirmed',
): ReviewedReport {
  return {
    id,
    deleted: false,
    review: { status },
    data: {
      projectId: 'flat',
      memberId: 'ivan',
      date: '2026-03-05',
      day: 'full',
      items: [sampleItem('a')],
      ...data,
    },
  }
}
