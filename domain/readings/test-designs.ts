// Small designs that tests and the speed measurements share.

import type { DesignRefView } from '../records/design-files.ts'
import type { DesignReading, DesignRoomReading } from '../records/design-readings.ts'

/** A room of which the page says only what is given. */
export function designRoom(fields: Partial<DesignRoomReading> = {}): DesignRoomReading {
  return {
    roomName: null,
    roomKind: null,
    walls: { accents: [] },
    floor: {},
    ceiling: {},
    colors: [],
    extras: [],
    notes: [],
    ...fields,
  }
}

/** A file with a page for each list of rooms. */
export function designFile(
  id: string,
  pages: readonly (readonly DesignRoomReading[])[],
  fields: Partial<DesignRefView> = {},
): DesignRefView {
  return {
    id,
    roomId: null,
    fileName: `${id}.pdf`,
    contentType: 'application/pdf',
    bytes: 1000,
    pageCount: pages.length,
    pdfPages: pages.length,
    status: 'done',
    error: null,
    notice: null,
    model: null,
    pages: pages.map((rooms, index) => ({
      page: index + 1,
      reading: designReading(rooms),
      error: null,
    })),
    createdAt: '2026-03-01T10:00:00Z',
    updatedAt: '2026-03-01T10:00:00Z',
    appliedAt: null,
    appliedRooms: [],
    ...fields,
  }
}

function designReading(rooms: readonly DesignRoomReading[]): DesignReading {
  return { pageKind: 'visualization', rooms: [...rooms], summary: '' }
}
