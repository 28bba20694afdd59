import type { VoiceNoteView } from '@crew/domain'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import type { LocalDb } from './db/local-db.ts'
import { ApiRequestError, NetworkError } from './errors.ts'
import { BrigadeStores, type StorageBundle } from './storage/bundles.ts'
import { FakeClock } from './testing/fake-clock.ts'
import { createNodeDevice, type NodeDevice } from './testing/node-device.ts'
import { idOf, PROJECT_ID, projectChange, putProject, putRoom } from './testing/records.ts'
import {
  deleteVoiceNote,
  getVoiceNote,
  type LocalVoiceNote,
  markVoiceApplied,
  needsVoicePolling,
  pendingVoiceUploads,
  refreshVoiceNotes,
  saveVoiceNote,
  uploadVoiceNotes,
  voiceEnabled,
  voiceNotes,
} from './voice-notes.ts'
import { describeVoiceState, formatDuration, voiceState } from './voice-texts.ts'

let device: NodeDevice
let clock: FakeClock
let bundle: StorageBundle
let db: LocalDb

beforeEach(async () => {
  device = createNodeDevice()
  clock = new FakeClock()
  bundle = new BrigadeStores(device, { clock }).of('b')
  db = bundle.db
  await bundle.ready
  db.applyServerChanges([projectChange(PROJECT_ID)])
})
afterEach(() => device.dispose())

async function record(changes: { roomId?: string; mimeType?: string; durationMs?: number } = {}) {
  const { roomId, mimeType = 'audio/mp4', durationMs = 2000 } = changes
  await clock.pass(1000)
  const recording = { ...(await device.pick('sound')), mimeType, durationMs }
  return saveVoiceNote(db, bundle.voiceFiles, { projectId: PROJECT_ID, roomId, recording })
}

function viewOf(note: LocalVoiceNote, change: Partial<VoiceNoteView> = {}): VoiceNoteView {
  return {
    ...note,
    roomId: note.roomId ?? null,
    wallId: null,
    createdBy: null,
    createdAt: note.recordedAt,
    updatedAt: note.recordedAt,
    status: 'pending',
    model: null,
    transcript: null,
    error: null,
    ...change,
  }
}

const service = {
  upload: async (note: LocalVoiceNote) => ({ enabled: true, note: viewOf(note) }),
}

describe('a recording', () => {
  it.each([
    [{ mimeType: 'AUDIO/x-m4a; codecs=1', durationMs: 1.5 }, 'audio/mp4', 2, 'm4a'],
    [{ mimeType: 'audio/webm', durationMs: 180_000.4 }, 'audio/webm', 180_000, 'webm'],
    [{ mimeType: 'text/plain', durationMs: -5 }, 'audio/mp4', 0, 'm4a'],
  ])('of %o is kept as %s', async (recording, contentType, durationMs, extension) => {
    const note = await record(recording)
    expect(note).toMatchObject({ contentType, durationMs, sizeBytes: 5, uploaded: false })
    expect(await bundle.voiceFiles.displayUri(note.id)).toMatch(new RegExp(`\\.${extension}$`))
    expect(voiceNotes(db)).toEqual([note])
  })

  it('above the limit leaves neither note nor file', async () => {
    const recording = { ...(await device.pick(new Uint8Array(10_485_761))), durationMs: 1 }
    await expect(
      saveVoiceNote(db, bundle.voiceFiles, { projectId: PROJECT_ID, recording }),
    ).rejects.toThrow('Запись больше 10 МБ — запишите короче.')
    expect(voiceNotes(db)).toEqual([])
    expect(await device.folders.open('documents', ['voice', 'b']).names()).toEqual([])
  })

  it('is listed newest first, by project and room, as the same list until a change', async () => {
    const [first, second] = [await record(), await record({ roomId: idOf(5) })]
    const list = voiceNotes(db, { projectId: PROJECT_ID })
    expect(list.map(({ id }) => id)).toEqual([second.id, first.id])
    expect(voiceNotes(db, { projectId: PROJECT_ID })).toBe(list)
    expect(voiceNotes(db, { roomId: idOf(5) })).toEqual([second])
    db.setMeta(`voice:${first.id}`, '{"id":')
    expect(voiceNotes(db)).toEqual([second])
  })
})

