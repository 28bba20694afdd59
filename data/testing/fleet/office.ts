// What the office does on the web while the crew is on site: who may see what, archived projects,
// reviews. It also keeps in mind what the checks must know of it.

import { memberId, seesProject } from '@crew/service/store/members'
import type { Member } from '@crew/service/store/model'
import { liveRecordsOf } from '@crew/service/store/records'
import type { Store } from '@crew/service/store/store'
import type { Fleet } from './fleet.ts'

/** Lets a master see all projects, or some of them. */
export async function changeRights(fleet: Fleet, phone: string): Promise<void> {
  const { random, brigadeId } = fleet
  const projects = liveRecordsOf(fleet.service.context.store, brigadeId, 'project')
  const projectIds = projects.map(({ id }) => id).filter(() => random.chance(0.5))
  const role = random.chance(0.1) ? 'foreman' : 'master'
  const rights = { allProjects: random.chance(0.4), projectIds, role }
  await fleet.service.dev('POST', '/members', { brigadeId, phone, ...rights })
  noteHidden(fleet, phone)
}

/** Takes a master out of the brigade; the next change of rights brings them back. */
export async function removeMember({ service, brigadeId }: Fleet, phone: string): Promise<void> {
  await service.dev('DELETE', '/members', { brigadeId, phone })
}

export async function archiveProject({ service, random, brigadeId }: Fleet): Promise<void> {
  const project = random.pick(liveRecordsOf(service.context.store, brigadeId, 'project'))
  if (!project) return
  const archived = random.chance(0.5)
  await service.dev('POST', '/archive', { projectId: project.id, archived })
}

export async function reviewReport(fleet: Fleet): Promise<void> {
  const { service, random, brigadeId, settledReports } = fleet
  const report = random.pick(liveRecordsOf(service.context.store, brigadeId, 'report'))
  if (!report) return
  const status = random.pick(['confirmed', 'returned', 'submitted'] as const)
  await service.dev('POST', '/review', { reportId: report.id, status })
  if (status === 'confirmed') settledReports.add(report.id)
}

function noteHidden({ service, brigadeId, hidden }: Fleet, phone: string): void {
  const { store } = service.context
  const member = memberOf(store, brigadeId, phone)
  if (!member) return
  for (const { change, projectId } of store.find('record', 'brigadeId', brigadeId)) {
    const isHidden = change.entity === 'project' && !seesProject(member, projectId)
    if (isHidden) hidden.add(`${member.userId} ${projectId}`)
  }
}

/** Whether the user can't see the project, or couldn't at some time. */
export function wasHidden(
  { service, hidden }: Pick<Fleet, 'service'> & { hidden: ReadonlySet<string> },
  brigadeId: string,
  phone: string,
  projectId: string,
): boolean {
  const member = memberOf(service.context.store, brigadeId, phone)
  if (!member || !seesProject(member, projectId)) return true
  return hidden.has(`${member.userId} ${projectId}`)
}

function memberOf(store: Store, brigadeId: string, phone: string): Member | undefined {
  const user = store.all('user').find((one) => one.phone === phone)
  return user && store.get('member', memberId(brigadeId, user.id))
}
