// Russian labels of what AI reads in designs and drawings.

import type { DesignRefStatus } from '../records/design-files.ts'
import type { DesignField } from '../records/design-outcomes.ts'
import type { DesignConfidence, DesignPageKind } from '../records/design-readings.ts'
import type { MepPageKind } from '../records/drawing-readings.ts'
import type { RoomKind } from '../records/room.ts'

/**
 * Being a Record over the whole union, as the other tables here are, it stops compiling when a
 * value is added to the union without a label.
 */
export const DESIGN_CONFIDENCE_LABELS: Record<DesignConfidence, string> = {
  sure: 'видно',
  guess: 'догадка ИИ',
}

/**
 * The label of "drawing" is narrower than its key: «Развёртка» is a drawing of walls laid flat.
 */
export const DESIGN_PAGE_KIND_LABELS: Record<DesignPageKind, string> = {
  visualization: 'Визуализация',
  finish_schedule: 'Ведомость отделки',
  drawing: 'Развёртка',
  other: 'Не про отделку',
}

export const DESIGN_STATUS_LABELS: Record<DesignRefStatus, string> = {
  pending: 'В очереди',
  processing: 'Читаем…',
  done: 'Прочитано',
  error: 'Не прочитали',
}

/**
 * The covering of walls and the tile on them are separate fields, so a room can show a row for
 * each.
 */
export const DESIGN_FIELD_LABELS: Record<DesignField, string> = {
  segment: 'Класс',
  walls: 'Стены',
  wallsZone: 'Плитка на стенах',
  apron: 'Фартук',
  accent: 'Акцентная стена',
  floor: 'Пол',
  ceiling: 'Потолок',
}

/** What a room without a name is called. */
export const DESIGN_ROOM_KIND_LABELS: Record<RoomKind, string> = {
  kitchen: 'Кухня',
  bathroom: 'Санузел',
  toilet: 'Туалет',
  bedroom: 'Спальня',
  living: 'Гостиная',
  hall: 'Прихожая',
  corridor: 'Коридор',
  balcony: 'Балкон',
  other: 'Помещение',
}

/**
 * "other" doesn't mean the same as in DESIGN_PAGE_KIND_LABELS: there a page says nothing about
 * finishes, here nothing about electrics or plumbing. Pick the table by the type of the page.
 */
export const MEP_PAGE_KIND_LABELS: Record<MepPageKind, string> = {
  sockets: 'Розетки и выводы',
  lighting: 'Свет и выключатели',
  electric: 'Электрика',
  lowvoltage: 'Слаботочка',
  plumbing: 'Сантехника',
  table: 'Ведомость',
  other: 'Не электрика и не сантехника',
}
