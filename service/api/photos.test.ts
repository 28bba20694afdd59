/*
 * Takes photos through upload, download, refusal and reading against one running service. A photo
 * is first pushed as a record, and its bytes follow in a request of their own. The tests share the
 * team, the flat and the kitchen, and each makes its own photos. They also share a clock that
 * moves only when a test adds to it, which lets a reading finish without waiting.
 */
import { randomUUID } from 'node:crypto'
import type { BtiResponse } from '@crew/domain/records/floor-plan'
import type { PhotoAnalysesResponse, PhotoAnalysisResponse } from '@crew/domain/records/photo-ai'
import { type Change, PHOTO_MAX_BYTES, type PullResponse } from '@crew/domain/records/sync'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { later, photo, project, room } from '../testing/changes.ts'
import { type Person, startTeam, type Team, type TestService } from '../testing/test-service.ts'

let service: TestService
let foreman: Person
let home: string
let send: Team['push']
let nowMs = Date.UTC(2027, 0, 1, 12)

const flat = project()
const kitchen = room(flat.id)
/**
 * A word stands in for the picture: the uploads below succeed with the declared type and need no
 * real image.
 */
const JPEG = new Blob(['photo'], { type: 'image/jpeg' })

beforeAll(async () => {
  // The service asks for the time through this function, so each later change of nowMs reaches it.
  // Adding 2000 is exactly one reading.
  const settings = { readingMs: 2000, now: () => nowMs }
  ;({ service, foreman, home, push: send } = await startTeam(settings))
  // The helper is declared further down as a constant. It can be used here because this callback
  // runs only after the whole module has been evaluated.
  await push(flat, kitchen)
})
afterAll(() => service.close())

const push = (...changes: Change[]) => send(foreman, ...changes)
const upload = (id: string, file = JPEG) =>
  foreman.call('PUT', `${home}/photos/${id}/content`, file)
/**
 * A plain fetch, because the test needs the headers and the raw body of the response.
 */
const download = (id: string) =>
  fetch(`${service.url}/api${home}/photos/${id}/content`, {
    headers: { authorization: `Bearer ${foreman.token}` },
  })

describe('the bytes of a photo', () => {
  it('arrive, and every phone hears of it', async () => {
    const wall = photo(flat.id)
    await push(wall)
    // The change with the newest revision stands last in a pull, so this is the photo just
    // touched.
    const last = async () =>
      (await foreman.call<PullResponse>('GET', `${home}/sync/pull`)).body.changes.at(-1)
    const before = await last()
    expect(before).toMatchObject({ id: wall.id, uploaded: false })
    // The record alone is not enough for a download: until the bytes arrive there is nothing to
    // send.
    expect((await download(wall.id)).status).toBe(404)

    expect(await upload(wall.id)).toEqual({ status: 204, body: undefined })
    const { updatedAt } = wall
    // The upload leaves the updatedAt of the record as the phone set it. Only the revision rises,
    // by one, and that is how the other phones get the photo again.
    expect(await last()).toMatchObject({ id: wall.id, uploaded: true, updatedAt })
    expect((await last())!.revision).toBe(before!.revision + 1)

    // A second upload replaces both the bytes and their type.
    await upload(wall.id, new Blob(['another'], { type: 'image/png' }))
    const file = await download(wall.id)
    expect([file.headers.get('content-type'), await file.text()]).toEqual(['image/png', 'another'])
    // Whatever the bytes are, a browser must not take them for a page.
    expect(file.headers.get('x-content-type-options')).toBe('nosniff')

    await push(later(wall, { deleted: true }))
    // Deleting the record also ends the download, although the bytes were uploaded.
    expect((await download(wall.id)).status).toBe(404)
  })

  it('are refused with a reason', async () => {
    const wall = photo(flat.id)
    await push(wall)
    // One byte over the limit, the smallest file that must be refused.
    const tooLarge = new Blob([new Uint8Array(PHOTO_MAX_BYTES + 1)], { type: 'image/jpeg' })
    expect(await upload(wall.id, tooLarge)).toMatchObject({
      status: 413,
      body: { error: 'too_large' },
    })
    // Being declared as an image is not enough: SVG is among the types refused.
    expect((await upload(wall.id, new Blob(['<svg>'], { type: 'image/svg+xml' }))).status).toBe(415)
    // Bytes are taken only for a photo whose record has been pushed before.
    expect(await upload(randomUUID())).toMatchObject({
      status: 404,
      body: { error: 'photo_not_found' },
    })
  })
})

