// One canonical text for the many ways in which people write a unit: "кв. м", "м2", "sqm".
// Units are never compared before this.

import { normText } from '../language/stems.ts'

const WRITTEN_FORMS: Record<string, readonly string[]> = {
  'м²': ['м2', 'м²', 'м^2', 'мкв', 'квм', 'm2', 'sqm', 'квметр'],
  'м³': ['м3', 'м³', 'м^3', 'мкуб', 'кубм', 'куб', 'm3'],
  м: ['м', 'мп', 'пм', 'погм', 'погметр', 'п/м', 'м/п', 'метр', 'мпог', 'пог', 'm'],
  шт: ['шт', 'штук', 'штука', 'штуку', 'штуки', 'pcs'],
  кг: ['кг', 'kg'],
  л: ['л', 'литр', 'литров', 'l'],
  мешок: ['мешок', 'меш', 'мешка', 'мешков'],
  'компл.': ['компл', 'комплект', 'к-т', 'кт'],
  услуга: ['услуга', 'услуги', 'услугу', 'усл'],
  т: ['т', 'тн', 'тонна'],
  точка: ['точка', 'точку', 'точки', 'тчк'],
  рулон: ['рулон', 'рул'],
  лист: ['лист'],
  'упак.': ['упак', 'уп', 'упаковка'],
  ведро: ['ведро'],
  ч: ['час', 'ч'],
}

const CANONICAL = new Map(
  Object.entries(WRITTEN_FORMS).flatMap(([unit, forms]) =>
    [unit, ...forms].map((form) => [form, unit]),
  ),
)

/** Most units are canonical already. */
function knownUnit(unit: string): string | undefined {
  return CANONICAL.get(unit) ?? CANONICAL.get(withoutMarks(unit))
}

export function isKnownUnit(unit: string): boolean {
  return knownUnit(unit) !== undefined
}

/** The canonical unit; a unit that nobody knows stays as typed, without spare spaces. */
export function normalizeUnit(unit: string): string {
  return knownUnit(unit) ?? unit.replace(/\s+/g, ' ').trim()
}

/** The canonical unit as tables are keyed by it: "упак" for "Уп." */
export function unitKey(unit: string): string {
  return withoutMarks(normalizeUnit(unit))
}

function withoutMarks(unit: string): string {
  return normText(unit).replace(/[\s.]/g, '')
}
