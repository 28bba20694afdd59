import type { WallElement } from '@crew/domain/rooms'
import { describe, expect, it } from 'vitest'
import { elementName, elementTitle } from './elements'
import { formatPhone } from './phone'
import { dedicatedLineLabel, gangLabel, gangOptions, switchKindLabel } from './points'
import { roomKindLabel } from './rooms'
import { lowerFirst, plural } from './words'

describe('names of elements', () => {
  it.each<[Partial<WallElement>, string, string]>([
    [{ type: 'window' }, 'Окно', 'Окно'],
    [{ type: 'radiator', radiatorWork: 'replace' }, 'Радиатор', 'Радиатор 800 мм — замена'],
    [{ type: 'riser' }, 'Стояк', 'Стояк'],
    [{ type: 'riser', medium: 'water' }, 'Стояк воды', 'Стояк: вода'],
    [{ type: 'plumbing' }, 'Раковина', 'Сантехника: раковина'],
    [{ type: 'plumbing', fixture: 'toilet' }, 'Унитаз', 'Сантехника: унитаз'],
    [
      { type: 'plumbing', fixture: 'toilet', installation: true },
      'Унитаз на инсталляции',
      'Сантехника: унитаз на инсталляции',
    ],
    [{ type: 'lowvoltage' }, 'Слаботочная точка', 'Слаботочка: прочее'],
    [{ type: 'lowvoltage', lowVoltage: 'tv' }, 'ТВ-розетка', 'Слаботочка: ТВ'],
    [{ type: 'led' }, 'LED-лента', 'LED-лента'],
    [{ type: 'led', width: 995 }, 'LED-лента', 'LED-лента 1 м'],
    [{ type: 'led', width: 1500 }, 'LED-лента', 'LED-лента 1,5 м'],
    [{ type: 'led', width: 1235 }, 'LED-лента', 'LED-лента 1,24 м'],
  ])('%o', (fields, name, title) => {
    const element: WallElement = { id: 'e', wallId: 'w', type: 'window', ...fields }
    expect([elementName(element), elementTitle(element)]).toEqual([name, title])
  })

  it('know the toilet that no form offers', () => {
    expect([roomKindLabel('toilet'), roomKindLabel('hall'), roomKindLabel(undefined)]).toEqual([
      'Туалет',
      'Прихожая',
      undefined,
    ])
  })
})

describe('points', () => {
  it('count their places and keys', () => {
    expect(gangLabel('socket', 1)).toBe('')
    expect(gangLabel('light', 3)).toBe('')
    expect(gangLabel('switch', 4)).toBe('4 клавиши')
    expect(gangLabel('socket', 5)).toBe('5 мест')
    expect(gangLabel('lowvoltage', 2)).toBe('Двойная')
  })

  it('offer a larger frame only where the point has one', () => {
    expect(gangOptions('switch', 5)).toHaveLength(3)
    expect(gangOptions('socket', 4)).toHaveLength(4)
    expect(gangOptions('socket', 6).at(-1)).toEqual({ value: 6, label: '6 мест' })
  })

  it('name their wiring inside a sentence', () => {
    expect([switchKindLabel('two_way'), switchKindLabel(undefined)]).toEqual(['проходной', ''])
    expect([dedicatedLineLabel('warm_floor'), dedicatedLineLabel(undefined)]).toEqual([
      'линия: тёплый пол',
      '',
    ])
  })
})

it('writes words after counts and inside sentences', () => {
  const walls = (n: number) => plural(n, 'стена', 'стены', 'стен')
  expect([0, 1, 4, 11, 14, 21, 111, 104].map(walls)).toEqual([
    'стен',
    'стена',
    'стены',
    'стен',
    'стен',
    'стена',
    'стен',
    'стены',
  ])
  expect([lowerFirst('ТВ'), lowerFirst('Эконом'), lowerFirst('Я')]).toEqual(['ТВ', 'эконом', 'Я'])
})

it.each([
  ['+996555123456', '+996 555 123 456'],
  ['7 (701) 234-56-78', '+7 701 234 56 78'],
  ['+998 90 123 45 67', '+998 90 123 45 67'],
  ['', ''],
])('writes the number «%s» in groups', (text, written) => {
  expect(formatPhone(text)).toBe(written)
})
