// The loss of what the service has taken since its backup.

import { compareTimestamps } from '../../db/records.ts'
import type { Fleet } from './fleet.ts'
import type { Phone } from './phone.ts'
import { bringTogether } from './together.ts'

/**
 * Every phone is in step with the service at that moment, so that each notices the loss before others
 * have filled the gap: a phone knows it only by a lower revision than it has seen.
 */
export async function restoreBackup(fleet: Fleet): Promise<void> {
  const { phones, time, backup, service, brigadeId } = fleet
  if (!backup) return
  await bringTogether(fleet)
  const reached = service.context.store.get('brigade', brigadeId)?.lastRevision
  const isInStep = (phone: Phone) =>
    phone.desks().some((desk) => desk.brigadeId === brigadeId && desk.db.lastRevision() === reached)
  if (!phones.every(isInStep)) return
  noteLost(fleet)
  fleet.isRestored = true
  for (const { line } of phones) {
    line.holdPushesUntil = time.now() + 5000
    line.served.length = 0 // what was taken before is lost: taking it again would change something
  }
  backup.restore()
  for (const phone of phones) phone.app?.layer.sync.syncNow()
  await time.pass(60_000)
}

function noteLost({ phones, service, lostWithDisk }: Fleet): void {
  const databases = phones.flatMap((phone) => phone.desks().map(({ db }) => db))
  for (const { id, change } of service.context.store.all('record')) {
    const isHeld = databases.some((db) => {
      const own = db.get(id)
      return own && compareTimestamps(own.updatedAt, change.updatedAt) >= 0
    })
    if (!isHeld) lostWithDisk.set(id, change.updatedAt)
  }
}
