// Works and reports for the tests of the daily report.

import type { ReportPhoto } from '@crew/data/mutations/reports'
import { idOf, PROJECT_ID } from '@crew/data/testing/records'
import type { ProjectWork, ReportItem, WorkReportData } from '@crew/domain/records/reports'

/**
 * Builds complete records from defaults, so that a test names only the fields it cares about;
 * those are spread last and win. An item borrows from a work, and the report data holds one such
 * item.
 */
export function work(lineId: string, fields: Partial<ProjectWork> = {}): ProjectWork {
  return {
    lineId,
    estimateId: 'e1',
    estimateTitle: 'Смета',
    catalogItemId: null,
    roomId: null,
    name: 'Штукатурка',
    unit: 'м²',
    trade: null,
    planned: 40,
    done: 0,
    pending: 0,
    draft: false,
    formula: null,
    wallId: null,
    elementId: null,
    elementType: null,
    ...fields,
  }
}

export function item(id: string, fields: Partial<ReportItem> = {}): ReportItem {
  // Only these five fields come from the work, so its defaults are kept in one place; lineId stays
  // null unless the caller gives one.
  const { estimateId, catalogItemId, roomId, name, unit } = work('')
  return { id, lineId: null, estimateId, catalogItemId, roomId, name, unit, quantity: 5, ...fields }
}

export function reportData(fields: Partial<WorkReportData> = {}): WorkReportData {
  // Items passed in `fields` replace this list as a whole; nothing is merged.
  const items = [item('i1', { lineId: 'plaster' })]
  return {
    projectId: PROJECT_ID,
    memberId: 'u1',
    date: '2026-12-30',
    day: 'full',
    items,
    ...fields,
  }
}

export const photo: ReportPhoto = {
  id: idOf(70),
  contentType: 'image/jpeg',
  takenAt: '2027-01-01T08:00:00.000Z',
  saved: false,
}
