// Points that nobody has seen on site yet: placed by norms or read from a designer's project.
// They count in the estimate already and wait for the crew to confirm, move or delete them.
// A point whose wall is gone never waits.

import type { CeilingLight, Room, WallElement } from '@crew/domain/records/room'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { ceilingLights, ceilingLightUnchecked } from '@crew/domain/room/ceiling'
import type { RoomIssue } from '@crew/domain/room/issues'
import { needsCheck, sourceOf } from '@crew/domain/room/kinds'
import { plural } from '../ui/vocabulary/words'

type UncheckedPoint = WallElement | CeilingLight

export function uncheckedPoints(room: Room): WallElement[] {
  const walls = new Set(room.walls.map(({ id }) => id))
  return (room.elements ?? []).filter((element) => needsCheck(element) && walls.has(element.wallId))
}

/** Lights that wait for the crew's check, without those whose wall is gone. */
export function uncheckedLights(room: Room): CeilingLight[] {
  return ceilingLights(room).filter(
    (light) => ceilingLightUnchecked(light) && room.walls.some(({ id }) => id === light.wallId),
  )
}

/** Also the lights on the ceiling. */
export function uncheckedAll(room: Room): UncheckedPoint[] {
  return [...uncheckedPoints(room), ...uncheckedLights(room)]
}

/** Confirms all points of the room, or those on one wall; the room itself when none waits. */
export function confirmPoints(room: Room, wallId?: string): Room {
  const waiting = new Set(
    uncheckedPoints(room).filter((point) => wallId === undefined || point.wallId === wallId),
  )
  const confirmed =
    waiting.size === 0
      ? room
      : {
          ...room,
          elements: (room.elements ?? []).map((element) =>
            waiting.has(element) ? { ...element, confirmed: true } : element,
          ),
        }
  return wallId === undefined ? confirmLights(confirmed) : confirmed
}

/** The room itself when no light waits. */
export function confirmLights(room: Room): Room {
  const waiting = new Set(uncheckedLights(room))
  if (waiting.size === 0) return room
  return {
    ...room,
    ceiling: ceilingLights(room).map((light) =>
      waiting.has(light) ? { ...light, confirmed: true } : light,
    ),
  }
}

// --- As a question about the room ---

export function uncheckedIssue(room: Room): RoomIssue | null {
  const points = uncheckedAll(room)
  if (points.length === 0) return null

  const todo = uncheckedShort(points.length)
  const origin = uncheckedOrigin(points)
  return {
    code: 'points_unchecked',
    severity: 'warning',
    roomId: room.id,
    message: `${room.name}: ${todo} — их расставили ${origin}. Подтвердите, передвиньте или удалите: в смете они уже есть.`,
  }
}

/** The analysis with that question after all others. */
export function withUncheckedPoints(analysis: RoomAnalysis, room: Room): RoomAnalysis {
  const issue = uncheckedIssue(room)
  return issue ? { ...analysis, issues: [...analysis.issues, issue] } : analysis
}

// --- Texts ---

const countOf = (n: number) => `${n} ${plural(n, 'точку', 'точки', 'точек')}`

export const uncheckedTitle = (n: number) => `Проверьте ${countOf(n)}`

export const uncheckedShort = (n: number) => `проверьте ${countOf(n)}`

type Origin = 'norms' | 'design' | 'both'

function originOf(points: readonly UncheckedPoint[]): Origin {
  const kinds = new Set(points.map((point) => sourceOf(point).kind))
  if (!kinds.has('design_ai')) return 'norms'
  return kinds.has('norm_auto') ? 'both' : 'design'
}

const ORIGINS: Record<Origin, string> = {
  norms: 'по нормам',
  design: 'по проекту дизайнера',
  both: 'по нормам и по проекту дизайнера',
}

function uncheckedOrigin(points: readonly UncheckedPoint[]): string {
  return ORIGINS[originOf(points)]
}

export function uncheckedText(points: readonly UncheckedPoint[]): string {
  return `Их расставили ${uncheckedOrigin(points)} — в смете они уже есть. Откройте точку: всё верно — «Подтвердить», стоит иначе — поправьте и подтвердите, точки не будет — удалите.`
}

export function uncheckedElementTitle(point: UncheckedPoint): string {
  return sourceOf(point).kind === 'design_ai'
    ? 'Из проекта дизайнера — проверьте'
    : 'Поставлено по нормам — проверьте'
}

export const UNCHECKED_ELEMENT_TEXT =
  'В смете точка уже есть. Проверьте на месте: всё верно — «Подтвердить»; стоит иначе — поправьте «от угла» и высоту и подтвердите; точки не будет — «Удалить элемент».'

const PLACED: Record<Origin, { one: string; many: string; from: string }> = {
  norms: { one: 'поставленную', many: 'поставленных', from: 'по нормам' },
  design: { one: 'прочитанную', many: 'прочитанных', from: 'из проекта дизайнера' },
  both: { one: 'поставленную', many: 'поставленных', from: 'по нормам и из проекта дизайнера' },
}

export function confirmAllTitle(points: readonly UncheckedPoint[]): string {
  const { one, many, from } = PLACED[originOf(points)]
  const placed = plural(points.length, one, many, many)
  return `Подтвердить ${countOf(points.length)}, ${placed} ${from}?`
}

export const CONFIRM_ALL_MESSAGE = 'Проверьте их места на развёртках.'

export const confirmAllLabel = (n: number) => `Подтвердить все (${n})`
