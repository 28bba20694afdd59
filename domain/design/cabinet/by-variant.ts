// Tables keyed by the variants of a cabinet's item.

/** The entry for this variant; the table's first one where the item has no variant or another. */
export function byVariant<Value>(
  table: Readonly<Record<string, Value>>,
  variant: string | null,
): Value {
  const entries = Object.entries(table)
  return (entries.find(([id]) => id === variant) ?? entries[0]!)[1]
}
