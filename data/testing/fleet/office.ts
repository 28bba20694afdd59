// What the office does on the web while the crew is on site: who may see what, archived projects,
// reviews. It also keeps in mind what the checks must know of it.

import { liveRecordsOf } from '@crew/service/store/records'
import type { Fleet } from './fleet.ts'
import { noteHidden } from './hidden.ts'

/** Lets a master see all projects, or some of them. */
export async function changeRights(fleet: Fleet, phone: string): Promise<void> {
  const { random, brigadeId } = fleet
  const projects = liveRecordsOf(fleet.service.context.store, brigadeId, 'project')
  const projectIds = projects.map(({ id }) => id).filter(() => random.chance(0.5))
  const role = random.chance(0.1) ? 'foreman' : 'master'
  const rights = { allProjects: random.chance(0.4), projectIds, role }
  await fleet.service.dev('POST', '/members', { brigadeId, phone, ...rights })
  noteHidden(fleet, fleet.brigadeId, phone)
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
