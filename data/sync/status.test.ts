import { expect, it } from 'vitest'
import { closedStorageStatus, describeStatus, type SyncStatus } from './status.ts'

const calm = { ...closedStorageStatus(''), phase: 'idle', persistError: null } satisfies SyncStatus
const waiting = { ...calm, pendingChanges: 2, pendingUploads: 1 }
const refused = { id: '1', entity: 'room', error: 'Комната не найдена на сервере.' } as const

it.each<[string, SyncStatus, string, string, string | null]>([
  ['nothing to do', calm, 'ok', 'Сохранено', null],
  ['waiting', waiting, 'pending', 'Ждёт отправки: 3', null],
  ['sending', { ...waiting, phase: 'syncing' }, 'pending', 'Отправка… 3', null],
  [
    'offline',
    { ...waiting, phase: 'offline' },
    'offline',
    'Нет сети — всё сохранено на телефоне',
    'Ждёт отправки: 3',
  ],
  [
    'a refused session',
    { ...waiting, phase: 'error', authRequired: true },
    'error',
    'Нужно войти заново — всё сохранено на телефоне',
    'Ждёт отправки: 3',
  ],
  [
    'refused changes',
    { ...waiting, rejected: [refused, refused] },
    'error',
    'Сервер не принял: 2',
    'Комната не найдена на сервере.',
  ],
  [
    'a failure',
    { ...waiting, phase: 'error', errorId: 'ABCD2345' },
    'error',
    'Не удалось отправить',
    'Код: ABCD2345 · Ждёт отправки: 3',
  ],
  ['an unsaved edit', { ...waiting, persistError: 'Диск полон' }, 'error', 'Диск полон', null],
])('%s', (_, status, tone, text, detail) => {
  expect(describeStatus(status)).toEqual({ tone, text, detail })
})
