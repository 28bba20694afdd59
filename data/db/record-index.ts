// The records in memory, found by id, by kind and by project.
// An edit touches a few entries, however many records the brigade has.

import type { SyncEntity } from '@crew/domain'
import { type LocalRecord, type PhotoRecord, projectOf, type RecordByEntity } from './records.ts'

type RecordMap<Row = LocalRecord> = Map<string, Row>

export class RecordIndex {
  readonly #byId: RecordMap = new Map()
  readonly #byEntity: { [Entity in SyncEntity]: RecordMap<RecordByEntity[Entity]> } = {
    project: new Map(),
    room: new Map(),
    photo: new Map(),
    report: new Map(),
  }
  readonly #byProject = new Map<string, RecordMap>()
  /** Live photos whose bytes the service does not have yet. */
  readonly #waitingPhotos: RecordMap<PhotoRecord> = new Map()

  get(id: string): LocalRecord | undefined {
    return this.#byId.get(id)
  }

  all(): Iterable<LocalRecord> {
    return this.#byId.values()
  }

  ofEntity<Entity extends SyncEntity>(entity: Entity): Iterable<RecordByEntity[Entity]> {
    return this.#byEntity[entity].values()
  }

  ofProject(projectId: string): Iterable<LocalRecord> {
    return this.#byProject.get(projectId)?.values() ?? []
  }

  waitingPhotos(): Iterable<PhotoRecord> {
    return this.#waitingPhotos.values()
  }

  set(record: LocalRecord): void {
    const { id } = record
    const old = this.#byId.get(id)
    if (old && (old.entity !== record.entity || projectOf(old) !== projectOf(record))) {
      this.delete(id)
    }

    this.#byId.set(id, record)
    // The map of a record's own kind takes it; the compiler cannot tie the two together.
    const sameKind: RecordMap = this.#byEntity[record.entity] as RecordMap
    sameKind.set(id, record)

    const projectId = projectOf(record)
    const inProject = this.#byProject.get(projectId)
    if (inProject) inProject.set(id, record)
    else this.#byProject.set(projectId, new Map([[id, record]]))

    if (record.entity !== 'photo') return
    if (record.hasLocalFile && !record.uploaded && !record.deleted) {
      this.#waitingPhotos.set(id, record)
    } else {
      this.#waitingPhotos.delete(id)
    }
  }

  delete(id: string): void {
    const record = this.#byId.get(id)
    if (!record) return

    this.#byId.delete(id)
    this.#byEntity[record.entity].delete(id)
    this.#waitingPhotos.delete(id)
    const inProject = this.#byProject.get(projectOf(record))
    inProject?.delete(id)
    if (inProject?.size === 0) this.#byProject.delete(projectOf(record))
  }
}
