// The changes that the drawings and the point card make to a room's wall points, and how the wall
// editor takes them back. Each returns a new room.
// A point placed or sized by hand counts as confirmed.

import { applyMoves, type ElementMove } from '@crew/domain/drawing/dragging/aligning'
import type { ElementType, Room, WallElement } from '@crew/domain/records/room'
import { withoutUndefined } from '@crew/domain/room/edits'
import { ELEMENT_PLACE } from '@crew/domain/room/joint-fields'
import { isCenteredType, needsCheck } from '@crew/domain/room/kinds'

/** One step that can be taken back. */
export interface UndoEntry {
  /** Elements as they were before the step. */
  restore: readonly WallElement[]
  /** The same elements as the step left them, without those that it deleted. */
  left: readonly WallElement[]
  /** Ids of the elements that the step added. */
  remove: readonly string[]
  /** Typed into a box, where the next keys may replace it. */
  typed?: boolean
}

export function undoFor(before: Room, after: Room): UndoEntry {
  const old = before.elements ?? []
  const now = after.elements ?? []
  return {
    restore: old.filter((element) => !now.includes(element)),
    left: now.filter((element) => !old.includes(element) && find(old, element)),
    remove: now.filter((element) => !find(old, element)).map(({ id }) => id),
  }
}

/** What was changed since, by anybody, stays; so does a point that was deleted after the step. */
export function applyUndo(room: Room, { restore, left, remove }: UndoEntry): Room {
  const now = room.elements ?? []
  const deleted = restore.filter((element) => !find(left, element) && !find(now, element))
  const kept = now.filter(({ id }) => !remove.includes(id))
  const elements = kept.map((element) => {
    const before = find(restore, element)
    const after = find(left, element)
    return before && after ? takeBack(element, before, after) : element
  })
  return { ...room, elements: [...elements, ...deleted] }
}

function find(elements: readonly WallElement[], { id }: WallElement): WallElement | undefined {
  return elements.find((element) => element.id === id)
}

function takeBack(now: WallElement, before: WallElement, after: WallElement): WallElement {
  const stands = (field: keyof WallElement) => now[field] === after[field]
  const changed = ([...ELEMENT_PLACE, 'gang'] as const).filter(
    (field) => before[field] !== after[field],
  )
  const isInPlace = ELEMENT_PLACE.every(stands)
  const back = changed.filter((field) => (field === 'gang' ? stands(field) : isInPlace))
  // What somebody has set anew since then stays confirmed by that.
  const isWhole = back.length === changed.length && stands('confirmed')
  const fields = isWhole ? [...back, 'confirmed' as const] : back
  return withoutUndefined({
    ...now,
    ...Object.fromEntries(fields.map((field) => [field, before[field]])),
  })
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