describe('uploading', () => {
  it('waits for the project and the room, but not for a room that is not here', async () => {
    putProject(db, idOf(3))
    putRoom(db, 4)
    const [inNewRoom, elsewhere] = [
      await record({ roomId: idOf(4) }),
      await record({ roomId: idOf(5) }),
    ]
    await uploadVoiceNotes(db, bundle.voiceFiles, service)
    expect(getVoiceNote(db, elsewhere.id)).toMatchObject({ uploaded: true })
    expect(pendingVoiceUploads(db)).toEqual([inNewRoom])
    expect([needsVoicePolling(db, PROJECT_ID), voiceEnabled(db)]).toEqual([true, true])
  })

  it('goes with its project, and fails no sync for ever', async () => {
    const { id } = await record()
    db.remove(PROJECT_ID)
    await uploadVoiceNotes(db, bundle.voiceFiles, {
      upload: async () => {
        throw new ApiRequestError('Объект не найден.', { status: 404, code: 'project_not_found' })
      },
    })
    expect(pendingVoiceUploads(db)).toEqual([])
    expect(await bundle.voiceFiles.displayUri(id)).toBeNull()
  })

  it('goes on after a refused note and ends with its failure', async () => {
    const [older, newer] = [await record(), await record()]
    const failure = new ApiRequestError('Так нельзя.', { status: 400, code: 'bad' })
    const upload = async (note: LocalVoiceNote) => {
      if (note.id === newer.id) throw failure
      return service.upload(note)
    }
    await expect(uploadVoiceNotes(db, bundle.voiceFiles, { upload })).rejects.toThrow(
      'Голосовая заметка не отправилась: Так нельзя.',
    )
    expect(getVoiceNote(db, older.id)).toMatchObject({ uploaded: true })
    expect(getVoiceNote(db, newer.id)).toMatchObject({ uploadError: 'Так нельзя.' })

    await uploadVoiceNotes(db, bundle.voiceFiles, service)
    expect(getVoiceNote(db, newer.id)).not.toHaveProperty('uploadError')
  })

  it('ends at once without a network', async () => {
    await record()
    await record()
    let calls = 0
    const upload = async () => {
      calls += 1
      throw new NetworkError()
    }
    await expect(uploadVoiceNotes(db, bundle.voiceFiles, { upload })).rejects.toThrow(NetworkError)
    expect([calls, pendingVoiceUploads(db).length]).toEqual([1, 2])
  })

  it('brings back no note that was deleted meanwhile', async () => {
    const note = await record()
    const upload = async () => {
      expect(await deleteVoiceNote(db, bundle.voiceFiles, note.id)).toBe(true)
      throw new ApiRequestError('Так нельзя.', { status: 400, code: 'bad' })
    }
    await expect(uploadVoiceNotes(db, bundle.voiceFiles, { upload })).rejects.toThrow()
    expect(voiceNotes(db)).toEqual([])
  })
})

it('takes notes of other phones, keeps its own files, and deletes nothing that is uploaded', async () => {
  const own = await record()
  const other = { ...own, id: idOf(9), recordedAt: '2020-01-01T00:00:00Z' }
  const done = { status: 'done', transcript: 'Стена 1 — 3,20' } as const
  const notes = [viewOf(own, done), viewOf(other)]
  await refreshVoiceNotes(db, { list: async () => ({ enabled: false, notes }) }, PROJECT_ID)
  expect(voiceNotes(db).map(({ hasLocalFile, uploaded }) => [hasLocalFile, uploaded])).toEqual([
    [true, true],
    [false, true],
  ])
  expect(await deleteVoiceNote(db, bundle.voiceFiles, own.id)).toBe(false)

  markVoiceApplied(db, own.id)
  const applied = getVoiceNote(db, own.id)
  await clock.pass(5000)
  markVoiceApplied(db, own.id)
  expect(getVoiceNote(db, own.id)).toEqual(applied)
  expect(voiceState(applied!, true)).toBe('applied')
})

it('tells the state of a note', async () => {
  const note = await record()
  const failed = {
    status: 'failed',
    transcript: null,
    error: null,
    model: null,
    updatedAt: '',
  } as const
  const cases: [LocalVoiceNote, boolean, string, string | undefined][] = [
    [note, true, 'Ждёт сети', 'Расшифруем, когда появится сеть.'],
    [note, false, 'Отправляем…', undefined],
    [{ ...note, uploadError: 'Нет.' }, false, 'Не отправилась — повторим', 'Нет.'],
    [{ ...note, uploaded: true }, true, 'Расшифровываем…', undefined],
    [
      { ...note, uploaded: true, server: failed },
      false,
      'Не вышло',
      'Не удалось расшифровать запись.',
    ],
  ]
  for (const [one, offline, label, detail] of cases) {
    expect(describeVoiceState(voiceState(one, offline), one)).toMatchObject({ label })
    expect(describeVoiceState(voiceState(one, offline), one).detail).toBe(detail)
  }
})

it.each([
  [0, '0:00'],
  [65_999, '1:05'],
  [3_600_000, '60:00'],
  [-1, '0:00'],
])('%d ms are written %s', (durationMs, text) => {
  expect(formatDuration(durationMs)).toBe(text)
})
