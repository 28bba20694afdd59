import { describe, expect, it } from 'vitest'
import { formatMetres, formatMm, lengthError, MAX_LENGTH_MM, parseLength } from './lengths'

describe('parseLength', () => {
  it.each([
    ['3,20', 3200, 'm'],
    ['3.2', 3200, 'm'],
    ['320', 3200, 'cm'],
    ['3200', 3200, 'mm'],
    ['9', 9000, 'm'],
    ['10', 100, 'cm'],
    ['499', 4990, 'cm'],
    ['500', 500, 'mm'],
    ['12,5 см', 125, 'cm'],
    ['2,7 М', 2700, 'm'],
    ['45 mm', 45, 'mm'],
    ['1 200', 1200, 'mm'],
    ['1\u00a0200', 1200, 'mm'],
    ['3,', 3000, 'm'],
    ['0', 0, 'm'],
    ['100000', 100_000, 'mm'],
  ])('reads «%s» as %i mm', (text, mm, unit) => {
    expect(parseLength(text)).toEqual({ kind: 'ok', mm, unit })
  })

  it.each(['100001', '101 м', '-5', ',5', '3,2,1', '3 м 20', 'три', `${'9'.repeat(400)}`])(
    'refuses «%s»',
    (text) => {
      expect(parseLength(text)).toEqual({ kind: 'invalid' })
    },
  )

  it.each([MAX_LENGTH_MM, 140])(
    'reads back every length that it wrote, with %i at most',
    (largest) => {
      for (let mm = 0; mm <= MAX_LENGTH_MM; mm++) {
        const reading = parseLength(formatMm(mm), largest)
        if (reading.kind !== 'ok' || reading.mm !== mm)
          expect.fail(`${mm} came back as ${formatMm(mm)}`)
      }
    },
  )

  it('takes an empty text for no length', () => {
    expect(formatMm(undefined)).toBe('')
    expect(parseLength('  ')).toEqual({ kind: 'empty' })
  })
})

it('writes metres for sentences', () => {
  expect([0, 2700, 3200, 12_345].map(formatMetres)).toEqual([
    '0,00 м',
    '2,70 м',
    '3,20 м',
    '12,35 м',
  ])
})

it('refuses zero only where a size must be positive', () => {
  expect(lengthError(parseLength('0'), true)).toBe('Должно быть больше нуля')
  expect(lengthError(parseLength('0'), false)).toBeNull()
  expect(lengthError(parseLength(''), true)).toBeNull()
})
