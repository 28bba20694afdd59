// One choice of a form, as `Chips` and `Segmented` take it.

export interface Option<Value extends string | number = string> {
  readonly value: Value
  readonly label: string
}

/** The options of a table, in its order. */
export function tableOptions<Key extends string>(
  keys: readonly Key[],
  table: Readonly<Record<Key, { readonly label: string }>>,
): Option<Key>[] {
  return keys.map((value) => ({ value, label: table[value].label }))
}
