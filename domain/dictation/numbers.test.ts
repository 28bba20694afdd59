import { describe, expect, it } from 'vitest'
import { dictationNumbers, type Token, tokenize } from './numbers.ts'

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

describe('dictationNumbers', () => {
  it('offers every length that two numbers may mean', () => {
    const { mm, plain } = dictationNumbers('Стена 2 45')

    expect(plain).toEqual(new Set([2, 45, 4, 5]))
    expect(mm).toEqual(new Set([2000, 20, 2, 2450, 2045, 45000, 450, 45, 5000, 50, 5]))
  })

  it.each([
    ['первая стена метр двадцать', 1200],
    ['стена 2 050', 2050],
    ['2 метра 5', 2050],
    ['два триста', 2300],
    ['2, 70', 2700],
  ])('hears a length in "%s"', (text, length) => {
    expect(dictationNumbers(text).mm).toContain(length)
  })

  it('counts ordinals, corner words and frames as numbers', () => {
    const { plain } = dictationNumbers('третий угол прямой, пятый внутренний, двойная розетка')

    expect(plain).toEqual(new Set([3, 90, 5, 270, 2]))
  })
})
