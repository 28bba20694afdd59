/**
 * The key under which two entries of works or materials count as the same: "шпаклевка стен|м2".
 * The unit is only lower-cased.
 */
export function catalogItemKey(name: string, unit: string): string {
  const folded = name.toLowerCase().replaceAll('ё', 'е').replace(/\s+/g, ' ').trim()
  return `${folded}|${unit.toLowerCase()}`
}
