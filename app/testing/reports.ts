// Works and reports for the tests of the daily report.

import type { ReportPhoto } from '@crew/data/mutations/reports'
import { BrigadeStores, type StorageBundle } from '@crew/data/storage/bundles'
import { FakeClock } from '@crew/data/testing/fake-clock'
import { createNodeDevice } from '@crew/data/testing/node-device'
import { idOf, PROJECT_ID } from '@crew/data/testing/records'
import type { ProjectWork, ReportItem, WorkReportData } from '@crew/domain'
import { onTestFinished } from 'vitest'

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
  const { estimateId, catalogItemId, roomId, name, unit } = work('')
  return { id, lineId: null, estimateId, catalogItemId, roomId, name, unit, quantity: 5, ...fields }
}

export function reportData(fields: Partial<WorkReportData> = {}): WorkReportData {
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

/** The storage of one brigade, with a clock that the test moves. */
export async function openStorage(): Promise<StorageBundle & { clock: FakeClock }> {
  const device = createNodeDevice()
  onTestFinished(() => device.dispose())
  const clock = new FakeClock()
  const bundle = new BrigadeStores(device, { clock }).of('b1')
  await bundle.ready
  return { ...bundle, clock }
}
