/*
 * Runs the transcript poller against a real local database with a fake clock and a fake service,
 * and counts the requests. The time between two requests shows which interval the poller chose.
 * Each test releases its pollers at the end, because they are shared across the module and would
 * otherwise live on into the next test.
 */
import type { LocalDb } from '@crew/data/db/local-db'
import type { StorageBundle } from '@crew/data/storage/bundles'
import type { FakeClock } from '@crew/data/testing/fake-clock'
import type { NodeDevice } from '@crew/data/testing/node-device'
import { openStorage } from '@crew/data/testing/open-storage'
import { PROJECT_ID, projectChange, putProject, voiceNoteView } from '@crew/data/testing/records'
import { saveVoiceNote } from '@crew/data/voice-notes'
import type { VoiceNotesResponse, VoiceNoteView } from '@crew/domain/records/voice'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { pollTranscripts, pollTranscriptsNow } from './transcript-poller'

describe('fetching transcripts', () => {
  let device: NodeDevice
  let clock: FakeClock
  let db: LocalDb
  let voiceFiles: StorageBundle['voiceFiles']
  let isOnline: boolean
  let views: VoiceNoteView[]
  const list = vi.fn<() => Promise<VoiceNotesResponse>>()

  beforeEach(async () => {
    ;({ device, clock, db, voiceFiles } = await openStorage())
    isOnline = true
    views = []
    // The list is read at the time of each call, so a test changes the service's next answer by
    // assigning `views`.
    list.mockReset().mockImplementation(async () => ({ enabled: true, notes: views }))
  })

  const poll = () =>
    pollTranscripts({
      brigadeId: 'b',
      projectId: PROJECT_ID,
      db,
      service: { list },
      // Passed as a function, so that a running poller notices when a test flips the variable.
      isOnline: () => isOnline,
    })

  // Saves a note on the device and returns the service's view of it. The device learns of the
  // upload only when a poll brings that view.
  async function uploadedNote(): Promise<VoiceNoteView> {
    const recording = { ...(await device.pick('sound')), mimeType: 'audio/mp4', durationMs: 1000 }
    const note = await saveVoiceNote(db, voiceFiles, { projectId: PROJECT_ID, recording })
    return voiceNoteView(note)
  }

  it('is frequent while one is awaited, seldom otherwise', async () => {
    db.applyServerChanges([projectChange(PROJECT_ID)])
    const release = poll()
    await clock.pass(29_999)
    expect(list).toHaveBeenCalledTimes(1)

    const note = await uploadedNote()
    views = [note]
    await clock.pass(1) // the usual run brings the pending note, whose upload is news
    expect(list).toHaveBeenCalledTimes(2)
    await clock.pass(300)
    expect(list).toHaveBeenCalledTimes(3)
    await clock.pass(2500)
    // The note is still pending, so the next request comes after 2.5 s instead of 30 s.
    expect(list).toHaveBeenCalledTimes(4)
    views = [{ ...note, status: 'done', transcript: 'стена 1 три метра' }]
    await clock.pass(2500)
    // The fifth request brought the transcript; nothing is awaited any more, and one millisecond
    // short of 30 s there is no sixth.
    await clock.pass(29_999)
    expect(list).toHaveBeenCalledTimes(5)
    release()
  })

  it('waits for the network and for the project to reach the service', async () => {
    putProject(db)
    isOnline = false
    const release = poll()
    await clock.pass(60_000)
    isOnline = true
    // Even a run forced while online asks nothing, because the project is still unsent.
    pollTranscriptsNow()
    await clock.pass(0)
    expect(list).not.toHaveBeenCalled()

    db.applyServerChanges([projectChange(PROJECT_ID, { updatedAt: '2027-02-01T00:00:00.000Z' })])
    // The project's arrival changes the key that the poller follows, so it runs after 300 ms
    // without waiting out the idle interval.
    await clock.pass(300)
    expect(list).toHaveBeenCalledTimes(1)
    release()
  })

  it('is shared by the screens of a project and ends with the last of them', async () => {
    db.applyServerChanges([projectChange(PROJECT_ID)])
    const [first, second] = [poll(), poll()]
    await clock.pass(30_000)
    // Two holders make one request at the start and one after 30 s; separate pollers would have
    // made four.
    expect(list).toHaveBeenCalledTimes(2)
    first()
    await clock.pass(30_000)
    expect(list).toHaveBeenCalledTimes(3)
    second()
    await clock.pass(300_000)
    expect(list).toHaveBeenCalledTimes(3)
  })
})
