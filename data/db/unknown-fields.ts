// Fields that only a newer app knows. The schemas of this version drop them from a pulled record; they
// are kept beside it and laid back over what this phone sends, so that editing one length here does
// not erase what others wrote there.

/** Unknown fields of one object inside a record. */
export interface UnknownFields {
  /** The way to the object: names of fields, and "#ID" for an item of a list. */
  at: string[]
  fields: Record<string, unknown>
}

/** What of a record as it came is missing from the record as it was read. */
export function unknownFields(raw: unknown, known: unknown, at: string[] = []): UnknownFields[] {
  if (Array.isArray(raw) && Array.isArray(known)) {
    return known.flatMap((item) => {
      const id = idOf(item)
      const rawItem = id !== null && raw.find((other) => idOf(other) === id)
      return rawItem ? unknownFields(rawItem, item, [...at, `#${id}`]) : []
    })
  }
  if (!isPlain(raw) || !isPlain(known)) return []

  const fields = Object.entries(raw).filter(([name]) => !Object.hasOwn(known, name))
  const inside = Object.keys(known).flatMap((name) =>
    unknownFields(raw[name], known[name], [...at, name]),
  )
  return [...(fields.length > 0 ? [{ at, fields: Object.fromEntries(fields) }] : []), ...inside]
}

/** The record with its unknown fields; those of objects that are gone are left out. */
export function withUnknownFields<Data>(data: Data, unknown: readonly UnknownFields[] = []): Data {
  return unknown.reduce<unknown>(
    (whole, { at, fields }) => laidOver(whole, at, fields),
    data,
  ) as Data
}

function laidOver(value: unknown, at: readonly string[], fields: Record<string, unknown>): unknown {
  const [step, ...rest] = at
  if (Array.isArray(value)) {
    return value.map((item) => (`#${idOf(item)}` === step ? laidOver(item, rest, fields) : item))
  }
  if (!isPlain(value)) return value
  if (step === undefined) return { ...fields, ...value }
  return Object.hasOwn(value, step)
    ? { ...value, [step]: laidOver(value[step], rest, fields) }
    : value
}

function idOf(item: unknown): string | null {
  return isPlain(item) && typeof item.id === 'string' ? item.id : null
}

function isPlain(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value)
}
