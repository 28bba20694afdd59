import { randomUUID } from 'node:crypto'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { API_ROUTES } from '../api/routes.ts'
import { photo, project, room } from '../testing/changes.ts'
import { createBrigade, type Person, startTeam, type Team } from '../testing/test-service.ts'

const OPEN_TO_ANYBODY = [
  'GET /health',
  'POST /client-errors',
  'POST /auth/otp/request',
  'POST /auth/otp/verify',
]

const flat = project()
const kitchen = room(flat.id)
const wall = photo(flat.id, { roomId: kitchen.id, wallId: 'k1' })
const noteId = randomUUID()
const PLASTER = { name: 'Штукатурка стен', unit: 'м²', room: null }
const NOT_FOUND = expect.stringMatching(/^(project|photo|voice_note)_not_found$/)
const JPEG = new Blob(['photo'], { type: 'image/jpeg' })
const SOUND = new Blob(['sound'], { type: 'audio/mp4' })
const recording = new URLSearchParams({
  projectId: flat.id,
  durationMs: '1500',
  recordedAt: '2027-01-01T12:00:00.000Z',
})

let team: Team
/** Every address of the API, with the ids of what the team's foreman has stored. */
let routes: { line: string; method: string; path: string }[]

beforeAll(async () => {
  team = await startTeam({}, { allProjects: false })
  const { foreman, home, brigadeId } = team
  await team.push(foreman, flat, kitchen, wall)
  await foreman.call('PUT', `${home}/photos/${wall.id}/content`, JPEG)
  await foreman.call('PUT', `${home}/voice-notes/${noteId}?${recording}`, SOUND)

  const ids = new Map([
    [':brigade', brigadeId],
    [':project', flat.id],
    [':photo', wall.id],
    [':note', noteId],
    [':user', foreman.user.id],
    [':index', '0'],
  ])
  routes = API_ROUTES.map(({ method, path }) => ({
    line: `${method} ${path.join('/')}`,
    method,
    path: path.map((part) => ids.get(part) ?? part).join('/'),
  }))
})
afterAll(() => team.service.close())

describe('the API', () => {
  it('answers only those who have signed in', async () => {
    const open: string[] = []
    for (const { line, method, path } of routes) {
      if ((await team.service.call(method, path)).status !== 401) open.push(line)
    }
    expect(open).toEqual(OPEN_TO_ANYBODY)
  })

  it('shows a brigade to nobody else, though they know all its ids', async () => {
    const stranger = await team.service.signIn('+996555000021')
    await createBrigade(stranger)
    for (const { line, method, path } of routes.filter(({ line }) => line.includes(':brigade'))) {
      const { body } = await stranger.call(method, path)
      expect([line, body]).toEqual([line, expect.objectContaining({ error: 'brigade_not_found' })])
    }
  })

  describe('keeps a project from a master who is not on it', () => {
    const ask = (who: Person, method: string, path: string, body?: unknown) =>
      who.call(method, team.home + path, body)
    const dictation = { projectId: flat.id, text: 'стена 1 три метра' }

    it.each([
      ['works', 'GET', `/projects/${flat.id}/works`],
      ['purchases', 'GET', `/projects/${flat.id}/purchases`],
      [
        'marks of purchases',
        'PUT',
        `/projects/${flat.id}/purchases/marks`,
        { phase: 'rough', key: 'a', quantity: 1 },
      ],
      ['readings of photos', 'GET', `/projects/${flat.id}/photo-analyses`],
      ['floor plans', 'GET', `/projects/${flat.id}/bti`],
      ['voice notes', 'GET', `/projects/${flat.id}/voice-notes`],
      ['a photo', 'GET', `/photos/${wall.id}/content`],
      ['the upload of a photo', 'PUT', `/photos/${wall.id}/content`, JPEG],
      ['another reading', 'POST', `/photos/${wall.id}/analysis/retry`],
      ['decisions', 'POST', `/photos/${wall.id}/analysis/elements/0`, { decision: 'dismissed' }],
      ['a recording', 'GET', `/voice-notes/${noteId}/audio`],
      ['the upload of a recording', 'PUT', `/voice-notes/${noteId}?${recording}`, SOUND],
      ['another transcript', 'POST', `/voice-notes/${noteId}/retry`],
      ['dictation', 'POST', '/dictation/parse', { ...dictation, room: { walls: 4, elements: [] } }],
      [
        'dictated reports',
        'POST',
        '/dictation/report',
        { ...dictation, works: [PLASTER], rooms: [] },
      ],
    ])('%s', async (_, method, path, body?: unknown) => {
      const answer = await ask(team.master, method, path, body)
      expect(answer).toMatchObject({ status: 404, body: { error: NOT_FOUND } })
    })

    it('its id, as the place of the next first step', async () => {
      const next = async (who: Person) => (await ask(who, 'GET', '/onboarding')).body
      expect(await next(team.foreman)).toMatchObject({ projectId: flat.id })
      expect(await next(team.master)).toMatchObject({ projectId: null })
    })
  })
})
