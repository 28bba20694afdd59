// What the form of a wall element holds while it is filled, and the element that comes of it.
// The draft keeps what was typed for one kind when another is chosen; the element keeps only what the
// form shows for its own kind.

import type {
  CeilingLightKind,
  DedicatedLine,
  ElementType,
  LowVoltageKind,
  PlumbingFixture,
  RadiatorConnection,
  RadiatorKind,
  RadiatorWork,
  Room,
  SwitchKind,
  WallElement,
} from '@crew/domain/records/room'
import type { ElementField } from '@crew/domain/room/elements'
import {
  lowVoltageOf,
  radiatorConnectionOf,
  radiatorKindOf,
  radiatorWorkOf,
} from '@crew/domain/room/fittings'
import { needsCheck, sourceOf } from '@crew/domain/room/kinds'
import { fixtureOf } from '@crew/domain/room/plumbing'
import type { ElementSuggestion } from '../photos/hints'
import { KEY_OPTIONS, lowVoltageHasGang } from '../point-names'
import { elementFields } from './fields'
import type { RiserMediumChoice } from './options'
import { formatWattsPerM, parseWattsPerM } from './watts'

/** Millimetres. */
type Sizes = Record<ElementField, number | undefined>

export interface ElementDraft extends Sizes {
  /** A light on the ceiling is no wall element: its place is chosen on the plan. */
  kind: ElementType | 'ceiling' | null
  light: CeilingLightKind
  wallId: string | undefined
  gang: number
  fixture: PlumbingFixture
  installation: boolean
  medium: RiserMediumChoice
  radiatorWork: RadiatorWork | null
  radiatorKind: RadiatorKind
  radiatorConnection: RadiatorConnection
  lowVoltage: LowVoltageKind
  dedicatedLine: DedicatedLine | 'none'
  switchKind: SwitchKind | 'plain'
  /** As typed. */
  ledWatts: string
}

/** What the form was opened for: an element, a hint from a photo, or neither. */
export interface Origin {
  element: WallElement | undefined
  hint: ElementSuggestion | null
}

export function openDraft(room: Room, { element, hint }: Origin, wallId?: string): ElementDraft {
  const known = element ?? hint
  return {
    kind: known?.type ?? null,
    light: 'spot',
    wallId: element?.wallId ?? wallId ?? room.walls[0]?.id,
    offset: element?.offset,
    width: element?.width,
    height: element?.height,
    elevation: element?.elevation,
    depth: element?.depth,
    gang: element?.gang ?? 1,
    fixture: known?.type === 'plumbing' ? fixtureOf(known) : 'sink',
    installation: known?.installation === true,
    medium: known?.medium ?? 'unknown',
    radiatorWork: element ? radiatorWorkOf(element) : null,
    radiatorKind: element ? radiatorKindOf(element) : 'sectional',
    radiatorConnection: element ? radiatorConnectionOf(element) : 'side',
    lowVoltage: element?.type === 'lowvoltage' ? lowVoltageOf(element) : 'internet',
    dedicatedLine: element?.dedicatedLine ?? 'none',
    switchKind: element?.switchKind ?? 'plain',
    ledWatts: formatWattsPerM(element?.ledWattsPerM),
  }
}

/** Whether leaving would drop an answer. The kind and wall of a new element are chosen in a moment. */
export function isFilled(changes: Partial<ElementDraft>, isNew: boolean): boolean {
  const { kind, wallId, ...rest } = changes
  return Object.keys(isNew ? rest : changes).length > 0
}

/** Whether the kind has places in a frame, or keys. */
export function hasGang({ kind, lowVoltage }: ElementDraft): boolean {
  if (kind === 'lowvoltage') return lowVoltageHasGang(lowVoltage)
  return kind === 'socket' || kind === 'switch'
}

/** A switch has no more keys than the form offers. */
export function gangOf({ kind, gang }: ElementDraft): number {
  return kind === 'switch' ? Math.min(gang, KEY_OPTIONS.length) : gang
}

/** Why the draft can't be saved, or null when it can. Only a hint insists on its measurements. */
export function refusal(draft: ElementDraft, room: Room, { hint }: Origin): string | null {
  const { kind, wallId, ledWatts } = draft
  if (kind === null || kind === 'ceiling') return 'Выберите, что это: окно, дверь…'
  if (!room.walls.some(({ id }) => id === wallId)) return 'Выберите стену.'
  if (kind === 'led' && parseWattsPerM(ledWatts).kind === 'invalid') {
    return 'Мощность ленты — число Вт на метр, например 9,6 или 14,4.'
  }
  if (!hint) return null

  const missing = elementFields(kind)
    .filter(({ field, required }) => required && draft[field] === undefined)
    .map(({ label }) => label.toLowerCase())
  return missing.length > 0 ? `Впишите замеры: ${missing.join(', ')}.` : null
}

/** The element to store; fields without a value are undefined. */
export function elementFrom(
  draft: ElementDraft & { kind: ElementType; wallId: string },
  id: string,
  { element, hint }: Origin,
): WallElement {
  const { kind: type, wallId, fixture, medium, dedicatedLine, switchKind } = draft
  const shown = elementFields(type).map(({ field }) => field)
  const size = (field: ElementField) => (shown.includes(field) ? draft[field] : undefined)
  const gang = hasGang(draft) ? gangOf(draft) : 1
  const watts = parseWattsPerM(draft.ledWatts)
  const isRadiator = type === 'radiator'
  const isSeen = element && (needsCheck(element) || sourceOf(element).kind === 'photo_ai')

  return {
    ...element,
    id,
    type,
    wallId,
    offset: size('offset'),
    width: size('width'),
    height: size('height'),
    elevation: size('elevation'),
    depth: size('depth'),
    gang: gang > 1 ? gang : undefined,
    fixture: type === 'plumbing' ? fixture : undefined,
    installation:
      type === 'plumbing' && fixture === 'toilet' && draft.installation ? true : undefined,
    medium: type === 'riser' && medium !== 'unknown' ? medium : undefined,
    lowVoltage: type === 'lowvoltage' ? draft.lowVoltage : undefined,
    dedicatedLine: type === 'socket' && dedicatedLine !== 'none' ? dedicatedLine : undefined,
    switchKind: type === 'switch' && switchKind !== 'plain' ? switchKind : undefined,
    ledWattsPerM: type === 'led' && watts.kind === 'ok' ? watts.value : undefined,
    radiatorWork: isRadiator ? (draft.radiatorWork ?? undefined) : undefined,
    radiatorKind: isRadiator ? draft.radiatorKind : undefined,
    radiatorConnection: isRadiator ? draft.radiatorConnection : undefined,
    ...(isSeen && { confirmed: true }),
    ...(hint && {
      source: { kind: 'photo_ai', confidence: hint.confidence },
      confirmed: true,
      photoIds: [hint.photoId],
    }),
  }
}
