import { describe, expect, it } from 'vitest'
import { type Token, tokenize } from './numbers.ts'

function told(token: Token): string | number {
  if (token.t === 'word' || token.t === 'sep') return token.w
  return token.t === 'ord' ? `${token.value}-й` : token.value
}

describe('tokenize', () => {
  it.each([
    ['две тысячи пятьсот', [2500]],
    ['двадцать тысяч', [20, 1000]],
    ['сто пятнадцать два семьдесят', [115, 2, 70]],
    [
      'полтора метра, пол метра, полметра, пол',
      [1.5, 'метра', ',', 0.5, 'метра', ',', 0.5, 'метра', ',', 'пол'],
    ],
    ['два с половиной и ноль семь и ноль двадцать пять и ноль', [2.5, 'и', 0.7, 'и', 0.25, 'и', 0]],
    ['2:45 2,45 2.45 2:455', [2.45, 2.45, 2.45, 2, 455]],
    ['3х4 3x4 3×4 3*4', [3, 'на', 4, 3, 'на', 4, 3, 'на', 4, 3, 'на', 4]],
    ['3-я 2й 1-го пятом пятнадцатого пять', ['3-й', '2-й', '1-й', '5-й', '15-й', 5]],
    ['Ёлка\nЕЛКА 90°', ['елка', ',', 'елка', 90, 'градус']],
  ])('%s', (text, tokens) => {
    expect(tokenize(text).map(told)).toEqual(tokens)
  })

  it('points into the text as it was given', () => {
    const text = 'İ Стена ДВЕ тысячи'
    const spans = tokenize(text).map(({ start, end }) => text.slice(start, end))

    expect(spans).toEqual(['İ', 'Стена', 'ДВЕ тысячи'])
  })

  it('remembers a leading zero', () => {
    const zeroLed = tokenize('05 ноль семь ноль двадцать 5').map((t) => 'zeroLed' in t && t.zeroLed)

    expect(zeroLed).toEqual([5, 7, false, false])
  })
})
