/*
 * Covers the life of an error id: made from bytes, read back from typing, joined to a message and
 * cut out again. The last table reads the header that names a client and its version.
 */
import { describe, expect, it } from 'vitest'
import {
  formatErrorId,
  normalizeErrorId,
  parseAppInfo,
  splitErrorCode,
  withErrorCode,
} from './ids.ts'

describe('error ids', () => {
  it('are made of eight random bytes', () => {
    // Each byte is taken modulo 32, so 32 gives "0" again and 255 gives "Z", as 31 does; the ninth
    // byte is ignored.
    expect(formatErrorId(new Uint8Array([0, 9, 10, 31, 32, 255, 18, 27, 99]))).toBe('09AZ0ZJV')
    expect(() => formatErrorId(new Uint8Array(7))).toThrow('нужно не меньше 8 случайных байт')
  })

  it.each([
    [' 7k2m-9qxz ', '7K2M9QXZ'],
    ['ol1i 0000', '01110000'],
    ['7K2M9QXU', null],
    ['7K2M9QX', null],
    ['7K2M9QXZZ', null],
  ])('read from what a user typed: %j', (typed, id) => {
    expect(normalizeErrorId(typed)).toBe(id)
  })

  it.each([
    ['Нет места', 'Нет места. Код ошибки: 7K2M9QXZ'],
    [' Нет места! ', 'Нет места! Код ошибки: 7K2M9QXZ'],
    ['', 'Код ошибки: 7K2M9QXZ'],
  ])('stand at the end of a text: %j', (text, whole) => {
    expect(withErrorCode(text, '7K2M9QXZ')).toBe(whole)
    expect(splitErrorCode(whole).code).toBe('7K2M9QXZ')
  })

  it('are cut out of the middle of a text, and missed where there is none', () => {
    // One full stop right after the id is dropped with it, but the space that follows stays.
    expect(splitErrorCode('Сбой. Код ошибки: 7K2M9QXZ. Повторите.')).toEqual({
      before: 'Сбой.',
      code: '7K2M9QXZ',
      after: ' Повторите.',
    })
    expect(splitErrorCode('Код ошибки: нет')).toEqual({
      before: 'Код ошибки: нет',
      code: null,
      after: '',
    })
    expect(withErrorCode(' Сбой ')).toBe('Сбой')
  })
})

describe('parseAppInfo', () => {
  // "windows" has the right form but is no known platform; "Android" fails because case matters.
  it.each([
    ['android/1.4.0', { platform: 'android', version: '1.4.0' }],
    [' mobile-web/2.0.0-rc.1+5 ', { platform: 'mobile-web', version: '2.0.0-rc.1+5' }],
    ['Android/1.4.0', null],
    ['windows/1.4.0', null],
    [`ios/${'1'.repeat(65)}`, null],
    ['ios/1.4.0 beta', null],
    [undefined, null],
  ])('reads %j', (value, info) => {
    expect(parseAppInfo(value)).toEqual(info)
  })
})
