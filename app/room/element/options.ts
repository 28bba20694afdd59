// What the element form offers for fixtures, risers, radiators and low-voltage points.
// Words and order come from the room's own tables.

import type { RiserMedium } from '@crew/domain/records/room'
import {
  LOW_VOLTAGE_KIND_LIST,
  LOW_VOLTAGE_SPECS,
  RADIATOR_CONNECTION_LIST,
  RADIATOR_CONNECTIONS,
  RADIATOR_KIND_LIST,
  RADIATOR_KINDS,
  RADIATOR_WORK_LIST,
  RADIATOR_WORKS,
} from '@crew/domain/room/fittings'
import { PLUMBING_FIXTURE_LIST, PLUMBING_FIXTURES } from '@crew/domain/room/plumbing'
import { type Option, tableOptions } from '../../ui/vocabulary/option'

/** A riser of which the crew doesn't know what it carries has no medium. */
export type RiserMediumChoice = RiserMedium | 'unknown'

export const RISER_MEDIUM_OPTIONS: readonly Option<RiserMediumChoice>[] = [
  { value: 'water', label: 'Вода' },
  { value: 'sewer', label: 'Канализация' },
  { value: 'shared', label: 'Общий короб' },
  { value: 'gas', label: 'Газ' },
  { value: 'unknown', label: 'Не знаю' },
]

const RISER_MEDIUM_HINTS: Record<RiserMediumChoice, string> = {
  water:
    'От стояков воды предложим место сантехшкафа. ХВС и ГВС — тонкие трубы с кранами и счётчиками.',
  sewer: 'Канализация — Ø110 или Ø50, серая или чугун. Место шкафа она не задаёт.',
  shared:
    'Вода и канализация в одном коробе — обычно в туалете за унитазом. От него тоже предложим место шкафа.',
  gas: 'Газовая труба: место шкафа не задаёт, но рядом — свои расстояния, а котёл и колонка — у газа.',
  unknown: 'Не знаете — оставьте так: для места шкафа считаем как стояк воды.',
}

export function riserMediumHint(medium: RiserMediumChoice): string {
  return RISER_MEDIUM_HINTS[medium]
}

export const FIXTURE_OPTIONS = tableOptions(PLUMBING_FIXTURE_LIST, PLUMBING_FIXTURES)
export const RADIATOR_WORK_OPTIONS = tableOptions(RADIATOR_WORK_LIST, RADIATOR_WORKS)
export const RADIATOR_KIND_OPTIONS = tableOptions(RADIATOR_KIND_LIST, RADIATOR_KINDS)
export const RADIATOR_CONNECTION_OPTIONS = tableOptions(
  RADIATOR_CONNECTION_LIST,
  RADIATOR_CONNECTIONS,
)
export const LOW_VOLTAGE_OPTIONS = tableOptions(LOW_VOLTAGE_KIND_LIST, LOW_VOLTAGE_SPECS)
