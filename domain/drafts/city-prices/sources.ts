// Where the city prices come from. Nobody has looked these prices up yet: every source here is a
// placeholder. Replace the two lists with real pages, and `refs` in the tables with their keys.

export interface PriceRef {
  name: string
  url: string
}

const PLACEHOLDERS = { works: 7, materials: 3 }

export const CITY_PRICE_REFS: Readonly<Record<string, PriceRef>> = Object.fromEntries([
  ...placeholderRefs('works', PLACEHOLDERS.works).map((key, i) => [
    key,
    { name: `Источник не указан (работы, ${i + 1})`, url: `https://prices.example/works/${i + 1}` },
  ]),
  ...placeholderRefs('materials', PLACEHOLDERS.materials).map((key, i) => [
    key,
    {
      name: `Источник не указан (материалы, ${i + 1})`,
      url: `https://prices.example/materials/${i + 1}`,
    },
  ]),
])

/** Keys of the first sources of a kind: "works", "works-2", "works-3". */
export function placeholderRefs(kind: keyof typeof PLACEHOLDERS, count: number): string[] {
  return Array.from({ length: count }, (_, i) => (i === 0 ? kind : `${kind}-${i + 1}`))
}
