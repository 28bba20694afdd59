// Who may call a route. Each kind of route below lets in fewer callers and tells its handler more.
// "brigade_not_found" is said here only: the app answers it by wiping that brigade.

import { createHash } from 'node:crypto'
import { memberId, seesProject } from '../store/members.ts'
import type { Member, Session, StoredBrigade, StoredUser } from '../store/model.ts'
import { liveRecord, type RecordOf } from '../store/records.ts'
import { mediaType } from './bodies.ts'
import { Refusal } from './refusal.ts'
import { routesFor, type Visit } from './route.ts'

export interface UserCall extends Visit {
  user: StoredUser
  session: Session
}

export interface BrigadeCall extends UserCall {
  brigade: StoredBrigade
  member: Member
}

export interface ProjectCall extends BrigadeCall {
  project: RecordOf<'project'>
}

export const forAnybody = routesFor(enterOwnPage)
export const forUsers = routesFor(enterAsUser)
export const forMembers = routesFor(enterBrigade)
export const forProjects = routesFor(enterProject)

export function tokenHash(token: string): string {
  return createHash('sha256').update(token).digest('hex')
}

export function unauthorized(): Refusal {
  return new Refusal(401, 'unauthorized', 'Нужно войти.')
}

/**
 * Who needs no session must at least not be a page of another site: a browser sends such a page's
 * plain text here without asking, but not its JSON.
 */
function enterOwnPage(visit: Visit): Visit {
  const { request } = visit
  const hasBody = request.method === 'POST' && request.headers['content-length'] !== '0'
  if (hasBody && mediaType(request) !== 'application/json') {
    throw new Refusal(415, 'json_only', 'Нужен Content-Type: application/json.')
  }
  return visit
}

function enterAsUser(visit: Visit): UserCall {
  const { context, request } = visit
  const token = /^Bearer (.+)$/.exec(request.headers.authorization ?? '')?.[1]
  const session = token && context.store.get('session', tokenHash(token))
  const user = session && context.store.get('user', session.userId)
  if (!user) throw unauthorized()

  return { ...visit, user, session }
}

function enterBrigade(visit: Visit): BrigadeCall {
  const call = enterAsUser(visit)
  const { store } = visit.context
  const brigade = store.get('brigade', visit.params.brigade)
  const member = brigade && store.get('member', memberId(brigade.id, call.user.id))
  if (!member || member.left) {
    throw new Refusal(404, 'brigade_not_found', 'Вы больше не в этой бригаде.')
  }
  return { ...call, brigade, member }
}

function enterProject(visit: Visit): ProjectCall {
  const call = enterBrigade(visit)
  return { ...call, project: projectFor(call, visit.params.project) }
}

/** The project, if it exists and the member may see it. */
export function projectFor(call: BrigadeCall, projectId: string): RecordOf<'project'> {
  const project = liveRecord(call.context.store, call.brigade.id, 'project', projectId)
  if (!project || !seesProject(call.member, projectId)) {
    throw new Refusal(404, 'project_not_found', 'Объект не найден.')
  }
  return project
}
