// How many letters must be typed, dropped or changed to make one text of another.
// Only the band of the table that can still stay within the limit is filled:
//
//       с т е н ы
//     0 1 2 . . .
//   с 1 0 1 2 . .     limit 2: cells further than 2 from the diagonal
//   т 2 1 0 1 2 .     can only hold more than 2
//   н . 2 1 1 1 2

/** The distance where it is at most `max`; `max + 1` for every greater one. */
export function editDistance(a: string, b: string, max = Number.POSITIVE_INFINITY): number {
  if (a === b) return 0

  const from = [...a]
  const to = [...b]
  const limit = Math.min(max, Math.max(from.length, to.length))
  const excess = limit + 1
  if (Math.abs(from.length - to.length) > limit) return excess

  // Two rows take turns. What lies just outside the band holds the excess for its neighbours.
  let above = Array.from({ length: to.length + 1 }, (_, column) => Math.min(column, excess))
  let row = [...above]
  for (let i = 1; i <= from.length; i++) {
    const first = Math.max(1, i - limit)
    const last = Math.min(to.length, i + limit)
    row[first - 1] = first === 1 ? Math.min(i, excess) : excess
    let least = row[first - 1]!
    for (let column = first; column <= last; column++) {
      const replaced = above[column - 1]! + (from[i - 1] === to[column - 1] ? 0 : 1)
      const cell = Math.min(replaced, above[column]! + 1, row[column - 1]! + 1, excess)
      row[column] = cell
      if (cell < least) least = cell
    }
    if (least > limit) return excess
    if (last < to.length) row[last + 1] = excess
    ;[above, row] = [row, above]
  }
  return above[to.length]!
}
