// A proposal to change one part of a room's finish, and how the readings of many pages become its options:
// pages that can mean the same make one option.

import type { DesignField } from '../records/design-outcomes.ts'
import type { DesignConfidence, DesignRoomReading } from '../records/design-readings.ts'
import type {
  CeilingKind,
  RoomFinish,
  TileZone,
  WallFinish,
  WallFinishKind,
} from '../records/finishes.ts'
import type { FloorKind, Segment, TileSpec } from '../records/segments.ts'
import type { DesignSource } from './design-files.ts'
import { DESIGN_FIELD_LABELS } from './labels.ts'

export interface DesignChange {
  /** The field; accents are numbered: "accent:2". */
  id: string
  field: DesignField
  label: string
  /** The finish as it is now. */
  before: string
  options: DesignOption[]
  /** Every option is the finish as it is now. */
  same: boolean
  /** Pages contradict each other. */
  conflict: boolean
  /** The option that is chosen before the user looks: the only one, when it is new and sure. */
  defaultOption: string | null
  /** The user also chooses the walls. */
  needsWall: boolean
  defaultWalls: string[]
}

export interface DesignOption {
  /** "walls#2": the second option of the change "walls". */
  id: string
  after: string
  /** What the design doesn't show, and where it was taken from. */
  note: string | null
  confidence: DesignConfidence
  sources: DesignPageRef[]
  /** It is the finish as it is now. */
  same: boolean
  patch: DesignPatch
}

/** A page of a design file. */
export type DesignPageRef = Pick<DesignSource, 'refId' | 'page'>

/** What an option changes. */
export type DesignPatch =
  | {
      field: 'segment'
      segment: Segment
      /** The whole finish of that class, for a room whose finish nobody has chosen yet. */
      base: RoomFinish | null
    }
  | { field: 'walls'; kind: WallFinishKind; tile: TileSpec | null }
  | { field: 'wallsZone' | 'apron'; tile: TileSpec; zone: TileZone }
  | { field: 'accent'; wall: WallFinish }
  | { field: 'floor'; kind: FloorKind; tile: TileSpec | null }
  | { field: 'ceiling'; kind: CeilingKind }

/** What one page says about a field. */
export interface Finding<Value> {
  value: Value
  confidence: DesignConfidence
}

/** What several pages say alike; sure when one of them is. */
export interface Agreement<Value> extends Finding<Value> {
  sources: DesignPageRef[]
}

/**
 * What the pages say about a field, gathered by `agree`, in the order of the first page of each.
 * `read` takes it from one room reading.
 */
export function collect<Value>(
  sources: readonly DesignSource[],
  read: (room: DesignRoomReading) => readonly Finding<Value>[],
  agree: (a: Value, b: Value) => boolean,
  merge: (earlier: Value, later: Value) => Value,
): Agreement<Value>[] {
  const groups: (Finding<Value> & { pages: Map<string, DesignPageRef> })[] = []

  for (const { refId, page, room } of sources) {
    for (const finding of read(room)) {
      let group = groups.find(({ value }) => agree(value, finding.value))
      if (group) {
        group.value = merge(group.value, finding.value)
        if (finding.confidence === 'sure') group.confidence = 'sure'
      } else {
        group = { ...finding, pages: new Map() }
        groups.push(group)
      }
      group.pages.set(`${page} ${refId}`, { refId, page })
    }
  }
  return groups.map(({ pages, ...group }) => ({ ...group, sources: [...pages.values()] }))
}

/** Null when no page speaks about the field. Only a change that is made on chosen walls names some. */
export function changeOf(
  id: string,
  field: DesignField,
  before: string,
  options: readonly Omit<DesignOption, 'id'>[],
  defaultWalls: string[] | null = null,
): DesignChange | null {
  const numbered = options.map((option, index) => ({ id: `${id}#${index + 1}`, ...option }))
  const [only] = numbered
  if (!only) return null

  const same = numbered.every((option) => option.same)
  const isClear = numbered.length === 1 && !same && only.confidence === 'sure'
  return {
    id,
    field,
    label: DESIGN_FIELD_LABELS[field],
    before,
    options: numbered,
    same,
    conflict: numbered.length > 1 && !same,
    defaultOption: isClear ? only.id : null,
    needsWall: defaultWalls !== null,
    defaultWalls: defaultWalls ?? [],
  }
}
