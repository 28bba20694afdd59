// What a test may look at: the codes, what is stored, and what was asked.

import * as v from 'valibot'
import { phoneNumber } from '../api/sign-in.ts'
import { Refusal } from '../http/refusal.ts'
import type { Visit } from '../http/route.ts'
import type { StoredRecord } from '../store/model.ts'
import { allSwitchesOff } from '../switches.ts'

export const CodeQuery = v.object({ phone: v.string() })
export type CodeQuery = v.InferOutput<typeof CodeQuery>

export function lastCode({ context, query }: Visit & { query: CodeQuery }): { code: string } {
  const sent = context.store.get('code', phoneNumber(query.phone))
  if (!sent) throw new Refusal(404, 'no_code', 'На этот номер код не отправляли.')

  return { code: sent.code }
}

export function state({ context }: Visit) {
  const { store } = context
  const records = store.all('record').filter(({ change }) => !change.deleted)
  return {
    users: store.all('user').map(({ id, phone, name }) => ({ id, phone, name })),
    brigades: store.all('brigade').map(({ id, name }) => ({
      id,
      name,
      members: store.find('member', 'brigadeId', id).filter(({ left }) => !left),
    })),
    projects: records.flatMap(({ id, brigadeId, change }) =>
      change.entity === 'project' ? { id, brigadeId, ...change.data } : [],
    ),
    rooms: records.flatMap(({ id, projectId, change }) =>
      change.entity === 'room' ? { id, projectId, name: change.data.room.name } : [],
    ),
    reports: records.flatMap(reportOf),
  }
}

export function log({ context }: Visit) {
  return { requests: context.log, clientErrors: context.store.all('clientError') }
}

export function reset({ context }: Visit): void {
  context.store.clear()
  context.switches = allSwitchesOff()
  context.log.length = 0
}

function reportOf({ id, change, review }: StoredRecord) {
  if (change.entity !== 'report') return []

  const { projectId, memberId, date, items } = change.data
  return { id, projectId, memberId, date, status: review.status, items }
}
