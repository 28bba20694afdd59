// Making a brigade and leaving one. Members are otherwise managed by the foreman on the web.

import { randomUUID } from 'node:crypto'
import type {
  CreateBrigadeBody,
  CreateBrigadeResponse,
  MyBrigade,
} from '@crew/domain/records/account'
import type { Currency, Region } from '@crew/domain/records/money'
import { type Context, isoNow } from '../context.ts'
import type { BrigadeCall, UserCall } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import { saveMember } from '../store/members.ts'
import type { Member, StoredBrigade } from '../store/model.ts'

/** In the order of joining. */
export function myBrigades({ store }: Context, userId: string): MyBrigade[] {
  // Leaving only flags the member record, so it is still found by its user and has to be filtered
  // out here.
  return store
    .find('member', 'userId', userId)
    .filter(({ left }) => !left)
    .flatMap((member) => {
      // A membership whose brigade is not in the store is skipped through the empty array, so one
      // stray record does not fail the whole list.
      const brigade = store.get('brigade', member.brigadeId)
      return brigade ? [viewOf(brigade, member)] : []
    })
}

export function createBrigade({
  context,
  user,
  body,
}: UserCall & { body: CreateBrigadeBody }): CreateBrigadeResponse {
  const { store, now } = context
  const brigade: StoredBrigade = {
    id: randomUUID(),
    name: body.name,
    ...homeOf(user.phone),
    createdAt: isoNow(context),
    // Above every revision that a phone may know from before the data folder was emptied.
    lastRevision: now(),
    showMemberEarnings: false,
    siteSteps: [],
    onboardingDismissed: false,
  }
  store.put('brigade', brigade)
  // The maker is the first member and its foreman. With allProjects true the list of single
  // projects can stay empty.
  saveMember(store, brigade.id, user.id, { role: 'foreman', allProjects: true, projectIds: [] })

  return { brigade: viewOf(brigade, { role: 'foreman', allProjects: true }) }
}

export function leaveBrigade({ context, params, member }: BrigadeCall): void {
  // The role is looked at before the path, so a foreman gets this 409 whichever user the path
  // names.
  if (member.role === 'foreman') {
    throw new Refusal(409, 'last_foreman', 'Бригадир не может выйти из бригады.')
  }
  // Past the first check the caller is not a foreman, and may name nobody but themselves.
  if (params.user !== member.userId) {
    throw new Refusal(403, 'foreman_only', 'Убрать другого мастера может только бригадир.')
  }
  // The record is kept with its role and projects. The flag alone takes the brigade out of
  // myBrigades.
  context.store.put('member', { ...member, left: true })
}

function viewOf(
  brigade: StoredBrigade,
  { role, allProjects }: Pick<Member, 'role' | 'allProjects'>,
): MyBrigade {
  const { id, name, region, currency, createdAt, showMemberEarnings } = brigade
  return { id, name, region, currency, createdAt, role, allProjects, showMemberEarnings }
}

/**
 * Only the beginning of the number counts. Whatever matches neither pattern falls through to
 * Russia and roubles, numbers of other countries included.
 */
function homeOf(phone: string): { region: Region; currency: Currency } {
  if (phone.startsWith('+996')) return { region: 'KG', currency: 'KGS' }
  // Two countries share +7, so the digit after it decides: +77 and +76 give KZ, while +79 goes on
  // to the last line.
  if (/^\+7[67]/.test(phone)) return { region: 'KZ', currency: 'KZT' }
  return { region: 'RU', currency: 'RUB' }
}
