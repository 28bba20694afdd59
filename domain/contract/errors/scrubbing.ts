// What may leave the phone with an error report: texts, paths and context values without tokens,
// codes, phone numbers and ids. Lengths are UTF-16 units.
// Secret keys are left out at every depth, also where an object travels as its JSON text.

import { clip } from '../../language/words.ts'

const MAX_CONTEXT_KEYS = 20
const MAX_CONTEXT_LIST = 20
const MAX_CONTEXT_TEXT = 500
const MAX_CONTEXT_JSON = 8000

const SECRET_KEY = /token|pass|phone|otp|cookie|auth|secret|body|^code$/i
const UUID_SEGMENT = /^[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}$/i

/** The text with tokens, secret query parameters, phone numbers and six-digit codes replaced. */
export function scrubText(text: string): string {
  return text
    .replace(/Bearer\s+[\w.~+/=-]+/gi, 'Bearer <token>')
    .replace(/([?&;](?:code|token|phone|otp|session)=)[^&\s#"']*/gi, '$1<hidden>')
    .replace(/(\/c\/|\/links\/)[\w-]{8,}/g, '$1:token')
    .replace(/(?<![\w-])[\w-]{20,}(?![\w-])/g, (word) => (isTokenLike(word) ? '<token>' : word))
    .replace(/(?<![\w:./#-])\+?\d[\d\s()-]{7,}\d(?!\d)/g, (stretch) =>
      stretch.replace(/\D/g, '').length >= 9 ? '<phone>' : stretch,
    )
    .replace(/(?<![\w:./#-])\d{6}(?![\w:/-]|\.\w)/g, '<code>')
}

/** A URL or path with everything that identifies somebody taken out: "/brigades/:id/rooms/:n". */
export function templatePath(url: string): string {
  const path = url
    .trim()
    .replace(/^[a-z][a-z\d+.-]*:\/\/[^/?#]*/i, '')
    .replace(/[?#].*$/s, '')

  return path
    .split('/')
    .map((segment, i, segments) => templateSegment(segment, segments[i - 1]))
    .join('/')
}

function templateSegment(segment: string, before: string | undefined): string {
  if (segment === '') return ''
  if (UUID_SEGMENT.test(segment)) return ':id'
  if (/^\d+$/.test(segment)) return ':n'
  if (before === 'c' || before === 'links') return ':token'
  if (/^[\w-]{20,}$/.test(segment) && isTokenLike(segment)) return ':token'
  return segment
}

/** Long words that mix digits with letters of both cases are tokens, not words of a language. */
function isTokenLike(word: string): boolean {
  return /\d/.test(word) && /[A-Z]/.test(word) && /[a-z]/.test(word)
}

/** The context as it may be sent, or undefined when nothing of it may. */
export function cleanContext(context: object): Record<string, unknown> | undefined {
  const kept: [string, unknown][] = []
  for (const [key, value] of Object.entries(context)) {
    if (kept.length === MAX_CONTEXT_KEYS) break
    if (SECRET_KEY.test(key)) continue
    const sendable = contextValue(value)
    if (sendable !== undefined) kept.push([key, sendable])
  }
  while (JSON.stringify(Object.fromEntries(kept)).length > MAX_CONTEXT_JSON) kept.pop()

  return kept.length > 0 ? Object.fromEntries(kept) : undefined
}

function contextValue(value: unknown): unknown {
  if (value === null || typeof value === 'number' || typeof value === 'boolean') return value
  if (typeof value === 'string') return contextText(value)
  if (value === undefined || typeof value === 'function' || typeof value === 'symbol') {
    return undefined
  }
  if (Array.isArray(value) && value.every(isPlainValue)) {
    return value
      .slice(0, MAX_CONTEXT_LIST)
      .map((item) => (typeof item === 'string' ? contextText(item) : item))
  }
  return contextText(jsonText(value))
}

function contextText(text: string): string {
  return clip(scrubText(text), MAX_CONTEXT_TEXT)
}

function isPlainValue(value: unknown): value is string | number | boolean {
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean'
}

/** JSON without secret keys; the plain text form of what has no JSON, such as a circular object. */
export function jsonText(value: unknown): string {
  try {
    const json = JSON.stringify(value, (key, inner) => (SECRET_KEY.test(key) ? undefined : inner))
    return json ?? plainText(value)
  } catch {
    return plainText(value)
  }
}

export function plainText(value: unknown): string {
  try {
    return String(value)
  } catch {
    return Object.prototype.toString.call(value) // an object without a prototype
  }
}
