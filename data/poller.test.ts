/*
 * Drives one `Poller` on a fake clock, with runs that last until the test calls `finish`, and
 * compares their start times.
 */
import { expect, it } from 'vitest'
import { Poller } from './poller.ts'
import { FakeClock, settle } from './testing/fake-clock.ts'

it('runs once at a time, folds what is asked meanwhile, and keeps an earlier plan', async () => {
  const clock = new FakeClock(0)
  const starts: number[] = []
  let finish = () => {}
  const poller = new Poller({
    clock,
    run: async () => {
      starts.push(clock.now())
      await new Promise<void>((resolve) => {
        finish = resolve
      })
      return 1000
    },
  })
  poller.tick()
  poller.tick()
  poller.tick()
  expect(starts).toEqual([0])
  finish()
  await settle()
  expect(starts).toEqual([0, 0])

  // Planned during the second run, so the 1000 which that run returns does not replace it.
  poller.tickIn(300)
  finish()
  await clock.pass(300)
  expect(starts).toEqual([0, 0, 300])
  finish()
  await clock.pass(1000)
  expect(starts).toEqual([0, 0, 300, 1300])

  // The fourth run is still open; its 1000 must plan nothing any more.
  poller.stop()
  finish()
  poller.tick()
  await clock.pass(10_000)
  expect(starts).toHaveLength(4)
})
