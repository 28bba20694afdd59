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

/** One hash for each quarter of an id: the usual basis with its lowest bits changed. */
const UUID_BASES = [1, 2, 3, 4].map((bits) => (OFFSET_BASIS ^ bits) >>> 0)

/** An id shaped like a UUID: "abc" gives "7f244acc-036d-5b89-97bf-9b125d704c1f". */
export function stableUuid(text: string): string {
  const hex = UUID_BASES.map((basis) => fnv1a(text, basis).toString(16).padStart(8, '0')).join('')
  const variant = ((Number.parseInt(hex.charAt(16), 16) % 4) + 8).toString(16)
  return [
    hex.slice(0, 8),
    hex.slice(8, 12),
    `5${hex.slice(13, 16)}`,
    `${variant}${hex.slice(17, 20)}`,
    hex.slice(20),
  ].join('-')
}
