import { LEAD_COUNTRY_LABEL, type LeadCountry } from '../records/leads.ts'

/** Where a lead comes from: "Казахстан, Алматы". */
export function leadPlace(country: LeadCountry, city = ''): string {
  const place = city.trim()
  return place ? `${LEAD_COUNTRY_LABEL[country]}, ${place}` : LEAD_COUNTRY_LABEL[country]
}
