/*
 * Follows an element through the form's draft and back without drawing the form. Two helpers do
 * the walking: `edited` opens a stored element, applies a change and saves it, and `save` turns a
 * finished draft into an element. The first group looks at which fields survive that trip, the
 * second at when a save is refused, what a photo's hint adds and which wall a new draft starts on.
 */
import type { Room, WallElement } from '@crew/domain/records/room'
import { withoutUndefined } from '@crew/domain/room/edits'
import { describe, expect, it } from 'vitest'
import type { ElementSuggestion } from '../photos/hints'
import { type ElementDraft, elementFrom, gangOf, openDraft, refusal } from './draft'

/**
 * Two walls, so that a test can tell the first one, which is the fallback, from one that was asked
 * for.
 */
const room: Room = { id: 'r', name: 'Кухня', walls: [{ id: 'w1' }, { id: 'w2' }] }
/**
 * A form opened from nothing: no element and no hint.
 */
const NEW = { element: undefined, hint: null }

/**
 * The same origin serves opening and saving, as in the form, since `elementFrom` builds on the
 * stored element. A test that names no type gets a socket.
 */
function edited(element: Partial<WallElement>, change: Partial<ElementDraft> = {}) {
  const stored: WallElement = { id: 'e', wallId: 'w1', type: 'socket', ...element }
  const origin = { element: stored, hint: null }
  return save({ ...openDraft(room, origin), ...change }, origin)
}

/**
 * The check narrows `kind` and `wallId` to what `elementFrom` accepts. Fields that it leaves
 * undefined are dropped, so the result can be compared with a plain stored element.
 */
function save(draft: ElementDraft, origin: Parameters<typeof elementFrom>[2]) {
  const { kind, wallId } = draft
  if (kind === null || kind === 'ceiling' || !wallId) throw new Error('nothing to save')
  return withoutUndefined(elementFrom({ ...draft, kind, wallId }, 'e', origin))
}

describe('the element that a form gives', () => {
  // Opening and saving must not add or lose a field. The radiator's row names its kind and
  // connection because `elementFrom` writes both for every radiator; the socket's row has a zero
  // offset, which must not pass for an empty one.
  it.each<Partial<WallElement>>([
    { type: 'window', offset: 900, width: 1400, height: 1450, elevation: 850 },
    { type: 'socket', offset: 0, gang: 6, dedicatedLine: 'stove', note: 'у плиты' },
    { type: 'switch', gang: 2, switchKind: 'two_way' },
    { type: 'riser', medium: 'gas', depth: 32 },
    { type: 'plumbing', fixture: 'toilet', installation: true },
    { type: 'lowvoltage', lowVoltage: 'tv', gang: 2 },
    { type: 'led', width: 1500, ledWattsPerM: 14.4 },
    {
      type: 'radiator',
      radiatorWork: 'new',
      radiatorKind: 'panel',
      radiatorConnection: 'bottom',
      width: 1000,
    },
  ])('is the stored one while nothing is changed: %o', (element) => {
    expect(edited(element)).toEqual({ id: 'e', wallId: 'w1', ...element })
  })

  // The draft holds on to answers of the former kind, and the save drops them. A door keeps the
  // socket's offset but not its elevation, keys, line or depth; a bath loses the toilet's
  // installation, and a camera the number of places.
  it('keeps only what its new kind has', () => {
    const socket = {
      offset: 300,
      elevation: 900,
      gang: 2,
      dedicatedLine: 'oven',
      depth: 5,
    } as const
    expect(edited(socket, { kind: 'door' })).toEqual({
      id: 'e',
      wallId: 'w1',
      type: 'door',
      offset: 300,
    })
    expect(
      edited({ type: 'plumbing', fixture: 'toilet', installation: true }, { fixture: 'bath' }),
    ).toEqual({ id: 'e', wallId: 'w1', type: 'plumbing', fixture: 'bath' })
    expect(
      edited({ lowVoltage: 'tv', gang: 3 }, { kind: 'lowvoltage', lowVoltage: 'camera' }),
    ).toEqual({ id: 'e', wallId: 'w1', type: 'lowvoltage', lowVoltage: 'camera' })
  })

  // The limit is the length of KEY_OPTIONS: a stored 5 is shown as 3, and is saved as 3 even if
  // nothing else was touched.
  it('has no more keys than a switch can have', () => {
    const origin = {
      element: { id: 'e', wallId: 'w1', type: 'switch', gang: 5 } as const,
      hint: null,
    }
    expect(gangOf(openDraft(room, origin))).toBe(3)
    expect(edited({ type: 'switch', gang: 5 }).gang).toBe(3)
  })

  // Saving counts as a check for a point that was placed automatically. A measured one gets no
  // mark.
  it.each([
    ['measured', undefined],
    ['norm_auto', true],
    ['design_ai', true],
    ['photo_ai', true],
  ] as const)('placed as %s is confirmed: %s', (kind, confirmed) => {
    expect(edited({ source: { kind } }).confirmed).toBe(confirmed)
  })
})

describe('a save', () => {
  const hint: ElementSuggestion = {
    type: 'window',
    photoId: 'p',
    index: 0,
    wallId: 'w2',
    confidence: 0.9,
  }
  const fromHint = { element: undefined, hint }

  // The checks run in order, and the first to fail gives the text: kind, wall, then wattage. The
  // value 51 is refused for an LED strip but ignored for a socket, whose form doesn't ask for it.
  it.each<[Partial<ElementDraft>, string | null]>([
    [{}, 'Выберите, что это: окно, дверь…'],
    [{ kind: 'window', wallId: 'gone' }, 'Выберите стену.'],
    [{ kind: 'window' }, null],
    [{ kind: 'led', ledWatts: '14,4' }, null],
    [{ kind: 'led', ledWatts: '51' }, 'Мощность ленты — число Вт на метр, например 9,6 или 14,4.'],
    [{ kind: 'socket', ledWatts: '51' }, null],
  ])('of %o is refused with %s', (change, text) => {
    expect(refusal({ ...openDraft(room, NEW), ...change }, room, NEW)).toBe(text)
  })

  // The offset is given here, so the refusal names just the other three required sizes. Without a
  // hint a window may be saved with none, as the rows above show.
  it('of a hint insists on what was measured, and remembers the photo', () => {
    const draft = openDraft(room, fromHint, 'w2')
    expect(refusal({ ...draft, offset: 900 }, room, fromHint)).toBe(
      'Впишите замеры: ширина, высота, высота подоконника.',
    )

    const sizes = { offset: 900, width: 1400, height: 1450, elevation: 850 }
    expect(refusal({ ...draft, ...sizes }, room, fromHint)).toBeNull()
    expect(save({ ...draft, ...sizes }, fromHint)).toEqual({
      id: 'e',
      type: 'window',
      wallId: 'w2',
      ...sizes,
      source: { kind: 'photo_ai', confidence: 0.9 },
      confirmed: true,
      photoIds: ['p'],
    })
  })

  it('starts on the wall that it was opened for, else on the first', () => {
    const wallOf = (wallId?: string) => openDraft(room, NEW, wallId).wallId
    expect([wallOf('w2'), wallOf()]).toEqual(['w2', 'w1'])
  })
})
