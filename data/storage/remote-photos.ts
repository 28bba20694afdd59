// Photos that are with the service and not on this phone: which are being downloaded, which are here
// now, and which cannot be had. At most three downloads run at once; a failed one rests for 30 s.

import { systemClock } from '../clock.ts'
import { Listeners } from '../listeners.ts'
import type { Clock, DownloadRequest } from '../ports.ts'
import { PhotoDownloadError, type PhotoDownloads } from './downloads.ts'

type RemotePhoto =
  | { state: 'loading' }
  | { state: 'ready'; uri: string }
  /** The service has no such photo for this user. */
  | { state: 'missing' }
  | { state: 'failed'; at: number }

export const RETRY_AFTER_MS = 30_000
const MAX_PARALLEL = 3

export class RemotePhotos {
  readonly #downloads: PhotoDownloads
  readonly #clock: Clock
  readonly #listeners = new Listeners()
  readonly #photos = new Map<string, RemotePhoto>()
  readonly #slots: Slots
  /** Raised by `clear`: what was started before it ends without a trace. */
  #epoch = 0

  constructor(downloads: PhotoDownloads, clock: Clock = systemClock, maxParallel = MAX_PARALLEL) {
    this.#downloads = downloads
    this.#clock = clock
    this.#slots = new Slots(maxParallel)
  }

  get = (id: string): RemotePhoto | undefined => this.#photos.get(id)

  subscribe = (listener: () => void): (() => void) => this.#listeners.add(listener)

  /** Asks for a photo. The request is made only when its download starts, with that moment's token. */
  request(id: string, makeRequest: () => DownloadRequest, contentType: string): void {
    if (!shouldFetch(this.#photos.get(id), this.#clock.now())) return
    const loading: RemotePhoto = { state: 'loading' }
    this.#set(id, loading)

    const epoch = this.#epoch
    void this.#fetch(id, makeRequest, contentType, epoch).then((result) => {
      // A photo that was forgotten, pruned or asked for anew meanwhile is not this run's any more.
      if (result && this.#photos.get(id) === loading) this.#set(id, result)
    })
  }

  /** Lets screens ask again for photos whose download failed a while ago. */
  retryFailed(): void {
    const now = this.#clock.now()
    this.#forgetWhere((_, photo) => photo.state === 'failed' && hasRested(photo, now))
  }

  async forget(id: string): Promise<void> {
    this.#forgetWhere((other) => other === id)
    await ignoreFailure(this.#downloads.remove(id))
  }

  /** Forgets all photos but these, and deletes their files. */
  async prune(idsToKeep: ReadonlySet<string>): Promise<void> {
    this.#forgetWhere((id) => !idsToKeep.has(id))
    await ignoreFailure(this.#downloads.prune(idsToKeep))
  }

  /** Forgets everything; rejects when the files could not be deleted. */
  async clear(): Promise<void> {
    this.#epoch += 1
    this.#photos.clear()
    this.#listeners.tell()
    await this.#downloads.clear()
  }

  async #fetch(
    id: string,
    makeRequest: () => DownloadRequest,
    contentType: string,
    epoch: number,
  ): Promise<RemotePhoto | null> {
    const cached = await this.#downloads.cached(id).catch(() => null)
    if (cached !== null) return { state: 'ready', uri: cached }

    await this.#slots.take()
    try {
      if (epoch !== this.#epoch) return null
      const uri = await this.#downloads.download(id, makeRequest(), contentType)
      // Nothing may come back into a folder that was cleared meanwhile.
      if (epoch !== this.#epoch) await ignoreFailure(this.#downloads.remove(id))
      return { state: 'ready', uri }
    } catch (error) {
      return isPermanentFailure(error)
        ? { state: 'missing' }
        : { state: 'failed', at: this.#clock.now() }
    } finally {
      this.#slots.giveBack()
    }
  }

  #set(id: string, photo: RemotePhoto): void {
    this.#photos.set(id, photo)
    this.#listeners.tell()
  }

  #forgetWhere(isGone: (id: string, photo: RemotePhoto) => boolean): void {
    const gone = [...this.#photos].filter(([id, photo]) => isGone(id, photo))
    if (gone.length === 0) return
    for (const [id] of gone) this.#photos.delete(id)
    this.#listeners.tell()
  }
}

/** Places for downloads; who comes when all are taken waits in line. */
class Slots {
  #free: number
  readonly #line: (() => void)[] = []

  constructor(count: number) {
    this.#free = count
  }

  async take(): Promise<void> {
    if (this.#free > 0) this.#free -= 1
    else await new Promise<void>((resolve) => this.#line.push(resolve))
  }

  giveBack(): void {
    const next = this.#line.shift()
    if (next) next()
    else this.#free += 1
  }
}

function shouldFetch(photo: RemotePhoto | undefined, nowMs: number): boolean {
  if (!photo) return true
  return photo.state === 'failed' && hasRested(photo, nowMs)
}

/** A failure that lies ahead was noted before the clock was set back. */
function hasRested({ at }: { at: number }, nowMs: number): boolean {
  return nowMs < at || nowMs - at >= RETRY_AFTER_MS
}

/** The service will not give this photo, however often it is asked. */
function isPermanentFailure(error: unknown): boolean {
  return error instanceof PhotoDownloadError && [403, 404, 410].includes(error.status ?? 0)
}

export type PhotoSource =
  | { kind: 'loading' }
  | { kind: 'file'; uri: string; remote: boolean }
  /** The file is on another phone, and not with the service. */
  | { kind: 'elsewhere' }
  /** With the service, which cannot be reached now. */
  | { kind: 'offline' }

/**
 * What to show for a photo. `localUri` is undefined while the phone still looks for the file, and
 * null when it has none; `onService` says that the service has the bytes.
 */
export function photoSource(
  localUri: string | null | undefined,
  onService: boolean,
  remote: RemotePhoto | undefined,
): PhotoSource {
  if (localUri === undefined) return { kind: 'loading' }
  if (localUri !== null) return { kind: 'file', uri: localUri, remote: false }
  if (!onService) return { kind: 'elsewhere' }

  switch (remote?.state) {
    case 'ready':
      return { kind: 'file', uri: remote.uri, remote: true }
    case 'missing':
      return { kind: 'elsewhere' }
    case 'failed':
      return { kind: 'offline' }
    default:
      return { kind: 'loading' }
  }
}

async function ignoreFailure(work: Promise<void>): Promise<void> {
  await work.catch(() => {})
}
