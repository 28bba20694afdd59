// Many rules look at each word of a report, and all of them again with every letter typed. What they ask
// about a word is found out once.

/** Gives what `read` gives, and keeps it. */
export function perWord<Answer>(read: (word: string) => Answer): (word: string) => Answer {
  const known = new Map<string, { answer: Answer }>()
  return (word) => {
    const kept = known.get(word)
    if (kept) return kept.answer

    const answer = read(word)
    known.set(word, { answer })
    return answer
  }
}
