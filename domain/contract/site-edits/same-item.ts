// Whether two wall elements, or two ceiling lights, are the same as records.
// The order of fields does not matter; a field set to null differs from a missing one.

import type { CeilingLight, WallElement } from '../../records/room.ts'

type Item = WallElement | CeilingLight | null | undefined

export function sameItem(a: Item, b: Item): boolean {
  if (!a || !b) return !a && !b
  return canonical(a) === canonical(b)
}

export function sameElement(
  a: WallElement | null | undefined,
  b: WallElement | null | undefined,
): boolean {
  return sameItem(a, b)
}

export function sameCeilingLight(
  a: CeilingLight | null | undefined,
  b: CeilingLight | null | undefined,
): boolean {
  return sameItem(a, b)
}

/** JSON with its fields sorted. */
function canonical(value: unknown): string {
  if (Array.isArray(value)) return `[${value.map(canonical).join(',')}]`
  if (typeof value !== 'object' || value === null) return JSON.stringify(value)

  const fields = Object.entries(value)
    .filter(([, inner]) => inner !== undefined)
    .sort(([a], [b]) => (a < b ? -1 : 1))
    .map(([name, inner]) => `${JSON.stringify(name)}:${canonical(inner)}`)
  return `{${fields.join(',')}}`
}
