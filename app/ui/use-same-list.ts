// Lists made anew on every draw, handed on as the same list while their members are the same.

import { useState } from 'react'

export function useSameList<Item>(list: readonly Item[]): readonly Item[] {
  const [kept, setKept] = useState(list)
  const isSame = kept.length === list.length && kept.every((item, index) => item === list[index])
  if (isSame) return kept

  setKept(list)
  return list
}
