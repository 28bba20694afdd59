import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { DictationCommandSchema } from './commands.ts'

const angle = { kind: 'wallAngle', wall: 3, degrees: 90, text: 'угол' }
const socket = { kind: 'element', type: 'socket', wall: 1, sizes: {}, text: 'розетка' }

describe('DictationCommandSchema', () => {
  it.each([
    ['an angle just below the full turn', { ...angle, degrees: 359.5 }],
    ['a thing in the corner on the floor', { ...socket, sizes: { offset: 0, elevation: 0 } }],
    ['a text of 300 characters', { ...socket, text: 'а'.repeat(300) }],
  ])('takes %s', (_, command) => {
    expect(v.is(DictationCommandSchema, command)).toBe(true)
  })

  it.each([
    ['a full turn', { ...angle, degrees: 360 }],
    ['wall 21', { ...angle, wall: 21 }],
    ['a zeroth element', { ...socket, nth: 0 }],
    ['no width', { ...socket, sizes: { width: 0 } }],
    ['seven frames', { ...socket, gang: 7 }],
    ['a blank text', { ...socket, text: '  ' }],
    ['a text of 301 characters', { ...socket, text: 'а'.repeat(301) }],
    ['another kind', { ...angle, kind: 'floor' }],
  ])('refuses %s', (_, command) => {
    expect(v.is(DictationCommandSchema, command)).toBe(false)
  })
})
