// What stands under each size field of the element form: from where to measure, and what the app
// assumes when the field stays empty.

import { formatNumberRu } from '@crew/domain/language/words'
import type { ElementType } from '@crew/domain/records/room'
import type { ElementField } from '@crew/domain/room/elements'
import { isCenteredType } from '@crew/domain/room/kinds'
import { RISER_MEDIA } from '@crew/domain/room/plumbing'
import type { SolvedRoom } from '@crew/domain/room/solver'
import type { ElementSuggestion } from '../photos/hints'
import {
  fixtureElevationHint,
  ledFieldHint,
  lowVoltageElevationHint,
  lowVoltageElevationPlaceholder,
  radiatorFieldHint,
} from './assumed-sizes'
import type { ElementDraft } from './draft'

/** Photos tell a place no better than this. */
const PHOTO_STEP_MM = 50

/** Such as «0,95 м»; null while the chosen wall is not the photo's or its length is unknown. */
export function photoPosition(
  hint: ElementSuggestion | null,
  wallId: string | undefined,
  solved: SolvedRoom | undefined,
): string | null {
  if (hint?.left === undefined || hint.wallId !== wallId) return null
  const wall = solved?.walls.find((one) => one.wallId === wallId)
  const isKnown = wall?.measuredLength !== undefined || wall?.lengthDerived
  if (!wall || !isKnown) return null

  const mm = Math.round((hint.left * wall.length) / PHOTO_STEP_MM) * PHOTO_STEP_MM
  return `${formatNumberRu(mm / 1000)} м`
}

export function sizeHint(
  field: ElementField,
  type: ElementType,
  draft: ElementDraft,
  onPhoto: string | null,
): string | undefined {
  if (field === 'offset') {
    return onPhoto
      ? `По фото — примерно ${onPhoto} от левого угла. Замерьте точно.`
      : offsetHint(type)
  }
  if (type === 'radiator') return radiatorFieldHint(field, draft.radiatorKind)
  if (type === 'led') return ledFieldHint(field)
  if (field === 'depth' && type === 'riser') return diameterHint(draft.medium)
  return field === 'elevation' ? elevationHint(type, draft) : undefined
}

function offsetHint(type: ElementType): string | undefined {
  if (type === 'plumbing') {
    return 'Лицом к стене, от левого угла до центра прибора (середина между выводами).'
  }
  if (type === 'led') return ledFieldHint('offset')
  if (type === 'radiator') {
    return 'Лицом к стене, от левого угла до левого края радиатора. Не вписали — рисуем по центру под окном.'
  }
  return isCenteredType(type)
    ? 'Лицом к стене, от левого угла до центра рамки.'
    : 'Встаньте лицом к стене: левый угол — слева от вас.'
}

function diameterHint(medium: ElementDraft['medium']): string {
  if (medium === 'unknown') return 'Не вписали — Ø110 мм.'
  const { diameter, genitive } = RISER_MEDIA[medium]
  return `Не вписали — Ø${diameter} мм, типовой для ${genitive}.`
}

function elevationHint(type: ElementType, draft: ElementDraft): string | undefined {
  switch (type) {
    case 'window':
      return 'От пола до подоконника.'
    case 'plumbing':
      return fixtureElevationHint(draft.fixture)
    case 'socket':
      return 'Не вписали — 30 см от пола до центра.'
    case 'switch':
      return 'Не вписали — 90 см от пола до центра.'
    case 'light':
      return 'Не вписали — 2 м от пола до центра.'
    case 'lowvoltage':
      return lowVoltageElevationHint(draft.lowVoltage)
    default:
      return undefined
  }
}

/** A bare 450 would be centimetres, and the keypad has no letters for «мм». */
const PLACEHOLDERS: Record<ElementField, string> = {
  offset: 'например, 0,45',
  width: 'например, 1,2 или 1200',
  height: 'например, 1,4 или 1400',
  elevation: 'например, 0,85 или 850',
  depth: 'например, 0,25 или 250',
}

export function sizePlaceholder(
  field: ElementField,
  type: ElementType,
  { lowVoltage }: ElementDraft,
): string {
  return field === 'elevation' && type === 'lowvoltage'
    ? lowVoltageElevationPlaceholder(lowVoltage)
    : PLACEHOLDERS[field]
}
