// Runs one sync engine for each brigade of the signed-in user, so that work done in one brigade keeps
// going out after the user switches to another. Engines follow the user record: they stay while their
// brigade does, also through a new sign-in of the same user.

import type { ErrorInput } from '@crew/domain/contract/errors/reporter'
import { systemClock } from './clock.ts'
import { Listeners } from './listeners.ts'
import { meRefresher } from './me-refresher.ts'
import type { Clock, Foreground, Network } from './ports.ts'
import type { Session } from './session.ts'
import type { BrigadeStores, StorageBundle } from './storage/bundles.ts'
import { type SyncContext, SyncEngine } from './sync/engine.ts'
import { closedStorageStatus, type SyncStatus } from './sync/status.ts'
import { voiceUploads } from './sync/voice-notes.ts'
import { countUnsent } from './unsent.ts'
import { pendingVoiceUploads } from './voice-notes.ts'

interface Options {
  session: Session
  stores: BrigadeStores
  network: Network
  foreground: Foreground
  reports: { report(input: ErrorInput): string | null; flush(): void }
  clock?: Clock
  appVersion?: string
}

/** A brigade with its engine; without one while its data are being opened, or cannot be. */
interface Followed {
  bundle: StorageBundle
  engine: SyncEngine | null
  /** Stands in for the engine's status when the data cannot be opened. */
  closed: SyncStatus | null
}

export class SyncManager {
  readonly #options: Options
  readonly #listeners = new Listeners()
  readonly #refreshMe: (force?: boolean) => Promise<void>
  #brigades: ReadonlyMap<string, Followed> = new Map()
  #token: string | null = null
  #stop: (() => void) | null = null

  constructor(options: Options) {
    const { session, clock = systemClock } = options
    this.#options = options
    this.#refreshMe = meRefresher(session.refreshMe, { clock })
  }

  /** Follows the session, the network and the foreground until `stop`. */
  start(): void {
    if (this.#stop) return
    const { session, network, foreground } = this.#options
    const subscriptions = [
      session.subscribe(() => this.#follow()),
      network.subscribe(() => this.syncNow()),
      foreground.subscribe(() => this.syncNow()),
    ]
    this.#stop = () => {
      for (const unsubscribe of subscriptions) unsubscribe()
    }
    this.#follow()
  }

  stop(): void {
    this.#stop?.()
    this.#stop = null
    this.#keepOnly(() => false)
  }

  /** Calls the listener when the engines, or the status of any of them, change. */
  subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener)

  engineOf(brigadeId: string): SyncEngine | null {
    return this.#brigades.get(brigadeId)?.engine ?? null
  }

  /** The sync status of a brigade; null while its engine does not exist yet. */
  statusOf(brigadeId: string): SyncStatus | null {
    const brigade = this.#brigades.get(brigadeId)
    return brigade?.engine?.getStatus() ?? brigade?.closed ?? null
  }

  /** What exists on this phone alone, in all brigades. */
  unsentEverywhere(): number {
    let count = 0
    for (const id of this.#brigades.keys()) count += this.unsentOf(id)
    return count
  }

  /** The same in one brigade. */
  unsentOf(brigadeId: string): number {
    const brigade = this.#brigades.get(brigadeId)
    if (brigade?.engine) return countUnsent(brigade.bundle.db)
    return brigade?.closed ? 1 : 0 // nobody knows what is in it
  }

  syncNow(): void {
    for (const { engine } of this.#brigades.values()) void engine?.syncNow()
  }

  #follow(): void {
    const { session, stores } = this.#options
    const { token, me } = session.getState()
    const ids = token && me ? me.brigades.map(({ id }) => id) : []
    this.#keepOnly((id, { bundle }) => ids.includes(id) && stores.isOpen(bundle))

    if (token && token !== this.#token) {
      for (const { engine } of this.#brigades.values()) void engine?.resumeAfterLogin()
    }
    this.#token = token
    for (const id of ids) {
      if (!this.#brigades.has(id) && stores.accepts(id)) void this.#open(stores.of(id))
    }
  }

  async #open(bundle: StorageBundle): Promise<void> {
    const { brigadeId } = bundle
    const opening: Followed = { bundle, engine: null, closed: null }
    this.#set(brigadeId, opening)

    const problem = await this.#options.stores.whyClosed(brigadeId)
    if (this.#brigades.get(brigadeId) !== opening) return
    if (problem) {
      // An engine over an empty memory would pull everything over the file that is there.
      this.#set(brigadeId, { bundle, engine: null, closed: closedStorageStatus(problem) })
      return
    }

    const engine = this.#createEngine(bundle)
    engine.subscribe(() => this.#listeners.tell())
    reportPersistErrors(engine, (input) => this.#options.reports.report(input))
    this.#set(brigadeId, { bundle, engine, closed: null })
    engine.start()
  }

  #createEngine({ brigadeId, db, files, voiceFiles, remotePhotos }: StorageBundle): SyncEngine {
    const { session, network, reports, clock = systemClock, appVersion } = this.#options
    const { api } = session
    const context: SyncContext = {
      db,
      files,
      voiceFiles,
      service: {
        push: (changes, timeoutMs) => api.push(brigadeId, changes, timeoutMs),
        pull: (since, page) => api.pull(brigadeId, since, page),
        uploadPhoto: (photoId, payload, timeoutMs) =>
          api.uploadPhoto(brigadeId, photoId, payload, timeoutMs),
      },
      userId: session.getState().me?.user.id ?? '',
      onUnreadable: (issues) =>
        reports.report({
          kind: 'sync',
          message: 'records of a newer version set aside',
          context: { via: 'pull', issues },
        }),
    }
    return new SyncEngine(context, {
      clock,
      appVersion,
      isOnline: () => network.isOnline(),
      // The fresh record no longer lists the brigade; taking it over wipes the brigade's data.
      onBrigadeGone: () => void session.refreshMe().catch(() => {}),
      onUnexpectedError: (error) =>
        reports.report({ kind: 'sync', error, context: { via: 'sync' } }),
      onSynced: () => {
        reports.flush()
        remotePhotos.retryFailed()
        void this.#refreshMe()
      },
      extras: [
        {
          pending: () => pendingVoiceUploads(db).length,
          uploads: () =>
            voiceUploads({
              db,
              files: voiceFiles,
              service: {
                upload: (note, payload, timeoutMs) =>
                  api.uploadVoiceNote(brigadeId, note, payload, timeoutMs),
              },
            }),
        },
      ],
    })
  }

  #keepOnly(isKept: (id: string, brigade: Followed) => boolean): void {
    const kept = [...this.#brigades].filter(([id, brigade]) => isKept(id, brigade))
    if (kept.length === this.#brigades.size) return

    const previous = this.#brigades
    this.#brigades = new Map(kept)
    for (const [id, { engine }] of previous) if (!this.#brigades.has(id)) engine?.stop()
    this.#listeners.tell()
  }

  #set(brigadeId: string, brigade: Followed): void {
    this.#brigades = new Map(this.#brigades).set(brigadeId, brigade)
    this.#listeners.tell()
  }
}

/** Reports each new text of a failed write once, for as long as it stays. */
function reportPersistErrors(
  engine: Pick<SyncEngine, 'subscribe' | 'getStatus'>,
  report: (input: ErrorInput) => unknown,
): () => void {
  let lastSeen: string | null = null
  return engine.subscribe(() => {
    const { persistError } = engine.getStatus()
    if (persistError && persistError !== lastSeen) {
      report({ kind: 'other', message: persistError, context: { via: 'persist' } })
    }
    lastSeen = persistError
  })
}
