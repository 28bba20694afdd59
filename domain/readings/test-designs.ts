// Small designs, and rooms that they change, for tests and the speed measurements.

import { effectiveRoomFinish } from '../estimate/finishes.ts'
import { resolvePresets } from '../estimate/own-presets.ts'
import type { DesignRefView } from '../records/design-files.ts'
import type {
  DesignAccent,
  DesignReading,
  DesignRoomReading,
  DesignTileZone,
} from '../records/design-readings.ts'
import type { ProjectSpec, RoomFinish } from '../records/finishes.ts'
import type { TileSpec } from '../records/segments.ts'
import type { DesignChange } from './change-options.ts'
import { designChanges } from './changes.ts'

/** A room of which the page says only what is given. */
export function designRoom(fields: Partial<DesignRoomReading> = {}): DesignRoomReading {
  // The given fields come last and replace defaults whole: a test that passes walls has to give
  // their accents too.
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
  // With no room id the file is about the whole flat, and its pages are numbered from 1. An empty
  // list still makes a page, so [[], [room]] puts the room on page 2.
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
  // The page kind must not be "other", or readPages would leave the page out and its rooms would
  // never become places.
  return { pageKind: 'visualization', rooms: [...rooms], summary: '' }
}

export const PRESETS = resolvePresets(null)

export const smallTile: TileSpec = {
  material: 'ceramic',
  widthMm: 200,
  heightMm: 300,
  layout: 'straight',
}

/**
 * The base that changesOf lays its finish over. Tests rely on its values: a design that shows a
 * stretch ceiling changes nothing here.
 */
export const paintedFinish: RoomFinish = {
  walls: { kind: 'paint' },
  floor: { kind: 'laminate', base: 'auto', warm: 'auto' },
  ceiling: { kind: 'stretch' },
  corners90: 'auto',
  waterproofing: 'auto',
}

/**
 * The outer id is the key of the room's finish in changesOf; the inner one belongs to the measured
 * room. Walls have ids and nothing else.
 */
const ROOM = {
  id: 'p',
  room: { id: 'r', name: 'Комната', walls: ['a', 'b', 'c'].map((id) => ({ id })) },
}

/**
 * What readings, each on a page of its own, change in a finish of class "standard". Null is the finish
 * of the class itself.
 */
export function changesOf(
  finish: Partial<RoomFinish> | null,
  ...readings: Partial<DesignRoomReading>[]
): DesignChange[] {
  // The merge is shallow, so a floor given by a test replaces the whole floor, with its base and
  // warm settings. Null leaves the room without an entry of its own.
  const rooms: ProjectSpec['rooms'] = finish ? { p: { ...paintedFinish, ...finish } } : {}
  const current = effectiveRoomFinish({ segment: 'standard', rooms }, ROOM, PRESETS)
  // All readings share one file id and differ by page: the second argument after the finish is
  // page 2.
  const sources = readings.map((reading, index) => ({
    refId: 'file',
    page: index + 1,
    room: designRoom(reading),
  }))
  return designChanges(current, sources, ROOM, PRESETS)
}

/** A choice that the page shows. */
export function sure<const Value>(value: Value): { value: Value; confidence: 'sure' } {
  // The const type parameter keeps the literal type: sure('spc') has a value of type 'spc', not
  // string, and so fits a field that takes only known kinds.
  return { value, confidence: 'sure' }
}

export function guess<const Value>(value: Value): { value: Value; confidence: 'guess' } {
  return { value, confidence: 'guess' }
}

export function band(
  place: DesignTileZone['place'],
  bottomMm: number,
  topMm: number,
): DesignTileZone {
  // The heights count as taken from a drawing and as sure; a test of guessed heights has to
  // override both.
  return { place, bottomMm, topMm, fromDrawing: true, confidence: 'sure' }
}

export function accent(fields: Partial<DesignAccent>): DesignAccent {
  // Fields come last, so a test can override even the confidence.
  return { kind: 'decor', where: '', confidence: 'sure', ...fields }
}
