// What the app assumes when a size of an element stays empty, told under its field.
// Sizes come from the tables in millimetres and are written in centimetres.

import { LED_WATTS_PER_M } from '@crew/domain/design/led-power'
import { SEGMENT_LABELS, SEGMENTS } from '@crew/domain/estimate/segments'
import type { LowVoltageKind, PlumbingFixture, RadiatorKind } from '@crew/domain/records/room'
import type { ElementField } from '@crew/domain/room/elements'
import {
  LED_DEFAULT_ELEVATION,
  LOW_VOLTAGE_SPECS,
  RADIATOR_DEFAULTS,
  radiatorSections,
} from '@crew/domain/room/fittings'
import { PLUMBING_FIXTURES } from '@crew/domain/room/plumbing'
import { lowerFirst } from '../../ui/vocabulary/words'
import { formatWattsPerM } from './watts'

/**
 * Nothing is rounded: 800 gives «80 см», and a size that isn't a whole number of centimetres would
 * show its fraction with a point.
 */
const cm = (mm: number) => `${mm / 10} см`

/**
 * The kind matters for the width alone. Without one the text is the plain one, with no sections.
 */
export function radiatorFieldHint(field: ElementField, kind?: RadiatorKind): string | undefined {
  const { width, height, elevation } = RADIATOR_DEFAULTS
  switch (field) {
    case 'width':
      // The count is computed from the default width, but the 8 cm is part of the sentence, so the
      // two must be kept in step: 800 mm gives 10 sections.
      return kind === 'sectional'
        ? `Не вписали — ${cm(width)} (${radiatorSections(width)} секций по 8 см). По ширине считаем секции.`
        : `Не вписали — ${cm(width)}.`
    case 'height':
      return `Не вписали — ${cm(height)} (межосевое 50 см).`
    case 'elevation':
      return `От пола до низа радиатора. Не вписали — ${cm(elevation)}.`
    default:
      return undefined
  }
}

/**
 * Offset and width have no assumed size, so their hints say how to measure instead; only the
 * elevation names a default.
 */
export function ledFieldHint(field: ElementField): string | undefined {
  switch (field) {
    case 'offset':
      return 'Лицом к стене, от левого угла до начала ленты.'
    case 'width':
      return 'Длина ленты по этой стене. По периметру — своя лента на каждой стене.'
    case 'elevation':
      return `От пола до ленты. Не вписали — ${cm(LED_DEFAULT_ELEVATION)} (ниша под потолком).`
    default:
      return undefined
  }
}

/**
 * Lists the classes in the order of SEGMENTS and writes the unit once, after the last: «эконом
 * 4,8, стандарт 9,6, …».
 */
export function ledWattsHint(): string {
  const classes = SEGMENTS.map(
    (segment) =>
      `${lowerFirst(SEGMENT_LABELS[segment])} ${formatWattsPerM(LED_WATTS_PER_M[segment])}`,
  )
  return `Не вписали — по классу ремонта: ${classes.join(', ')} Вт/м.`
}

/**
 * Measured to the centre of the point, unlike a fixture's hint, which counts to its outlets.
 */
export function lowVoltageElevationHint(kind: LowVoltageKind): string {
  const { elevation, genitive } = LOW_VOLTAGE_SPECS[kind]
  return `Не вписали — ${cm(elevation)} от пола до центра (типовая для ${genitive}).`
}

/**
 * Reads the same table as the hint, so the two can't name different heights.
 */
export function lowVoltageElevationPlaceholder(kind: LowVoltageKind): string {
  return `типовая — ${cm(LOW_VOLTAGE_SPECS[kind].elevation)}`
}

export function fixtureElevationHint(fixture: PlumbingFixture): string {
  return `Не вписали — ${cm(PLUMBING_FIXTURES[fixture].elevation)} от пола до выводов (типовая для прибора).`
}
