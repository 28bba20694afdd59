import type { Room, WallElement } from '@crew/domain/records/room'
import { describe, expect, it } from 'vitest'
import {
  addElement,
  applyUndo,
  commitMoves,
  dropElement,
  setElementField,
  undoForMove,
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

  it('are taken back whole', () => {
    const undo = undoForMove(room, ['n'])
    const edited = setElementField(room, 'n', 'elevation', 300)
    expect(applyUndo(edited, undo)).toEqual(room)
  })

  it('take a new point away even after it was edited, and bring a deleted one back last', () => {
    const added = addElement({ ...room, elements: [measured] }, fromNorms)
    const edited = setElementField(added, 'n', 'offset', 1)
    expect(applyUndo(edited, { restore: [], remove: ['n'] }).elements).toEqual([measured])

    const undo = { restore: [measured], remove: [] }
    expect(applyUndo(dropElement(room, 'm'), undo).elements).toEqual([fromNorms, measured])
  })
})
