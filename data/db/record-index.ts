// The records in memory, found by id, and by project and kind.
// An edit touches a few entries, however many records the brigade has, and tells the lists that it
// changed from all others: no list of photos is made anew for an edited room.

import type { SyncEntity } from '@crew/domain/records/sync'
import { type LocalRecord, type PhotoRecord, projectOf, type RecordByEntity } from './records.ts'

/** The records of one kind in one project. */
interface Group {
  records: Map<string, LocalRecord>
  /** The number of the last change among them. */
  version: number
}

type ProjectGroups = Map<SyncEntity, Group>

export class RecordIndex {
  readonly #byId = new Map<string, LocalRecord>()
  readonly #byProject = new Map<string, ProjectGroups>()
  /** Live photos whose bytes the service does not have yet. */
  readonly #waitingPhotos = new Map<string, PhotoRecord>()
  /** The number of the last change of each kind. */
  readonly #versions = new Map<SyncEntity, number>()
  #changes = 0

  /** Another number after each change of such records in the project; without a project, anywhere. */
  version(entity: SyncEntity, projectId?: string): number {
    if (projectId === undefined) return this.#versions.get(entity) ?? 0
    return this.#byProject.get(projectId)?.get(entity)?.version ?? 0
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

  /** Deleted ones too. */
  ofProject<Entity extends SyncEntity>(
    entity: Entity,
    projectId: string,
  ): Iterable<RecordByEntity[Entity]> {
    const group = this.#byProject.get(projectId)?.get(entity)
    return (group?.records.values() ?? []) as Iterable<RecordByEntity[Entity]>
  }

  waitingPhotos(): Iterable<PhotoRecord> {
    return this.#waitingPhotos.values()
  }

  set(record: LocalRecord): void {
    const { id, entity } = record
    const projectId = projectOf(record)
    const old = this.#byId.get(id)
    if (old && (old.entity !== entity || projectOf(old) !== projectId)) this.delete(id)

    this.#byId.set(id, record)
    const group = this.#groupOf(entity, projectId)
    group.records.set(id, record)
    this.#note(entity, group)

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
    const { entity } = record
    const group = this.#groupOf(entity, projectOf(record))
    group.records.delete(id)
    this.#note(entity, group)
  }

  #groupOf(entity: SyncEntity, projectId: string): Group {
    let groups = this.#byProject.get(projectId)
    if (!groups) {
      groups = new Map()
      this.#byProject.set(projectId, groups)
    }
    let group = groups.get(entity)
    if (!group) {
      group = { records: new Map(), version: 0 }
      groups.set(entity, group)
    }
    return group
  }

  #note(entity: SyncEntity, group: Group): void {
    this.#changes += 1
    group.version = this.#changes
    this.#versions.set(entity, this.#changes)
  }
}
