// What a phone keeps while the app is closed, and the ports through which one run of the app uses it.
// The disk can be full, keep databases or the secure store locked, or refuse to delete.

import type {
  Folder,
  Folders,
  Http,
  PickedFile,
  ReportFile,
  SecureStore,
  SqlDatabase,
  SqlDatabases,
  SqlValue,
  SqlWrite,
} from '../../ports.ts'
import { NodeDatabase } from '../node-sql.ts'
import type { Process } from './process.ts'

/** The longest that the phone takes for a write, a read or a look into the secure store. */
const WRITE_MS = 40
const READ_MS = 3

export class DiskError extends Error {}

export class Disk {
  readonly databases = new Map<string, NodeDatabase>()
  /** By path: "documents/photos/BRIGADE/ID.jpg". */
  readonly files = new Map<string, Blob>()
  readonly secrets = new Map<string, string>()
  errorReports: string | null = null

  /** Nothing can be written. */
  isFull = false
  /** No database can be opened. */
  isLocked = false
  /** The secure store cannot be used. */
  isSealed = false
  /** Nothing can be deleted. */
  keepsFiles = false

  /** What the given run of the app sees of the disk. */
  ports(app: Process, http: Http, givesBytes: boolean) {
    return {
      sql: new DiskSql(this, app),
      secureStore: secureStore(this, app),
      folders: {
        open: (root, path) =>
          new DiskFolder(this, app, http, [root, ...path].join('/'), givesBytes),
      } satisfies Folders,
      reportFile: {
        read: () => this.errorReports,
        write: (text) => {
          if (app.isAlive) this.errorReports = text
        },
      } satisfies ReportFile,
    }
  }

  /** Everything that stands in the databases. */
  async allTexts(): Promise<string> {
    const tables = ['records', 'outbox', 'meta', 'damaged']
    const rows = [...this.databases.values()].flatMap((database) =>
      tables.map((table) => database.all(`SELECT * FROM ${table}`)),
    )
    return JSON.stringify(await Promise.all(rows))
  }

  checkSpace(): void {
    if (this.isFull) throw new DiskError('database or disk is full')
  }

  checkDeleting(): void {
    if (this.keepsFiles) throw new DiskError('the file is in use')
  }
}

function secureStore(disk: Disk, app: Process): SecureStore {
  const inTurn = app.line(READ_MS)
  const use = <Result>(work: (secrets: Map<string, string>) => Result) =>
    inTurn(() => {
      if (disk.isSealed) throw new DiskError('the key store is locked')
      return work(disk.secrets)
    })
  return {
    get: (key) => use((secrets) => secrets.get(key) ?? null),
    set: (key, text) => use((secrets) => void secrets.set(key, text)),
    remove: (key) => use((secrets) => void secrets.delete(key)),
  }
}

class DiskSql implements SqlDatabases {
  readonly #disk: Disk
  readonly #app: Process

  constructor(disk: Disk, app: Process) {
    this.#disk = disk
    this.#app = app
  }

  open(name: string): Promise<SqlDatabase> {
    return this.#app.soon(WRITE_MS, () => {
      const { databases, isLocked } = this.#disk
      if (isLocked) throw new DiskError('database is locked')
      const database = databases.get(name) ?? new NodeDatabase(':memory:')
      databases.set(name, database)
      return new Connection(database, this.#disk, this.#app)
    })
  }

  remove(name: string): Promise<void> {
    return this.#app.soon(WRITE_MS, () => {
      this.#disk.checkDeleting()
      this.#disk.databases.delete(name)
    })
  }
}

class Connection implements SqlDatabase {
  readonly #database: NodeDatabase
  readonly #disk: Disk
  readonly #inTurn: ReturnType<Process['line']>
  #isOpen = true

  constructor(database: NodeDatabase, disk: Disk, app: Process) {
    this.#database = database
    this.#disk = disk
    this.#inTurn = app.line(WRITE_MS)
  }

  exec(sql: string): Promise<void> {
    return this.#run(() => this.#database.exec(sql))
  }

  all<Row extends Record<string, SqlValue>>(sql: string, params?: SqlValue[]): Promise<Row[]> {
    return this.#run(() => this.#database.all<Row>(sql, params))
  }

  transaction(writes: SqlWrite[]): Promise<void> {
    return this.#run(() => {
      this.#disk.checkSpace()
      return this.#database.transaction(writes)
    })
  }

  close(): Promise<void> {
    return this.#run(() => {
      this.#isOpen = false
    })
  }

  #run<Result>(work: () => Result | Promise<Result>): Promise<Result> {
    return this.#inTurn(() => {
      if (!this.#isOpen) throw new Error('database is not open')
      return work()
    })
  }
}

class DiskFolder implements Folder {
  readonly #disk: Disk
  readonly #app: Process
  readonly #http: Http
  readonly #path: string
  /** Like a browser: payloads are bytes, not addresses of files. */
  readonly #givesBytes: boolean

  constructor(disk: Disk, app: Process, http: Http, path: string, givesBytes: boolean) {
    this.#disk = disk
    this.#app = app
    this.#http = http
    this.#path = `${path}/`
    this.#givesBytes = givesBytes
  }

  copyIn(name: string, { file }: PickedFile): Promise<number> {
    return this.#write(name, async () => file!)
  }

  async download(name: string, { uri, headers }: { uri: string; headers: Record<string, string> }) {
    const answer = await this.#http.fetch(uri, { headers })
    if (!answer.ok) throw new Error(`HTTP ${answer.status}`)
    await this.#write(name, () => answer.blob())
  }

  rename(from: string, to: string): Promise<void> {
    return this.#app.soon(READ_MS, () => {
      const file = this.#file(from)
      if (!file) throw new DiskError(`no file ${from}`)
      this.#disk.files.delete(this.#path + from)
      this.#disk.files.set(this.#path + to, file)
    })
  }

  uri(name: string): Promise<string | null> {
    return this.#app.soon(READ_MS, () => (this.#file(name) ? this.#path + name : null))
  }

  payload(name: string, contentType: string) {
    return this.#app.soon(READ_MS, () => {
      const blob = this.#file(name)
      if (!blob) return null
      return this.#givesBytes
        ? { kind: 'blob' as const, blob, contentType }
        : { kind: 'uri' as const, uri: this.#path + name, contentType }
    })
  }

  names(): Promise<string[]> {
    return this.#app.soon(READ_MS, () => this.#names())
  }

  remove(name: string): Promise<void> {
    return this.#app.soon(READ_MS, () => {
      this.#disk.checkDeleting()
      this.#disk.files.delete(this.#path + name)
    })
  }

  clear(): Promise<void> {
    return this.#app.soon(WRITE_MS, () => {
      this.#disk.checkDeleting()
      for (const name of this.#names()) this.#disk.files.delete(this.#path + name)
    })
  }

  #file(name: string): Blob | undefined {
    return this.#disk.files.get(this.#path + name)
  }

  #names(): string[] {
    const paths = [...this.#disk.files.keys()].filter((path) => path.startsWith(this.#path))
    return paths.map((path) => path.slice(this.#path.length))
  }

  #write(name: string, read: () => Promise<Blob>): Promise<number> {
    return this.#app.soon(WRITE_MS, async () => {
      this.#disk.checkSpace()
      const file = await read()
      this.#disk.files.set(this.#path + name, file)
      return file.size
    })
  }
}
