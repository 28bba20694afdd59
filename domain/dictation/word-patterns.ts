// Patterns for words that are too many to list. Each part of a pattern stands on a line of its own, with an
// example beside it; parts are joined by "or".

/** Finds words that begin so. */
export function beginsWith(...parts: string[]): RegExp {
  return new RegExp(`^(?:${parts.join('|')})`)
}

/** Finds words that end so and have at least two letters before that. */
export function endsWith(...parts: string[]): RegExp {
  return new RegExp(`.{2}(?:${parts.join('|')})$`)
}
