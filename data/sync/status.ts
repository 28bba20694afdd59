// What the crew is told about the sync, as one line: whether everything is with the service, what
// waits, and why.

import type { SyncEntity } from '@crew/domain/records/sync'

export interface SyncStatus {
  phase: 'idle' | 'syncing' | 'offline' | 'error'
  /** Changes waiting to be sent. */
  pendingChanges: number
  /** Photos and recordings waiting to be uploaded. */
  pendingUploads: number
  /** Changes that the service refused, with the reason. */
  rejected: { id: string; entity: SyncEntity; error: string }[]
  /** Text of the last failure, and the id under which it was reported. */
  error: string | null
  errorId: string | null
  /** The service refused the session: nothing is sent until the user signs in again. */
  authRequired: boolean
  /** Why the latest edits are not in the phone's own file yet. */
  persistError: string | null
  /** End of the last complete run. */
  lastSyncAt: string | null
}

export interface StatusLine {
  tone: 'ok' | 'pending' | 'offline' | 'error'
  text: string
  detail: string | null
}

/** The status of a brigade whose data cannot be opened on this phone: no sync runs for it. */
export function closedStorageStatus(problem: string): SyncStatus {
  return {
    phase: 'error',
    pendingChanges: 0,
    pendingUploads: 0,
    rejected: [],
    error: null,
    errorId: null,
    authRequired: false,
    persistError: problem,
    lastSyncAt: null,
  }
}

/** The line for the status bar: the most urgent thing first. */
export function describeStatus(status: SyncStatus): StatusLine {
  const count = status.pendingChanges + status.pendingUploads
  const waiting = count > 0 ? `Ждёт отправки: ${count}` : null

  if (status.persistError) return { tone: 'error', text: status.persistError, detail: null }
  if (status.authRequired) {
    return {
      tone: 'error',
      text: 'Нужно войти заново — всё сохранено на телефоне',
      detail: waiting,
    }
  }
  if (status.phase === 'offline') {
    return { tone: 'offline', text: 'Нет сети — всё сохранено на телефоне', detail: waiting }
  }

  const [refused] = status.rejected
  if (refused) {
    const text = `Сервер не принял: ${status.rejected.length}`
    return { tone: 'error', text, detail: refused.error }
  }

  if (status.phase === 'error') {
    const code = status.errorId && `Код: ${status.errorId}`
    return {
      tone: 'error',
      text: status.error ?? 'Не удалось отправить',
      detail: [code, waiting].filter(Boolean).join(' · ') || null,
    }
  }
  if (!waiting) return { tone: 'ok', text: 'Сохранено', detail: null }

  const text = status.phase === 'syncing' ? `Отправка… ${count}` : waiting
  return { tone: 'pending', text, detail: null }
}

export function sameStatus(a: SyncStatus, b: SyncStatus): boolean {
  const { rejected: refusedA, ...restA } = a
  const { rejected: refusedB, ...restB } = b
  return (
    Object.entries(restA).every(([key, value]) => value === restB[key as keyof typeof restB]) &&
    refusedA.length === refusedB.length &&
    refusedA.every(({ id, error }, i) => id === refusedB[i]?.id && error === refusedB[i]?.error)
  )
}
