// The records in memory, found by id and by project.
// An edit touches a few entries, however many records the brigade has, and tells the projects whose
// records it changed from all others.

import { type LocalRecord, type PhotoRecord, projectOf } from './records.ts'

type RecordMap = Map<string, LocalRecord>

export class RecordIndex {
  readonly #byId: RecordMap = new Map()
  readonly #byProject = new Map<string, RecordMap>()
  /** Live photos whose bytes the service does not have yet. */
  readonly #waitingPhotos = new Map<string, PhotoRecord>()
  /** Changes are numbered; each project has the number of its last one. */
  readonly #lastChanges = new Map<string, number>()
  #lastChange = 0

  /** Another number after each change of the project's records; without a project, of any record. */
  version(projectId?: string): number {
    return projectId === undefined ? this.#lastChange : (this.#lastChanges.get(projectId) ?? 0)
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
    return this.#byProject.get(projectId)?.values() ?? []
  }

  waitingPhotos(): Iterable<PhotoRecord> {
    return this.#waitingPhotos.values()
  }

  set(record: LocalRecord): void {
    const { id } = record
    const projectId = projectOf(record)
    const old = this.#byId.get(id)
    if (old && projectOf(old) !== projectId) this.delete(id)

    this.#noteChange(projectId)
    this.#byId.set(id, record)
    const inProject = this.#byProject.get(projectId)
    if (inProject) inProject.set(id, record)
    else this.#byProject.set(projectId, new Map([[id, record]]))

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
    const projectId = projectOf(record)
    this.#noteChange(projectId)
    const inProject = this.#byProject.get(projectId)
    inProject?.delete(id)
    if (inProject?.size === 0) this.#byProject.delete(projectId)
  }

  #noteChange(projectId: string): void {
    this.#lastChange += 1
    this.#lastChanges.set(projectId, this.#lastChange)
  }
}
