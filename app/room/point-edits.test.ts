import type { Room, WallElement } from '@crew/domain/records/room'
import { describe, expect, it } from 'vitest'
import {
  addElement,
  applyUndo,
  commitMoves,
  dropElement,
  patchElement,
  setElementField,
  undoFor,
} from './point-edits'

const measured: WallElement = { id: 'm', type: 'socket', wallId: 'w', offset: 500, gang: 2 }
const fromNorms: WallElement = {
  id: 'n',
  type: 'switch',
  wallId: 'w',
  offset: 900,
  source: { kind: 'norm_auto' },
}
const room: Room = { id: 'r', name: 'Кухня', walls: [], elements: [measured, fromNorms] }

describe('edits of wall points', () => {
  it('confirm a point that waited for the check, and leave others as they were', () => {
    const moved = commitMoves(room, [
      { id: 'm', offset: 1, elevation: 2 },
      { id: 'n', offset: 3, elevation: 4 },
    ])
    expect(moved.elements).toEqual([
      { ...measured, offset: 1, elevation: 2 },
      { ...fromNorms, offset: 3, elevation: 4, confirmed: true },
    ])
    expect(commitMoves(room, [])).toBe(room)

    const cleared = setElementField(room, 'n', 'offset', undefined).elements![1]!
    expect(cleared).not.toHaveProperty('offset')
    expect(cleared.confirmed).toBe(true)
  })

  const undo = (step: (room: Room) => Room, since: (room: Room) => Room = (same) => same) => {
    const after = step(room)
    return applyUndo(since(after), undoFor(room, after)).elements
  }
  const moved = (latest: Room) =>
    commitMoves(latest, [{ id: 'n', offset: 100, elevation: 300, width: 50 }])
  const set = (change: Partial<WallElement>) => (latest: Room) =>
    patchElement(latest, 'n', (element) => ({ ...element, ...change }))

  it('are taken back whole', () => {
    expect(undo(moved)).toEqual(room.elements)
    expect(undo(set({}))).toEqual(room.elements)
  })

  it.each<[string, Partial<WallElement>, Partial<WallElement>]>([
    ['details set since', { gang: 2, switchKind: 'cross' }, { offset: 900 }],
    ['an offset set since, and the place with it', { offset: 700 }, { elevation: 300, width: 50 }],
    ['a height set since, and the place with it', { elevation: 1 }, { offset: 100, width: 50 }],
    ['another wall', { wallId: 'w2' }, { offset: 100 }],
  ])('leave %s', (_, since, rest) => {
    const [, point] = undo(moved, set(since))!
    expect(point).toMatchObject({ ...since, ...rest })
    expect(point?.confirmed, 'a hand has set that place').toBe(
      rest.offset === 900 ? undefined : true,
    )
  })

  it('leave a point deleted that was deleted since', () => {
    expect(undo(moved, (latest) => dropElement(latest, 'n'))).toEqual([measured])
  })

  it('take a new point away even after it was edited, and bring a deleted one back last', () => {
    const socket = { ...measured, id: 'new' }
    const edited = (latest: Room) => setElementField(latest, 'new', 'offset', 1)
    expect(undo((latest) => addElement(latest, socket), edited)).toEqual(room.elements)
    expect(undo((latest) => dropElement(latest, 'm'))).toEqual([fromNorms, measured])
  })
})
