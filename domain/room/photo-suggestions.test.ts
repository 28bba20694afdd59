/*
 * Checks how suggestions from photos are matched with the elements already on a wall, and which of
 * them become questions. `seen` makes a suggestion and `stateOf` turns the resulting map into a
 * plain object, so a missing id shows up as a missing key. The later cases follow open suggestions
 * into issue texts, severities and the completeness of the room.
 */
import { describe, expect, it } from 'vitest'
import type { PhotoSuggestion } from '../records/photo-ai.ts'
import { analyzeRoom } from './analysis.ts'
import {
  photoSuggestionIssues,
  suggestionStates,
  withPhotoSuggestions,
} from './photo-suggestions.ts'
import { hall } from './test-rooms.ts'

const seen = (id: string, fields: Partial<PhotoSuggestion> = {}): PhotoSuggestion => ({
  id,
  photoId: 'photo',
  wallId: 'w0',
  type: 'socket',
  confidence: 0.8,
  status: 'open',
  ...fields,
})
const oneSocket = hall([{ type: 'socket', offset: 500 }])
const stateOf = (room: ReturnType<typeof hall>, ...suggestions: PhotoSuggestion[]) =>
  Object.fromEntries(suggestionStates(room, suggestions))

describe('suggestionStates', () => {
  it('covers the surest suggestions of a photo by the elements on the wall', () => {
    // One socket stands on the wall, so it covers one suggestion of the photo: `b` with the
    // default 0.8 goes before `a` with 0.6.
    expect(stateOf(oneSocket, seen('a', { confidence: 0.6 }), seen('b'))).toEqual({
      a: 'open',
      b: 'covered',
    })
    // Places are counted for each photo separately, so the same socket answers both.
    expect(stateOf(oneSocket, seen('a'), seen('b', { photoId: 'other' }))).toEqual({
      a: 'covered',
      b: 'covered',
    })
  })

  it('lets accepted suggestions take a place and dismissed ones none', () => {
    // Accepted goes first whatever its confidence, so `a` with 0.1 uses up the only socket and `b`
    // stays open.
    expect(
      stateOf(oneSocket, seen('a', { status: 'accepted', confidence: 0.1 }), seen('b')),
    ).toEqual({
      a: 'accepted',
      b: 'open',
    })
    expect(stateOf(oneSocket, seen('a', { status: 'dismissed' }), seen('b'))).toEqual({
      a: 'dismissed',
      b: 'covered',
    })
  })

  it('matches risers by what they carry and plumbing by its fixture', () => {
    const room = hall([{ type: 'riser', medium: 'sewer' }, { type: 'plumbing' }])
    const riser = (id: string, medium: 'water' | 'sewer', confidence: number) =>
      seen(id, { type: 'riser', medium, confidence })
    // Both suggestions compete for the one riser, as the medium is not part of their kind. The
    // matching medium outranks confidence, so 0.3 wins over 0.9.
    expect(stateOf(room, riser('water', 'water', 0.9), riser('sewer', 'sewer', 0.3))).toEqual({
      water: 'open',
      sewer: 'covered',
    })
    const plumbing = (id: string, fixture: 'bath' | 'sink') =>
      seen(id, { type: 'plumbing', fixture })
    // The room's plumbing names no fixture and counts as a sink, which leaves the bath without a
    // counterpart.
    expect(stateOf(room, plumbing('bath', 'bath'), plumbing('sink', 'sink'))).toEqual({
      bath: 'open',
      sink: 'covered',
    })
  })

  it('knows nothing of a wall that the room lacks', () => {
    expect(stateOf(oneSocket, seen('a', { wallId: 'gone' }))).toEqual({})
  })
})

describe('questions about photos', () => {
  it('asks once for each kind on a wall, by the surest photo', () => {
    // The sockets of two photos merge into one question, led by `b`; 0.5 is just enough for an
    // error. Risers are split by medium here, so water and sewer are asked about separately.
    const issues = photoSuggestionIssues(hall(), [
      seen('a', { confidence: 0.49 }),
      seen('b', { photoId: 'other', confidence: 0.5 }),
      seen('c', { type: 'riser', medium: 'water', confidence: 0.49 }),
      seen('d', { type: 'riser', medium: 'sewer' }),
    ])
    expect(issues.map(({ suggestionId, severity }) => [suggestionId, severity])).toEqual([
      ['b', 'error'],
      ['c', 'warning'],
      ['d', 'error'],
    ])
  })

  it.each<[Partial<PhotoSuggestion>, string]>([
    [{}, 'розетку. Это розетка? Какие размеры?'],
    [{ type: 'plumbing' }, 'сантехнику. Это сантехника? Какие размеры?'],
    [
      { type: 'plumbing', fixture: 'toilet', installation: true },
      'унитаз на инсталляции. Это унитаз на инсталляции? Сколько от угла?',
    ],
    [{ type: 'riser', medium: 'gas' }, 'газовую трубу. Это газ? Сколько от угла?'],
  ])('%j', (fields, question) => {
    const [issue] = photoSuggestionIssues(hall(), [seen('a', fields)])
    expect(issue?.message).toBe(`Зал: на фото стены 1 похоже на ${question}`)
  })

  it('joins them to the analysis, or returns the very same one', () => {
    const analysis = analyzeRoom(oneSocket)
    // `toBe` compares identity: a covered suggestion adds no issue, so no new object may be made.
    expect(withPhotoSuggestions(analysis, [seen('a')])).toBe(analysis)

    const asked = withPhotoSuggestions(analysis, [seen('a', { type: 'door' })])
    expect([analysis.complete, asked.complete]).toEqual([true, false])
    expect(asked.issues).toHaveLength(analysis.issues.length + 1)
  })
})
