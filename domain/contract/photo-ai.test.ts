/*
 * Checks how AI readings of wall photos become suggestions, how a proposed element starts a wall
 * element, and how a confidence number is worded. Two builders supply a plain socket and a
 * finished analysis on a known wall, so each case overrides just the fields it is about.
 */
import { describe, expect, it } from 'vitest'
import type { PhotoAiElementView, PhotoAnalysisView } from '../records/photo-ai.ts'
import { confidenceLabel, photoAiElementFields, photoSuggestions } from './photo-ai.ts'

function proposed(index: number, fields: Partial<PhotoAiElementView>): PhotoAiElementView {
  return {
    index,
    type: 'socket',
    confidence: 0.9,
    left: 0,
    width: 0.1,
    note: '',
    decision: null,
    elementId: null,
    ...fields,
  }
}

function analysis(
  elements: PhotoAiElementView[],
  fields: Partial<PhotoAnalysisView> = {},
): PhotoAnalysisView {
  return {
    photoId: 'photo',
    roomId: 'room',
    wallId: 'wall',
    status: 'done',
    model: null,
    createdAt: '',
    updatedAt: '',
    error: null,
    result: { elements, summary: '' },
    ...fields,
  }
}

describe('photoSuggestions', () => {
  it('keeps only the fields that fit the element', () => {
    // Carries all three optional fields at once, so each type shows what it drops: a socket all of
    // them, a riser the two plumbing ones, plumbing the medium.
    const odd = { medium: 'gas', fixture: 'bath', installation: true } as const
    const suggestions = photoSuggestions([
      analysis([
        proposed(0, odd),
        proposed(1, { ...odd, type: 'riser' }),
        proposed(2, { ...odd, type: 'plumbing' }),
        proposed(3, { type: 'plumbing' }),
      ]),
    ])
    const common = { photoId: 'photo', wallId: 'wall', confidence: 0.9, status: 'open' }
    expect(suggestions).toEqual([
      { ...common, id: 'photo:0', type: 'socket' },
      { ...common, id: 'photo:1', type: 'riser', medium: 'gas' },
      { ...common, id: 'photo:2', type: 'plumbing', fixture: 'bath', installation: true },
      { ...common, id: 'photo:3', type: 'plumbing' },
    ])
  })

  it('believes the latest decision of this phone before the service', () => {
    const elements = [
      proposed(0, { decision: 'dismissed' }),
      proposed(1, { decision: 'dismissed' }),
    ]
    // Both entries name index 0. They go into a map by suggestion id, where the later replaces the
    // earlier, so 'accepted' wins. Index 1 has no entry here and keeps the decision stored on its
    // element.
    const decisions = (['dismissed', 'accepted'] as const).map((decision) => ({
      photoId: 'photo',
      index: 0,
      decision,
    }))
    expect(photoSuggestions([analysis(elements)], decisions).map(({ status }) => status)).toEqual([
      'accepted',
      'dismissed',
    ])
  })

  // Each case breaks one of the three conditions for an analysis to count; one is enough to drop
  // all its elements.
  it.each([{ wallId: null }, { status: 'pending' as const }, { result: null }])(
    'finds none in an analysis with %j',
    (fields) => {
      expect(photoSuggestions([analysis([proposed(0, {})], fields)])).toEqual([])
    },
  )
})

it('starts a wall element from a proposed one', () => {
  // Plumbing without a fixture falls back to a toilet, and installation is left out rather than
  // set to undefined.
  expect(photoAiElementFields(proposed(0, { type: 'plumbing' }))).toEqual({
    type: 'plumbing',
    fixture: 'toilet',
  })
  expect(
    photoAiElementFields(proposed(0, { type: 'riser', medium: 'gas', installation: true })),
  ).toEqual({
    type: 'riser',
    medium: 'gas',
  })
})

it('says how sure the AI is', () => {
  // Both thresholds belong to the upper label: 0.8 is already sure, 0.5 already likely.
  expect([0.8, 0.79, 0.5, 0.49].map(confidenceLabel)).toEqual([
    'уверенно',
    'похоже',
    'похоже',
    'не уверен',
  ])
})
