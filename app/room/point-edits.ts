// The changes that the drawings and the point card make to a room's wall points, and how the wall
// editor takes them back. Each returns a new room.
// A point placed or sized by hand counts as confirmed.

import { applyMoves, type ElementMove } from '@crew/domain/drawing/dragging/aligning'
import type { ElementType, Room, WallElement } from '@crew/domain/records/room'
import { isCenteredType, needsCheck } from '@crew/domain/room/kinds'

/** One step that can be taken back. */
export interface UndoEntry {
  /** Elements as they were before the edit. */
  restore: readonly WallElement[]
  /** Ids of the elements that the edit added. */
  remove: readonly string[]
}

export function undoForMove(room: Room, ids: readonly string[]): UndoEntry {
  return { restore: (room.elements ?? []).filter(({ id }) => ids.includes(id)), remove: [] }
}

export function applyUndo(room: Room, { restore, remove }: UndoEntry): Room {
  const before = new Map(restore.map((element) => [element.id, element]))
  const kept = (room.elements ?? []).filter(({ id }) => !remove.includes(id))
  const elements = kept.map((element) => before.get(element.id) ?? element)
  const present = new Set(kept.map(({ id }) => id))
  return { ...room, elements: [...elements, ...restore.filter(({ id }) => !present.has(id))] }
}

export function commitMoves(room: Room, moves: readonly ElementMove[]): Room {
  return applyMoves(room, moves, { confirm: true })
}

export function addElement(room: Room, element: WallElement): Room {
  return { ...room, elements: [...(room.elements ?? []), element] }
}

export function dropElement(room: Room, elementId: string): Room {
  return { ...room, elements: (room.elements ?? []).filter(({ id }) => id !== elementId) }
}

/** A change that returns the element as it is only confirms it. */
export function patchElement(
  room: Room,
  elementId: string,
  change: (element: WallElement) => WallElement,
): Room {
  const patched = (element: WallElement): WallElement =>
    needsCheck(element) ? { ...change(element), confirmed: true } : change(element)
  return {
    ...room,
    elements: (room.elements ?? []).map((element) =>
      element.id === elementId ? patched(element) : element,
    ),
  }
}

type MeasuredField = 'offset' | 'width' | 'elevation'

/** Without a value the field goes away, and its usual size applies again. */
export function setElementField(
  room: Room,
  elementId: string,
  field: MeasuredField,
  value: number | undefined,
): Room {
  return patchElement(room, elementId, ({ [field]: _, ...rest }) =>
    value === undefined ? rest : { ...rest, [field]: value },
  )
}

interface FineTuneField {
  field: MeasuredField
  label: string
}

/** What the point card lets the crew type, in this order. */
export function fineTuneFields(type: ElementType): FineTuneField[] {
  if (type === 'led') {
    return [
      { field: 'offset', label: 'От угла до начала' },
      { field: 'width', label: 'Длина' },
      { field: 'elevation', label: 'Высота от пола' },
    ]
  }
  return [
    { field: 'offset', label: isCenteredType(type) ? 'От угла до центра' : 'От левого угла' },
    { field: 'elevation', label: type === 'plumbing' ? 'Высота выводов' : 'Высота центра' },
  ]
}
