/*
 * Fixes what may leave the device in a report by comparing inputs with their scrubbed forms. Free
 * text keeps its wording with placeholders for sensitive parts, urls shrink to path templates, and
 * contexts become flat records of bounded size. Many cases are harmless look-alikes that must
 * survive, so that reports stay useful.
 */
import { describe, expect, it } from 'vitest'
import { clip } from '../../language/words.ts'
import { cleanContext, jsonText, scrubText, templatePath } from './scrubbing.ts'

/**
 * Twenty-two characters mixing cases and a digit; the 26-letter handler name below has no digit
 * and is kept.
 */
const TOKEN = 'aB3dEfGhIjKlMnOpQrStUv'

describe('scrubText', () => {
  // Six digits count as a code when they stand alone, but not after "#", ":" or a letter, nor
  // before ".js".
  it.each([
    ['header: bearer abc.DEF-1/2==', 'header: Bearer <token>'],
    ['/login?code=1234&next=/rooms', '/login?code=<hidden>&next=/rooms'],
    ['open /c/abcd-1234 now', 'open /c/:token now'],
    [`key ${TOKEN}.`, 'key <token>.'],
    ['InternalServerErrorHandler', 'InternalServerErrorHandler'],
    ['звонок на +996 (555) 12-34-56!', 'звонок на <phone>!'],
    ['12-34-56-78 и 555 1234', '12-34-56-78 и 555 1234'],
    ['код 123456.', 'код <code>.'],
    ['#123456 a:123456 v123456 123456.js', '#123456 a:123456 v123456 123456.js'],
  ])('%s', (text, scrubbed) => {
    expect(scrubText(text)).toBe(scrubbed)
  })
})

describe('templatePath', () => {
  // Host, port, query and fragment vanish. After "/c/" a short text is hidden as a token, while a
  // plain number still becomes ":n".
  it.each([
    [
      'https://app.example:8080/brigades/0194f1a2-7c3b-7def-8a11-223344556677/pages/12?x=1#top',
      '/brigades/:id/pages/:n',
    ],
    ['/c/k7Zp', '/c/:token'],
    ['/c/15/rooms', '/c/:n/rooms'],
    [`/files/${TOKEN}/`, '/files/:token/'],
    ['http://host?next=/secret', ''],
  ])('%s', (url, path) => {
    expect(templatePath(url)).toBe(path)
  })
})

describe('cleanContext', () => {
  // Key case doesn't matter: "Code" goes, yet "codec" stays. Nested objects turn into JSON text,
  // and emptied ones remain as "{}".
  it('drops secret keys at every depth', () => {
    const context = {
      author: 'Иван',
      Code: '1234',
      codec: 'aac',
      request: { path: '/me', headers: { Authorization: 'x' }, list: [{ accessToken: 'y' }] },
    }
    expect(cleanContext(context)).toEqual({
      codec: 'aac',
      request: '{"path":"/me","headers":{},"list":[{}]}',
    })
    expect(jsonText({ user: { password: 'x', id: 1 } })).toBe('{"user":{"id":1}}')
  })

  it('keeps plain values and short lists, and drops what has no data form', () => {
    const list = Array.from({ length: 25 }, (_, i) => i)
    expect(cleanContext({ n: 1, on: false, none: null, gone: undefined, act() {}, list })).toEqual({
      n: 1,
      on: false,
      none: null,
      list: list.slice(0, 20),
    })
    // Undefined rather than an empty object lets the reporter leave the context out altogether.
    expect(cleanContext({ token: 'x' })).toBeUndefined()
  })

  it('bounds the number of keys and the whole size', () => {
    const text = 'я'.repeat(600)
    const cleaned = cleanContext(
      Object.fromEntries(Array.from({ length: 30 }, (_, i) => [`k${i}`, text])),
    )
    // Long texts stop at 15 keys because of the total size; the small numbers below reach the
    // limit of 20 keys.
    expect(Object.keys(cleaned ?? {})).toHaveLength(15)
    expect(cleaned?.k0).toBe(clip(text, 500))

    const small = Object.fromEntries(Array.from({ length: 30 }, (_, i) => [`k${i}`, i]))
    expect(Object.keys(cleanContext(small) ?? {})).toHaveLength(20)
  })

  it('survives values that can not be written', () => {
    const circle: Record<string, unknown> = {}
    circle.self = circle
    // JSON can't express a circular object, so its plain text form is kept instead of an
    // exception.
    expect(cleanContext({ circle })).toEqual({ circle: '[object Object]' })
  })
})
