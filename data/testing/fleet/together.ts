// Brings all phones of a crew in step: no more trouble, and everybody does what the app asks them to.

import type { Fleet } from './fleet.ts'
import type { Phone } from './phone.ts'

export async function bringTogether(fleet: Fleet): Promise<void> {
  const { phones, time, service } = fleet
  service.context.switches.push = null
  for (const phone of phones) {
    const { disk, line } = phone
    Object.assign(disk, { isFull: false, isLocked: false, isSealed: false, keepsFiles: false })
    Object.assign(line, { isRough: false, speed: null })
    phone.start()
    phone.setOnline(true)
  }
  await time.pass(200_000) // the longest that a lost request may hold up a phone
  for (const phone of phones) await doAsAsked(fleet, phone)
  await time.pass(200_000)
}

async function doAsAsked(fleet: Fleet, phone: Phone): Promise<void> {
  if (phone.needsSignIn()) await fleet.during(phone.signIn())
  await fleet.during(phone.app!.layer.session.retryStorage())
  for (const { engine } of phone.desks()) void engine?.sendNow()
}
