// The storage of each brigade on this phone: one database and three folders of its own, so that
// brigades never mix and one that the user leaves can be wiped alone.

import { systemClock } from '../clock.ts'
import type { DamagedRow } from '../db/changes.ts'
import { LocalDb } from '../db/local-db.ts'
import { SqliteStore } from '../db/sqlite-store.ts'
import { reportUnexpected } from '../errors.ts'
import type { Clock, Device, Folder } from '../ports.ts'
import { FolderDownloads } from './downloads.ts'
import {
  type BrigadeFiles,
  FolderFiles,
  idInName,
  PHOTO_EXTENSIONS,
  VOICE_EXTENSIONS,
} from './files.ts'
import { RemotePhotos } from './remote-photos.ts'
import { UnwipedBrigades } from './unwiped.ts'

export interface StorageBundle {
  brigadeId: string
  db: LocalDb
  /** Photos taken or picked on this phone. Removing one also drops its downloaded copy. */
  files: BrigadeFiles
  voiceFiles: BrigadeFiles
  /** Photos of other phones. */
  remotePhotos: RemotePhotos
  /** Settles when the database has been read; rejects when it cannot be opened. */
  ready: Promise<void>
}

/** The id becomes the name of a file and of folders, so it may not lead anywhere else. */
const BRIGADE_ID = /^[\w-]+$/

type StorageDevice = Pick<Device, 'sql' | 'folders' | 'secureStore'>

interface Options {
  clock?: Clock
  /** Told of rows that could not be read and are set aside. */
  onDamaged?: (rows: DamagedRow[]) => void
}

export class BrigadeStores {
  readonly #device: StorageDevice
  readonly #options: Options
  readonly #bundles = new Map<string, StorageBundle>()
  /** The latest wipe of each brigade: its next bundle opens after it. */
  readonly #wipes = new Map<string, Promise<void>>()
  readonly #unwiped: UnwipedBrigades
  #activeId: string | null = null

  constructor(device: StorageDevice, options: Options = {}) {
    this.#device = device
    this.#unwiped = new UnwipedBrigades(device.secureStore)
    this.#options = options
  }

  /** The brigade's storage, opened on first use and the same until it is wiped. */
  of(brigadeId: string): StorageBundle {
    const open = this.#bundles.get(brigadeId)
    if (open) return open

    const bundle = this.#open(brigadeId)
    this.#bundles.set(brigadeId, bundle)
    return bundle
  }

  /** False for an id under which nothing can be stored. */
  accepts(brigadeId: string): boolean {
    return BRIGADE_ID.test(brigadeId)
  }

  /** False once the bundle was wiped or replaced. */
  isOpen(bundle: StorageBundle): boolean {
    return this.#bundles.get(bundle.brigadeId) === bundle
  }

  setActive(brigadeId: string | null): void {
    this.#activeId = brigadeId
  }

  /** The storage of the brigade that the user works in; null when none is chosen. */
  active(): StorageBundle | null {
    return this.#activeId === null ? null : this.of(this.#activeId)
  }

  /** Waits for a brigade's data; gives the text to show when they cannot be opened. */
  async whyClosed(brigadeId: string): Promise<string | null> {
    try {
      await this.of(brigadeId).ready
      return null
    } catch (error) {
      const reason = error instanceof Error ? error.message : String(error)
      return `Не удалось открыть данные на телефоне: ${reason}`
    }
  }

  /** Opens a brigade's storage anew, after its database could not be opened. */
  async reopen(brigadeId: string): Promise<void> {
    const bundle = this.of(brigadeId)
    await bundle.ready.catch(async () => {
      await bundle.db.close()
      this.#bundles.delete(brigadeId)
    })
  }

  /**
   * Wipes all that the phone holds of a brigade. When something cannot be deleted, the brigade stays
   * closed until `finishWipes` has deleted it. Never rejects. One at a time.
   */
  async drop(brigadeId: string): Promise<void> {
    if (!this.accepts(brigadeId)) return // nothing was ever stored under it
    const wipe = this.#wipe(this.of(brigadeId))
    this.#bundles.delete(brigadeId)
    this.#wipes.set(brigadeId, wipe)
    await wipe
  }

  /** Deletes what could not be deleted before, in this run of the app or in the last one. */
  async finishWipes(): Promise<void> {
    const none: string[] = []
    const ids = await this.#unwiped.ids().catch(() => none) // unknown: then nothing opens either
    for (const brigadeId of [...ids]) await this.drop(brigadeId)
  }

  async #wipe(bundle: StorageBundle): Promise<void> {
    const { brigadeId, db, files, voiceFiles, remotePhotos, ready } = bundle
    await ready.catch(() => {}) // a file that cannot be opened can still be deleted
    const steps = [db.clear(), files.clear(), voiceFiles.clear(), remotePhotos.clear()]
    const results = await Promise.allSettled(steps)
    const isAllGone = results.every(({ status }) => status === 'fulfilled')
    await this.#unwiped.note(brigadeId, isAllGone)
  }

  #open(brigadeId: string): StorageBundle {
    if (!this.accepts(brigadeId)) throw new Error(`непригодный номер бригады «${brigadeId}»`)

    const { clock = systemClock, onDamaged } = this.#options
    const { sql, folders } = this.#device
    const photoFolder = folders.open('documents', ['photos', brigadeId])
    const voiceFolder = folders.open('documents', ['voice', brigadeId])
    const downloadFolder = folders.open('cache', ['photo-cache', brigadeId])

    const db = new LocalDb(new SqliteStore(sql, `tevlan-${brigadeId}.db`), clock)
    const remotePhotos = new RemotePhotos(new FolderDownloads(downloadFolder), clock)
    const photoFiles = new FolderFiles(photoFolder, PHOTO_EXTENSIONS)

    const load = async () => {
      await this.#wipes.get(brigadeId)
      const unwiped = await this.#unwiped.ids()
      if (unwiped.has(brigadeId)) throw new Error('прежние данные ещё не удалены')
      const damaged = await db.init()
      if (damaged.length > 0) onDamaged?.(damaged)
      void remotePhotos.prune(new Set(db.live('photo').map(({ id }) => id)))
      void findUnsentPhotos(db, photoFolder).catch(reportUnexpected)
    }
    const ready = load()
    ready.catch(() => {}) // whoever needs the data looks at `ready` itself

    return {
      brigadeId,
      db,
      files: {
        save: (id, source) => photoFiles.save(id, source),
        payload: (id, contentType) => photoFiles.payload(id, contentType),
        displayUri: (id) => photoFiles.displayUri(id),
        clear: () => photoFiles.clear(),
        async remove(id) {
          await photoFiles.remove(id)
          await remotePhotos.forget(id)
        },
      },
      voiceFiles: new FolderFiles(voiceFolder, VOICE_EXTENSIONS),
      remotePhotos,
      ready,
    }
  }
}

/**
 * Photos whose files are here though their records do not say so: a damaged record was read again
 * from the service, which does not have the bytes yet.
 */
async function findUnsentPhotos(db: LocalDb, folder: Folder): Promise<void> {
  for (const name of await folder.names()) {
    const photo = db.getLive('photo', idInName(name))
    if (photo && !photo.uploaded && !photo.hasLocalFile) {
      db.patchPhoto(photo.id, { hasLocalFile: true })
    }
  }
}
