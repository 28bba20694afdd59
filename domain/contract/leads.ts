// The texts of sign-up requests.

import type { LeadCountry, LeadCrewSize } from '../records/leads.ts'

/**
 * The `Record` type makes a new country without a label a type error.
 */
export const LEAD_COUNTRY_LABEL: Record<LeadCountry, string> = {
  kg: 'Кыргызстан',
  kz: 'Казахстан',
  other: 'Другая страна',
}

export const LEAD_CREW_LABEL: Record<LeadCrewSize, string> = {
  solo: 'Работаю один',
  '2-4': '2–4 человека',
  '5-9': '5–9 человек',
  '10-15': '10–15 человек',
  '16+': 'Больше 15',
}

/** Where a lead comes from: "Казахстан, Алматы". */
export function leadPlace(country: LeadCountry, city = ''): string {
  // Trimmed before the test, so that a city of spaces counts as none and leaves no comma behind.
  const place = city.trim()
  return place ? `${LEAD_COUNTRY_LABEL[country]}, ${place}` : LEAD_COUNTRY_LABEL[country]
}
