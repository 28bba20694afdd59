// What the data layer needs from the device it runs on. It never imports React Native, a browser
// API or Node: the app hands in one `Device`, and tests hand in another.
//
// Every promise below that can be tried on one machine stands as a case in data/testing/*-cases.ts;
// an implementation is ready when it passes all of its suite. Cases are plain functions
// (`runCases(sqlCases, port)`), so the same suite runs in Node tests and inside a browser page.

/** All that a device gives. */
export interface Device {
  sql: SqlDatabases
  secureStore: SecureStore
  folders: Folders
  http: Http
  reportFile: ReportFile
  network: Network
  foreground: Foreground
  /** Fresh bytes from the cryptographic random source, at once; never from `Math.random`. */
  randomBytes: (count: number) => Uint8Array
  app: AppInfo
}

// --- SQL database: data/testing/sql-cases.ts ---------------------------------------------------

export interface SqlDatabases {
  /**
   * Opens the database file of that name ("tevlan-ID.db"), making it when it is missing, with its
   * journal in write-ahead-log mode. One connection for each file: the data layer opens a name
   * again only after `close` or `remove`. Rejects with a message worth showing when the file cannot
   * be opened: damaged, no room, or held by another browser tab.
   */
  open(name: string): Promise<SqlDatabase>
  /**
   * Deletes the database file with its journal files, closing it first when it is open. Nothing
   * happens when there is none. Must also work for a file that `open` refuses as damaged.
   */
  remove(name: string): Promise<void>
}

/**
 * One open database. Calls run strictly in the order in which they were made, also when the caller
 * did not wait for the one before. A failed call rejects with SQLite's message and leaves the
 * database usable.
 */
export interface SqlDatabase {
  /** Runs one or more statements without parameters, outside a transaction. */
  exec(sql: string): Promise<void>
  /** All rows of one query, each an object keyed by column name. */
  all<Row extends Record<string, SqlValue>>(sql: string, params?: SqlValue[]): Promise<Row[]>
  /**
   * Runs the writes in their order inside one exclusive transaction. Resolves only after COMMIT, so
   * that a process killed later keeps all of it; when anything fails, rolls everything back and
   * rejects. An empty list does nothing.
   */
  transaction(writes: SqlWrite[]): Promise<void>
  /** Ends the connection after the calls made so far. Later calls reject. */
  close(): Promise<void>
}

/** One statement, run once for each row of parameters: prepare it once. */
export interface SqlWrite {
  sql: string
  rows: SqlValue[][]
}

export type SqlValue = string | number | null

// --- Secure store: data/testing/secure-store-cases.ts ------------------------------------------

/**
 * Small texts that must never lie in the clear on the device: the session token among them. Texts
 * may be longer than 2,048 bytes (the user record with its brigades).
 */
export interface SecureStore {
  /** The stored text, or null when there is none. Rejects when the store cannot be read. */
  get(key: string): Promise<string | null>
  /** Resolves once the text is stored for good, replacing the old one. */
  set(key: string, text: string): Promise<void>
  /** Nothing happens when the key is not there. */
  remove(key: string): Promise<void>
}

// --- Files: data/testing/folder-cases.ts -------------------------------------------------------

export interface Folders {
  /**
   * A folder under the app's documents (kept until deleted) or its cache (the system may empty it),
   * for example ('documents', ['photos', brigadeId]). Does no input or output: the folder is made
   * by its first write.
   */
  open(root: 'documents' | 'cache', path: string[]): Folder
}

/** Files by name ("ID.jpg"). The data layer makes the names: letters, digits, "-", "_" and ".". */
export interface Folder {
  /**
   * Copies a picked or recorded file here, replacing one of that name; gives the copy's bytes. The
   * picked file may be gone afterwards.
   */
  copyIn(name: string, source: PickedFile): Promise<number>
  /**
   * Downloads into that name, replacing it. Rejects without a connection, and for an answer outside
   * 200 to 299 with a message that names the status ("HTTP 404" or "status code: 404"); what then
   * lies under the name may be a part of the file, and the caller removes it.
   */
  download(name: string, request: DownloadRequest): Promise<void>
  /** Gives a file another name, replacing what had it. Rejects when the file is missing. */
  rename(from: string, to: string): Promise<void>
  /**
   * The address to show or play the file, or null when it is missing. The same text on every call
   * until the file is replaced or removed (a browser makes one object URL and revokes it then).
   */
  uri(name: string): Promise<string | null>
  /** What an upload of the file sends, or null when it is missing. */
  payload(name: string, contentType: string): Promise<UploadPayload | null>
  /** Names of all files; none when the folder does not exist. */
  names(): Promise<string[]>
  /** Nothing happens when the file is missing. */
  remove(name: string): Promise<void>
  /** Deletes the folder and all in it. The folder stays usable: a later write makes it again. */
  clear(): Promise<void>
}

/** A file from the photo picker or the recorder. */
export interface PickedFile {
  uri: string
  /** The bytes themselves where a browser gave them: an address of a picked file dies on reload. */
  file?: Blob
}

export interface DownloadRequest {
  uri: string
  headers: Record<string, string>
}

/** Bytes in memory (a browser), or a local file that `Http.uploadFile` sends (a phone). */
export type UploadPayload =
  | { kind: 'blob'; blob: Blob; contentType: string }
  | { kind: 'uri'; uri: string; contentType: string }

// --- HTTP: data/testing/http-cases.ts ----------------------------------------------------------

export interface Http {
  /** The platform's fetch, honouring `signal`. Time-outs are the service client's business. */
  fetch: (address: string, init: RequestInit) => Promise<Response>
  /**
   * Sends a local file as the body of a PUT, without a time-out and without reading it into memory.
   * Resolves with any answer, failures included; rejects only when there was none. Left out where
   * folders give bytes instead of addresses.
   */
  uploadFile?: (
    address: string,
    fileUri: string,
    headers: Record<string, string>,
  ) => Promise<{ status: number; body: string }>
}

// --- Unsent error reports: data/testing/report-file-cases.ts -----------------------------------

/**
 * One small text that survives restarts, read and written at once: a crash leaves no time to wait.
 * May throw; the reporter copes. Texts are scrubbed before they come here and hold no token.
 */
export interface ReportFile {
  /** The text as last written, or null when there is none. */
  read(): string | null
  /** Replaces the text; null deletes the file. */
  write(text: string | null): void
}

// --- Network, foreground, the app itself: small enough to read, no suite -----------------------

export interface Network {
  /** False only when the platform surely knows that there is no network; otherwise requests tell. */
  isOnline(): boolean
  /** Calls the listener whenever the platform tells something of the network. */
  subscribe(listener: () => void): () => void
}

export interface Foreground {
  /** Calls the listener each time the app comes back to the foreground, not at start. */
  subscribe(listener: () => void): () => void
}

export interface AppInfo {
  /** Name of the operating system as React Native gives it: "android", "ios" or "web". */
  os: string
  /** Its version, or an empty text. */
  osVersion: string
  /** Version of the app ("1.4.0") and the source revision of the build, or an empty text. */
  version: string
  buildId: string
  /** Address of the service, set by the build. */
  serviceAddress: string
  /** True in a development build, which may talk to any address without encryption. */
  development: boolean
}

// --- Time --------------------------------------------------------------------------------------

/** Time and timers. The app always runs on `systemClock` (data/clock.ts); tests move their own. */
export interface Clock {
  /** Milliseconds since 1970. */
  now(): number
  /** Runs the action once after that delay; the returned function cancels it. */
  after(delayMs: number, action: () => void): () => void
}
