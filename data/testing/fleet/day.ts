// One day of a crew, all of it chosen by a seed: many things happen in any order, then every phone
// comes online, and what must always hold is checked.

import { DEEDS } from './deeds.ts'
import { Fleet } from './fleet.ts'
import type { Phone } from './phone.ts'
import { PROMISES } from './promises.ts'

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

const PAUSES = [
  { weight: 5, ms: [0, 60] }, // in the middle of the write before
  { weight: 4, ms: [60, 5000] },
  { weight: 1, ms: [5000, 120_000] },
] as const

/** Everything works again, everybody does what the app asks them to, and starts it once more. */
async function calmDown(fleet: Fleet): Promise<void> {
  const { phones, time, service } = fleet
  fleet.note('all is well again')
  service.context.switches.push = null
  for (const { disk, line } of phones) {
    Object.assign(disk, { isFull: false, isLocked: false, isSealed: false, keepsFiles: false })
    line.isRough = false
  }
  for (let start = 1; start <= 2; start++) {
    for (const phone of phones) {
      phone.start()
      phone.setOnline(true)
    }
    await time.pass(200_000) // the longest that a lost request may hold up a phone
    for (const phone of phones) await doAsAsked(fleet, phone)
    await time.pass(200_000)
    if (start === 1) for (const phone of phones) phone.kill()
  }
}

async function doAsAsked(fleet: Fleet, phone: Phone): Promise<void> {
  if (phone.needsSignIn()) await fleet.during(phone.signIn())
  await fleet.during(phone.app!.layer.session.retryStorage())
  for (const { engine } of phone.desks()) void engine?.sendNow()
}
