import { expect, it } from 'vitest'
import { uuidv7, uuidv7Time } from './ids.ts'

const ones = new Uint8Array(10).fill(0xff)

it.each([
  [0, new Uint8Array(10), '00000000-0000-7000-8000-000000000000'],
  [1.9, ones, '00000000-0001-7fff-bfff-ffffffffffff'],
  [-5, ones.subarray(0, 1), '00000000-0000-7f00-8000-000000000000'],
  [2 ** 48 - 1, ones, 'ffffffff-ffff-7fff-bfff-ffffffffffff'],
])('an id of time %d carries that time, the version and the variant', (time, random, id) => {
  expect(uuidv7(time, random)).toBe(id)
})

it('ids of later milliseconds sort later and tell their time', () => {
  const times = [0, 1, 255, 2 ** 32 - 1, 2 ** 32, 1_800_000_000_000]
  const ids = times.map((time) => uuidv7(time))
  expect([...ids].sort()).toEqual(ids)
  expect(ids.map(uuidv7Time)).toEqual(times)
})
