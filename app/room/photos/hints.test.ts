import type { PhotoAiElement } from '@crew/domain/records/photo-ai'
import { describe, expect, it } from 'vitest'
import { fromPhotoTitle, suggestionFrom, suggestionParams, suggestionText } from './hints'

const seen = { confidence: 0.6, left: 0.25, width: 0.1, note: '', index: 2 }

describe('a hint from a photo', () => {
  it.each<[Partial<PhotoAiElement>, name: string, question: string | null, title: string]>([
    [{ type: 'window' }, 'Окно', null, 'ИИ по фото: похоже на окно'],
    [{ type: 'socket' }, 'Розетка', null, 'ИИ по фото: похоже на розетку'],
    [{ type: 'riser', medium: 'water' }, 'Стояк', null, 'ИИ по фото: похоже на стояк'],
    [
      { type: 'riser', medium: 'gas' },
      'Газовая труба',
      'Похоже на газовую трубу. Это газ?',
      'ИИ по фото: похоже на газовую трубу. Это газ?',
    ],
    [{ type: 'plumbing' }, 'Унитаз', null, 'ИИ по фото: похоже на унитаз'],
    [{ type: 'plumbing', fixture: 'bath' }, 'Ванна', null, 'ИИ по фото: похоже на ванну'],
    [
      { type: 'plumbing', installation: true },
      'Унитаз на инсталляции',
      'Это унитаз на инсталляции?',
      'ИИ по фото: похоже на унитаз на инсталляции. Это унитаз на инсталляции?',
    ],
  ])('%o keeps its words on the way to the element form', (fields, name, question, title) => {
    const hint = { type: 'window', ...seen, ...fields } as const
    expect(suggestionText(hint)).toEqual({ name, question })

    const suggestion = suggestionFrom({ ...suggestionParams('photo', hint), wallId: 'w1' })
    expect(suggestion).toMatchObject({
      photoId: 'photo',
      index: 2,
      wallId: 'w1',
      confidence: 0.6,
      left: 0.25,
    })
    expect(suggestion && fromPhotoTitle(suggestion)).toBe(title)
  })

  it.each([
    ['no number', { suggestion: undefined }],
    ['an empty number', { suggestion: '' }],
    ['a negative number', { suggestion: '-1' }],
    ['a broken number', { suggestion: '1.5' }],
    ['no photo', { photoId: '' }],
    ['an unknown kind', { type: 'sofa' }],
  ])('is none with %s', (_, params) => {
    expect(
      suggestionFrom({ type: 'window', photoId: 'photo', suggestion: '0', ...params }),
    ).toBeNull()
  })

  it('takes what can be read of damaged parameters', () => {
    const params = { type: 'riser', photoId: 'photo', suggestion: '0', left: 'x', medium: 'water' }
    expect(suggestionFrom({ ...params, confidence: 'x' })).toEqual({
      type: 'riser',
      photoId: 'photo',
      index: 0,
      confidence: 0.5,
    })
    expect(suggestionFrom({ ...params, confidence: '7' })?.confidence).toBe(1)
    expect(suggestionFrom({ ...params, type: 'plumbing', fixture: 'sofa' })?.fixture).toBe('toilet')
  })
})
