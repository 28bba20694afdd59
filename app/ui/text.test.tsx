import { type StyleProp, StyleSheet, type TextStyle } from 'react-native'
import { describe, expect, it } from 'vitest'
import { brandFont } from './text'
import { family } from './theme'
import { draftCovers, titleStyle } from './title-style'

describe('brandFont', () => {
  const cases: [string, StyleProp<TextStyle>, boolean, TextStyle][] = [
    ['bold from 600', { fontWeight: '600' }, false, { fontFamily: family.bold }],
    ['regular below 600', { fontWeight: '500' }, false, { fontFamily: family.text }],
    ['bold by name', { fontWeight: 'bold' }, false, { fontFamily: family.bold }],
    ['regular without a weight', undefined, false, { fontFamily: family.text }],
    [
      'a named family without its weight',
      { fontFamily: 'TevlanMono', fontWeight: 'bold' },
      false,
      { fontFamily: family.mono },
    ],
    ['the outer family inside a text', { color: 'red' }, true, { color: 'red' }],
    ['bold inside a text', { fontWeight: 'bold' }, true, { fontFamily: family.bold }],
    [
      'the last of several weights',
      [{ fontWeight: 'bold' }, [null, { fontWeight: 'normal' }]],
      false,
      { fontFamily: family.text },
    ],
  ]
  it.each(cases)('gives %s', (_, style, nested, expected) => {
    expect(StyleSheet.flatten(brandFont(style, nested))).toEqual(expected)
  })
})

describe('titles', () => {
  it('use the drawing lettering for what it covers', () => {
    expect(titleStyle(28, 'Садовая 12, кв. 5 — «Ёлка»')).toMatchObject({
      fontFamily: family.title,
      fontSize: 28,
      lineHeight: 34,
      letterSpacing: 1.1,
    })
  })

  it('fall back as a whole for one foreign letter', () => {
    expect(draftCovers('Кафе Café')).toBe(false)
    expect(titleStyle(28, 'Кафе Café')).toMatchObject({
      fontFamily: family.titleFallback,
      fontSize: 23,
      lineHeight: 34,
      letterSpacing: 0,
    })
  })
})
