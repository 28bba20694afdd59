import type { ElementType, WallElement } from '@crew/domain/rooms'
import { describe, expect, it } from 'vitest'
import { elementName, elementTitle } from './elements'
import { elementFields } from './fields'
import {
  fixtureElevationHint,
  ledFieldHint,
  ledWattsHint,
  lowVoltageElevationHint,
  radiatorFieldHint,
} from './hints'
import { formatPhone } from './phone'
import { dedicatedLineLabel, gangLabel, gangOptions, switchKindLabel } from './points'
import { roomKindLabel } from './rooms'
import { formatWattsPerM, parseWattsPerM } from './watts'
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

it('asks each kind of element for its own sizes', () => {
  const asked = (type: ElementType) =>
    elementFields(type).map(({ label, required }) => (required ? `${label}!` : label))

  expect(asked('window')).toEqual(['От левого угла!', 'Ширина!', 'Высота!', 'Высота подоконника!'])
  expect(asked('radiator')).toEqual(['От левого угла!', 'Ширина', 'Высота прибора', 'От пола'])
  expect(asked('riser')).toEqual(['От левого угла!', 'Диаметр'])
  expect(asked('box')).toEqual(['От левого угла!', 'Ширина!', 'Глубина (насколько выступает)!'])
  expect(asked('socket')).toEqual(['От угла до центра!', 'Высота центра от пола'])
  expect(asked('plumbing')).toEqual(['От угла до центра!', 'Высота выводов'])
  expect(asked('led')).toEqual(['От левого угла до начала!', 'Длина!', 'Высота от пола'])
})

it('tells the size that applies when a field stays empty', () => {
  expect(radiatorFieldHint('width', 'sectional')).toBe(
    'Не вписали — 80 см (10 секций по 8 см). По ширине считаем секции.',
  )
  expect(radiatorFieldHint('width', 'panel')).toBe('Не вписали — 80 см.')
  expect(ledFieldHint('elevation')).toBe(
    'От пола до ленты. Не вписали — 240 см (ниша под потолком).',
  )
  expect(ledWattsHint()).toBe(
    'Не вписали — по классу ремонта: эконом 4,8, стандарт 9,6, комфорт 14,4, элит 14,4 Вт/м.',
  )
  expect(lowVoltageElevationHint('leak_sensor')).toBe(
    'Не вписали — 4 см от пола до центра (типовая для датчика протечки).',
  )
  expect(fixtureElevationHint('sink')).toBe(
    'Не вписали — 55 см от пола до выводов (типовая для прибора).',
  )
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

it.each([
  ['  12,5 ', 12.5],
  ['5.', 5],
  ['0,05', 0.1],
  ['50,04', 50],
  ['50,05', 'invalid'],
  ['0,04', 'invalid'],
  ['0', 'invalid'],
  ['.5', 'invalid'],
  ['1e2', 'invalid'],
  ['5 Вт', 'invalid'],
  ['   ', 'empty'],
])('reads «%s» watts per metre', (text, expected) => {
  const reading = parseWattsPerM(text)
  expect(reading.kind === 'ok' ? reading.value : reading.kind).toBe(expected)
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
  expect([formatWattsPerM(4.8), formatWattsPerM(12), formatWattsPerM(undefined)]).toEqual([
    '4,8',
    '12',
    '',
  ])
})

it.each([
  ['+996555123456', '+996 555 123 456'],
  ['7 (701) 234-56-78', '+7 701 234 56 78'],
  ['+998 90 123 45 67', '+998 90 123 45 67'],
  ['', ''],
])('writes the number «%s» in groups', (text, written) => {
  expect(formatPhone(text)).toBe(written)
})
