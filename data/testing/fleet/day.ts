// One day of a crew, all of it chosen by a seed: many things happen in any order, then every phone
// comes online, and what must always hold is checked.

import { DEEDS } from './deeds.ts'
import { Fleet } from './fleet.ts'
import { PROMISES } from './promises.ts'
import { bringTogether } from './together.ts'

interface Day {
  seed: number
  /** What went wrong, a line each; none when all promises were kept. */
  failures: string[]
  /** What happened, a line each. */
  log: string[]
}

export async function liveThroughDay(seed: number): Promise<Day> {
  const fleet = new Fleet(seed)
  try {
    await fleet.gather()
    await beBusy(fleet)
    if (fleet.random.chance(0.3)) await tidyUp(fleet)
    await calmDown(fleet)
    for (const { number, holds, check } of PROMISES) {
      for (const line of await check(fleet)) fleet.fail(number, `Broken: ${holds}. ${line}`)
    }
  } catch (error) {
    fleet.fail(0, error instanceof Error ? error.stack! : String(error))
  } finally {
    fleet.close()
  }
  return { seed, failures: fleet.failures, log: fleet.log }
}

async function beBusy(fleet: Fleet): Promise<void> {
  const { random, time } = fleet
  const count = random.between(20, 200)
  let phone = fleet.phones[0]!
  for (let i = 0; i < count; i++) {
    if (random.chance(0.4)) phone = random.pick(fleet.phones)!
    const deed = random.weighted(DEEDS)
    fleet.note(`${deed.who ?? phone.owner.name}: ${deed.name}`)
    await deed.do(fleet, phone)
    const [from, to] = random.weighted(PAUSES).ms
    await time.pass(random.between(from, to))
  }
}

/** At the end of the day somebody deletes what all have seen, and some hear of it later. */
async function tidyUp(fleet: Fleet): Promise<void> {
  const { phones, random, time } = fleet
  fleet.note('all is well for a while')
  await bringTogether(fleet)
  for (const phone of phones) phone.setOnline(random.chance(0.5))
  for (const { name, do: act } of DEEDS.filter(({ name }) => name.startsWith('delete a '))) {
    fleet.note(name)
    await act(fleet, random.pick(phones)!)
  }
  await time.pass(random.between(1000, 60_000))
}

const PAUSES = [
  { weight: 5, ms: [0, 60] }, // in the middle of the write before
  { weight: 4, ms: [60, 5000] },
  { weight: 1, ms: [5000, 120_000] },
] as const

/** Everything works again, everybody does what the app asks them to, and starts it once more. */
async function calmDown(fleet: Fleet): Promise<void> {
  const { phones } = fleet
  fleet.note('all is well again')
  fleet.newer.clear() // the new version of the app reads them
  fleet.appVersion = '1.1.0'
  for (const phone of phones) phone.kill()
  await bringTogether(fleet)
  for (const phone of phones) phone.kill()
  await bringTogether(fleet)
}
