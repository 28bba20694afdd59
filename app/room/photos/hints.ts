// What the AI saw on a wall photo, put into words for the crew and carried to the element form in the
// route's parameters. A hint names a kind and a rough place, never a size.

import { photoAiElementFields } from '@crew/domain/contract/photo-ai'
import { capitalize } from '@crew/domain/language/words'
import type { PhotoAiElement } from '@crew/domain/records/photo-ai'
import {
  ElementType,
  PlumbingFixture,
  type RiserMedium,
  type WallElement,
} from '@crew/domain/records/room'
import { ELEMENT_ACCUSATIVES } from '@crew/domain/room/element-names'
import { PLUMBING_FIXTURES, RISER_MEDIA } from '@crew/domain/room/plumbing'
import * as v from 'valibot'
import { elementLabel } from '../element-titles'

/** The only riser medium that a photo tells reliably: gas pipes are yellow. */
const PHOTO_MEDIA: readonly RiserMedium[] = ['gas']

type Details = Pick<WallElement, 'type' | 'medium' | 'fixture' | 'installation'>

export interface ElementSuggestion extends Details {
  photoId: string
  /** Its number within the photo's analysis. */
  index: number
  /** The wall on the photo. */
  wallId: string | undefined
  confidence: number
  /** Its left edge as a share of the wall's length. */
  left?: number
}

export type HintParams = Partial<
  Record<
    | 'type'
    | 'photoId'
    | 'suggestion'
    | 'wallId'
    | 'confidence'
    | 'left'
    | 'medium'
    | 'fixture'
    | 'installation',
    string
  >
>

function suggestionDetails(hint: PhotoAiElement): Details {
  const { medium, ...fields } = photoAiElementFields(hint)
  return medium && PHOTO_MEDIA.includes(medium) ? { ...fields, medium } : fields
}

/** The name of a hint in its list, and what the crew should make sure of. */
export function suggestionText(hint: PhotoAiElement): { name: string; question: string | null } {
  const { type, medium, fixture, installation } = suggestionDetails(hint)
  if (medium) {
    const { name, accusative, question } = RISER_MEDIA[medium]
    return { name: capitalize(name), question: `Похоже на ${accusative}. Это ${question}?` }
  }
  if (!fixture) return { name: elementLabel(type), question: null }

  const { label, name } = PLUMBING_FIXTURES[fixture]
  return installation
    ? { name: `${label} на инсталляции`, question: `Это ${name} на инсталляции?` }
    : { name: label, question: null }
}

/** Heads the element form that was opened from a hint. */
export function fromPhotoTitle({ type, medium, fixture, installation }: ElementSuggestion): string {
  const looksLike = (what: string) => `ИИ по фото: похоже на ${what}`
  if (medium) {
    const { accusative, question } = RISER_MEDIA[medium]
    return looksLike(`${accusative}. Это ${question}?`)
  }
  if (!fixture) return looksLike(ELEMENT_ACCUSATIVES[type])

  const { accusative, name } = PLUMBING_FIXTURES[fixture]
  return looksLike(
    installation ? `${accusative} на инсталляции. Это ${name} на инсталляции?` : accusative,
  )
}

export function suggestionParams(
  photoId: string,
  hint: PhotoAiElement & { index: number },
): HintParams {
  const { type, medium, fixture, installation } = suggestionDetails(hint)
  return {
    type,
    photoId,
    suggestion: String(hint.index),
    confidence: String(hint.confidence),
    left: String(hint.left),
    ...(medium && { medium }),
    ...(fixture && { fixture }),
    ...(installation && { installation: '1' }),
  }
}

/** The hint that the parameters describe; null when they describe none. */
export function suggestionFrom(params: HintParams): ElementSuggestion | null {
  const { photoId, wallId } = params
  const type = known(ElementType, params.type)
  const index = numberFrom(params.suggestion)
  if (!type || !photoId || index === undefined || !Number.isInteger(index) || index < 0) return null

  const left = numberFrom(params.left)
  const medium = PHOTO_MEDIA.find((one) => type === 'riser' && one === params.medium)
  return {
    type,
    photoId,
    index,
    wallId,
    confidence: Math.min(1, Math.max(0, numberFrom(params.confidence) ?? 0.5)),
    ...(left !== undefined && { left }),
    ...(medium && { medium }),
    ...(type === 'plumbing' && {
      fixture: known(PlumbingFixture, params.fixture) ?? 'toilet',
      ...(params.installation === '1' && { installation: true }),
    }),
  }
}

function known<Value>(
  schema: v.GenericSchema<unknown, Value>,
  text: string | undefined,
): Value | null {
  const checked = v.safeParse(schema, text)
  return checked.success ? checked.output : null
}

function numberFrom(text: string | undefined): number | undefined {
  const number = text?.trim() ? Number(text) : Number.NaN
  return Number.isFinite(number) ? number : undefined
}
