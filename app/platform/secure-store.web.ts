// Secrets in a browser: encrypted texts in IndexedDB, under a key that the browser keeps and never
// shows to any script. A copy of the browser's files alone does not give them away.

import { UserFacingError } from '@crew/data/errors'
import type { SecureStore } from '@crew/data/ports'

const DATABASE = 'crew-secrets'
const KEYS = 'keys'
const TEXTS = 'texts'
const KEY_NAME = 'current'

interface StoredText {
  iv: Uint8Array<ArrayBuffer>
  bytes: ArrayBuffer
}

export const secureStore: SecureStore = {
  async get(key) {
    // Both at once: the app's start waits for this.
    const [stored, secret] = await Promise.all([
      inStore<StoredText | undefined>(TEXTS, 'readonly', (texts) => texts.get(key)),
      storedKey(),
    ])
    if (!stored) return null
    if (!secret) throw new Error('The browser has lost the key.')
    const bytes = await crypto.subtle.decrypt(cipher(key, stored.iv), secret, stored.bytes)
    return new TextDecoder().decode(bytes)
  },

  async set(key, text) {
    const secret = await secretKey()
    const iv = crypto.getRandomValues(new Uint8Array(12)) // never twice under one key
    const bytes = await crypto.subtle.encrypt(
      cipher(key, iv),
      secret,
      new TextEncoder().encode(text),
    )
    await inStore(TEXTS, 'readwrite', (texts) => texts.put({ iv, bytes } satisfies StoredText, key))
  },

  async remove(key) {
    await inStore(TEXTS, 'readwrite', (texts) => texts.delete(key))
  },
}

/** The name is bound to the text, so that one stored text can't stand in for another. */
function cipher(name: string, iv: Uint8Array<ArrayBuffer>): AesGcmParams {
  return { name: 'AES-GCM', iv, additionalData: new TextEncoder().encode(name) }
}

async function secretKey(): Promise<CryptoKey> {
  const known = await storedKey()
  if (known) return known

  const fresh = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, [
    'encrypt',
    'decrypt',
  ])
  // Another tab may have been faster: then its key stays, and `add` fails.
  await inStore(KEYS, 'readwrite', (keys) => keys.add(fresh, KEY_NAME)).catch(() => {})
  const kept = await storedKey()
  if (!kept) throw new Error('The browser did not keep the key.')
  return kept
}

function storedKey(): Promise<CryptoKey | undefined> {
  return inStore(KEYS, 'readonly', (keys) => keys.get(KEY_NAME))
}

/** One request in a transaction of its own; resolves when the browser has written it for good. */
async function inStore<Result>(
  name: string,
  mode: IDBTransactionMode,
  ask: (store: IDBObjectStore) => IDBRequest<Result>,
): Promise<Result> {
  const database = await openDatabase()
  try {
    return await new Promise((resolve, reject) => {
      const transaction = database.transaction(name, mode, { durability: 'strict' })
      const request = ask(transaction.objectStore(name))
      transaction.oncomplete = () => resolve(request.result)
      transaction.onabort = () => reject(transaction.error ?? request.error)
    })
  } finally {
    database.close()
  }
}

function openDatabase(): Promise<IDBDatabase> {
  if (!window.isSecureContext) {
    throw new UserFacingError(
      'Браузер не хранит вход в приложение на этой странице. Откройте её по адресу https://.',
    )
  }
  const request = indexedDB.open(DATABASE, 1)
  return new Promise((resolve, reject) => {
    request.onupgradeneeded = () => {
      request.result.createObjectStore(KEYS)
      request.result.createObjectStore(TEXTS)
    }
    request.onsuccess = () => resolve(request.result)
    request.onerror = () => reject(request.error)
  })
}
