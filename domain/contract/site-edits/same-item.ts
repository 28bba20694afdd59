// Whether two wall elements, or two ceiling lights, are the same as records.
// The order of fields does not matter; a field set to null differs from a missing one.

import type { CeilingLight, WallElement } from '../../records/room.ts'
import { sameContent } from '../same-content.ts'

type Item = WallElement | CeilingLight | null | undefined

export function sameItem(a: Item, b: Item): boolean {
  return sameContent(a ?? null, b ?? null)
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
