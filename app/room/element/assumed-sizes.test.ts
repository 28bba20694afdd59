/*
 * Pins the full hint texts, in which default sizes from the domain's tables appear in centimetres,
 * so a changed default shows up here too.
 */
import { expect, it } from 'vitest'
import {
  fixtureElevationHint,
  ledFieldHint,
  ledWattsHint,
  lowVoltageElevationHint,
  radiatorFieldHint,
} from './assumed-sizes'

it('tells the size that applies when a field stays empty', () => {
  expect(radiatorFieldHint('width', 'sectional')).toBe(
    'Не вписали — 80 см (10 секций по 8 см). По ширине считаем секции.',
  )
  // Only a sectional radiator is told its number of sections: 80 cm at 8 cm each makes 10.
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
