// The files of a designer's project: where one is kept, and what its pages say about rooms.

import type { DesignRefView } from '../records/design-files.ts'
import type { DesignReading, DesignRoomReading } from '../records/design-readings.ts'

/** A page that says something about finishes. */
export interface DesignReadPage {
  page: number
  reading: DesignReading
}

/** One room as read on a page, and where that page is. */
export interface DesignSource {
  /** The file's id. */
  refId: string
  /** From 1. */
  page: number
  room: DesignRoomReading
}

/** The path of a stored file at the service, or of one page of it. */
export function designFilePath(
  brigadeId: string,
  projectId: string,
  refId: string,
  page?: number,
): string {
  const file = `/brigades/${brigadeId}/projects/${projectId}/design/${refId}/file`
  return page === undefined ? file : `${file}?page=${page}`
}

export function readPages({ pages }: Pick<DesignRefView, 'pages'>): DesignReadPage[] {
  return pages.flatMap(({ page, reading }) =>
    reading && reading.pageKind !== 'other' ? [{ page, reading }] : [],
  )
}

/** Every room on the file's pages, in page order. */
export function designFileSources(ref: Pick<DesignRefView, 'id' | 'pages'>): DesignSource[] {
  return readPages(ref).flatMap(({ page, reading }) =>
    reading.rooms.map((room) => ({ refId: ref.id, page, room })),
  )
}
