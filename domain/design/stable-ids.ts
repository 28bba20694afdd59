// Ids that follow from what they name, so that the same proposal gets the same id on every run.

const OFFSET_BASIS = 2166136261
const PRIME = 16777619

/** The 32-bit FNV-1a hash of the text, a UTF-16 unit at a time. */
export function fnv1a(text: string, basis: number = OFFSET_BASIS): number {
  let hash = basis
  for (let i = 0; i < text.length; i++) hash = Math.imul(hash ^ text.charCodeAt(i), PRIME)
  return hash >>> 0
}

/** The id of a point placed by norms: "abc" gives "np-7aigaz". */
export function normPointId(text: string): string {
  return `np-${fnv1a(text).toString(36)}`
}
