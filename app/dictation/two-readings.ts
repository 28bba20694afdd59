// What a room's and a report's dictation ask alike of their two readings: that of the rules, and that of
// the AI.

import { accountsFor, fragmentsOverlap } from '@crew/domain/dictation/ai'

interface Piece {
  text: string
}

export function textsOf(pieces: readonly Piece[]): string[] {
  return pieces.map(({ text }) => text)
}

/** Tells of a finding of the AI whether it comes from words that the rules left unread. */
export function fromUnread(
  { unknown, problems }: { unknown: readonly string[]; problems: readonly Piece[] },
  readByRules: readonly Piece[],
): (found: Piece) => boolean {
  const isUnread = accountsFor([...unknown, ...textsOf(problems)], [])
  return ({ text }) =>
    isUnread(text) && !readByRules.some((read) => fragmentsOverlap(read.text, text))
}
