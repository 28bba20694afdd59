// The records in memory, found by id and by project.
// An edit touches a few entries, however many records the brigade has, and tells the projects whose
// records it changed from all others.

import { type LocalRecord, type PhotoRecord, projectOf } from './records.ts'

type RecordMap = Map<string, LocalRecord>

interface ProjectRecords {
  records: RecordMap
  /** The number of the last change among them. */
  version: number
}

export class RecordIndex {
  readonly #byId: RecordMap = new Map()
  readonly #byProject = new Map<string, ProjectRecords>()
  /** Live photos whose bytes the service does not have yet. */
  readonly #waitingPhotos = new Map<string, PhotoRecord>()
  /** Counts the changes of all records. */
  #version = 0

  /** Another number after each change of the project's records; without a project, of any record. */
  version(projectId?: string): number {
    return projectId === undefined ? this.#version : (this.#byProject.get(projectId)?.version ?? 0)
  }

  get(id: string): LocalRecord | undefined {
    return this.#byId.get(id)
  }

  all(): Iterable<LocalRecord> {
    return this.#byId.values()
  }

  /** The ids of all projects that have records, their own or of other kinds. */
  projectIds(): Iterable<string> {
    return this.#byProject.keys()
  }

  /** The project's own record and all that belong to it. */
  ofProject(projectId: string): Iterable<LocalRecord> {
    return this.#byProject.get(projectId)?.records.values() ?? []
  }

  waitingPhotos(): Iterable<PhotoRecord> {
    return this.#waitingPhotos.values()
  }

  set(record: LocalRecord): void {
    const { id } = record
    const projectId = projectOf(record)
    const old = this.#byId.get(id)
    if (old && projectOf(old) !== projectId) this.delete(id)

    this.#version += 1
    this.#byId.set(id, record)
    const project = this.#byProject.get(projectId)
    if (project) {
      project.records.set(id, record)
      project.version = this.#version
    } else {
      this.#byProject.set(projectId, { records: new Map([[id, record]]), version: this.#version })
    }

    const isWaiting =
      record.entity === 'photo' && record.hasLocalFile && !record.uploaded && !record.deleted
    if (isWaiting) this.#waitingPhotos.set(id, record)
    else if (old) this.#waitingPhotos.delete(id)
  }

  delete(id: string): void {
    const record = this.#byId.get(id)
    if (!record) return

    this.#byId.delete(id)
    this.#waitingPhotos.delete(id)
    this.#version += 1
    const projectId = projectOf(record)
    const project = this.#byProject.get(projectId)
    if (!project) return
    project.records.delete(id)
    project.version = this.#version
    if (project.records.size === 0) this.#byProject.delete(projectId)
  }
}
