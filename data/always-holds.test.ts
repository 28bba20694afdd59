// What must always hold, however the day went: a few days of a crew and a few killed processes.
// `npm run prove` lives through thousands of them.

import { expect, it } from 'vitest'
import { liveThroughDay } from './testing/fleet/day.ts'
import { Random } from './testing/fleet/random.ts'
import { killWriters } from './testing/kills/kill.ts'

it.each([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12])('keeps its promises on day %i', async (seed) => {
  const { failures } = await liveThroughDay(seed)
  expect(failures, `npm run prove -- --day ${seed} tells how it went`).toEqual([])
})

it.concurrent.each([1, 2, 3])('loses nothing when it is killed (series %i)', async (seed) => {
  expect(await killWriters(2, new Random(seed))).toEqual([])
})
