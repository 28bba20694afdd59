// Groups, sums and medians of plain lists, for all rules.

/** Items by key, keys and items in the order in which they first appear. */
export function groupBy<Item, Key>(
  items: Iterable<Item>,
  keyOf: (item: Item) => Key,
): Map<Key, [Item, ...Item[]]> {
  const groups = new Map<Key, [Item, ...Item[]]>()
  for (const item of items) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

export function sum(values: readonly number[]): number {
  return values.reduce((total, value) => total + value, 0)
}

/** Undefined without values. */
export function median(values: readonly number[]): number | undefined {
  const sorted = [...values].sort((a, b) => a - b)
  const middle = sorted.length >> 1
  const upper = sorted[middle]
  if (upper === undefined || sorted.length % 2 === 1) return upper
  return (sorted[middle - 1]! + upper) / 2
}

/** Those that pass the test, or all where none does. */
export function preferably<Item>(
  items: readonly Item[],
  isBetter: (item: Item) => boolean,
): readonly Item[] {
  const better = items.filter(isBetter)
  return better.length > 0 ? better : items
}

/**
 * The first item with the least value; null when no value is finite. A later item wins only by more
 * than `margin`, so that the noise of floating-point sums does not choose.
 */
export function leastBy<Item>(
  items: Iterable<Item>,
  amountOf: (item: Item) => number,
  margin = 0,
): Item | null {
  let best: Item | null = null
  let least = Number.POSITIVE_INFINITY
  for (const item of items) {
    const value = amountOf(item)
    if (value < least - margin) {
      best = item
      least = value
    }
  }
  return best
}
