// Projects: one flat or house that a brigade works on.

import type { ProjectData } from '@crew/domain/records/sync'
import type { LocalDb } from '../db/local-db.ts'
import { uuidv7 } from '../ids.ts'

/** What the project form holds. */
type ProjectFields = Pick<ProjectData, 'name' | 'address' | 'clientName' | 'clientPhone'>

export function createProject(db: LocalDb, fields: ProjectFields): string {
  const id = uuidv7(db.clock.now())
  db.put('project', id, cleaned(fields))
  return id
}

export function updateProject(db: LocalDb, id: string, fields: ProjectFields): void {
  const isSample = db.getLive('project', id)?.data.sample
  db.put('project', id, { ...cleaned(fields), ...(isSample && { sample: true }) })
}

/**
 * Deletes a project with its photos and rooms, all in one tick, so that no restart finds half of it.
 * The service may keep the project: photos lose their files only when it has taken the deletion.
 * Reports stay with the service: they are pay. One that is not sent yet waits here until it is.
 */
export function deleteProject(db: LocalDb, projectId: string): void {
  const contents = [...db.photos({ projectId }), ...db.rooms(projectId)]
  for (const { id } of contents) db.remove(id, { withProject: true })
  const sentReports = db.reports(projectId).filter(({ id }) => !db.outboxEntry(id))
  db.forget(sentReports.map(({ id }) => id))
  db.remove(projectId)
}

function cleaned({ name, address, clientName, clientPhone }: ProjectFields): ProjectData {
  const optional = Object.entries({ address, clientName, clientPhone })
    .map(([field, text]) => [field, text?.trim()])
    .filter(([, text]) => text)
  return { name: name.trim(), ...Object.fromEntries(optional) }
}
