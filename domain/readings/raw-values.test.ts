/*
 * Checks how loose values of an AI's answer are read as texts and numbers, or as null.
 */
import { describe, expect, it } from 'vitest'
import { readNumber, text } from './raw-values.ts'

describe('text', () => {
  // The bath emoji takes two UTF-16 units, so that text is 9 long and must be cut.
  it.each([
    ['  два\n\u00a0 слова ', 100, 'два слова'],
    ['раз два', 4, 'раз'],
    ['плитка 🛁', 8, 'плитка'],
    [' \t ', 100, null],
    [12, 100, null],
  ])('reads %j up to %i as %j', (value, limit, read) => {
    expect(text(value, limit)).toBe(read)
  })
})

describe('readNumber', () => {
  // The 400 nines look like digits but overflow to Infinity, hence null.
  it.each([
    [-1.5, -1.5],
    [Number.POSITIVE_INFINITY, null],
    ['1 200,5 мм', 1200.5],
    ['600MM', 600],
    ['600 Мм', 600],
    ['1,200,5', null],
    ['-5', null],
    ['60 см', null],
    ['', null],
    ['9'.repeat(400), null],
    [true, null],
    [[600], null],
  ])('reads %j as %j', (value, read) => {
    expect(readNumber(value)).toBe(read)
  })
})