describe('the readings of photos', () => {
  it('show what stands at a wall, and keep what the crew decided', async () => {
    const wall = photo(flat.id, { roomId: kitchen.id, wallId: 'k1' })
    // The second photo also names a wall but is never uploaded, so the expected list below has one
    // entry and not two.
    await push(wall, photo(flat.id, { roomId: kitchen.id, wallId: 'k2' }))
    await upload(wall.id)
    const analyses = async () =>
      (
        await foreman.call<PhotoAnalysesResponse>(
          'GET',
          `${home}/projects/${flat.id}/photo-analyses`,
        )
      ).body
    const pending = { photoId: wall.id, roomId: kitchen.id, wallId: 'k1', status: 'pending' }
    expect(await analyses()).toMatchObject({
      enabled: true,
      analyses: [{ ...pending, result: null }],
    })

    // The reading is done at exactly 2000 ms, not only after them.
    nowMs += 2000
    const { result } = (await analyses()).analyses[0]!
    expect(result!.elements.map(({ type, left }) => [type, left])).toEqual([
      ['window', 0.25],
      ['radiator', 0.3],
      ['plumbing', 0.7],
      ['riser', 0.9],
    ])

    const path = `${home}/photos/${wall.id}/analysis`
    // The decision is sent for element 0, the window at the head of the list above.
    const accepted = { decision: 'accepted', elementId: 'window-1' }
    const decided = await foreman.call<PhotoAnalysisResponse>(
      'POST',
      `${path}/elements/0`,
      accepted,
    )
    expect(decided.body.analysis!.result!.elements[0]).toMatchObject(accepted)
    // Four elements have the indices 0 to 3, so 4 is the first one that does not exist.
    expect(await foreman.call('POST', `${path}/elements/4`, accepted)).toMatchObject({
      status: 404,
      body: { error: 'suggestion_not_found' },
    })

    // Three retries in a row: the first finds all four elements, the second none, the third all
    // four again. Each puts the reading back to pending, so the clock has to move on every time.
    for (const count of [4, 0, 4]) {
      const again = await foreman.call<PhotoAnalysisResponse>('POST', `${path}/retry`)
      expect(again.body.analysis).toMatchObject({ status: 'pending', result: null })
      nowMs += 2000
      expect((await analyses()).analyses[0]!.result!.elements).toHaveLength(count)
    }

    await service.dev('POST', '/ai', { photo: 'failed' })
    // The finished reading turns to failed without a retry, because the switch is consulted on
    // every request.
    expect((await analyses()).analyses[0]).toMatchObject({ status: 'failed', result: null })
    await service.dev('POST', '/ai', { photo: 'disabled' })
    // Switching off does not empty the list; the photo remains in it as disabled. The floor plans
    // below have a switch of their own and still work.
    expect(await analyses()).toMatchObject({ enabled: false, analyses: [{ status: 'disabled' }] })
  })

  it('list the rooms of a floor plan', async () => {
    const sheet = photo(flat.id, { kind: 'bti' })
    await push(sheet)
    const path = `${home}/projects/${flat.id}/bti`
    const sheets = async () => (await foreman.call<BtiResponse>('GET', path)).body.photos
    // A sheet is listed before its bytes arrive, unlike a wall photo. The wall photos of the same
    // flat do not appear here.
    expect(await sheets()).toMatchObject([
      { photoId: sheet.id, uploaded: false, status: 'pending' },
    ])

    await upload(sheet.id)
    // The reading began with the upload just above, so a full 2000 ms are needed from there.
    nowMs += 2000
    const [done] = await sheets()
    expect(done).toMatchObject({ uploaded: true, status: 'done', result: { totalAreaM2: 57.9 } })
    expect(done!.result!.rooms.map(({ name }) => name)).toContain('Санузел')

    // The retry answers with the whole list of sheets, the restarted one pending again.
    expect((await foreman.call('POST', `${path}/${sheet.id}/retry`)).body).toMatchObject({
      photos: [{ status: 'pending' }],
    })
    expect((await foreman.call('POST', `${path}/${randomUUID()}/retry`)).status).toBe(404)
  })
})
