// Whether two records say the same, whatever the order of their fields. A field that is undefined
// counts as missing; one that is null doesn't.

export function sameContent(a: unknown, b: unknown): boolean {
  if (a === b) return true
  if (!isObject(a) || !isObject(b) || Array.isArray(a) !== Array.isArray(b)) return false
  const fields = definedFields(a)
  return (
    fields.length === definedFields(b).length &&
    fields.every((field) => b[field] !== undefined && sameContent(a[field], b[field]))
  )
}

function isObject(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null
}

function definedFields(value: Record<string, unknown>): string[] {
  return Object.keys(value).filter((field) => value[field] !== undefined)
}
