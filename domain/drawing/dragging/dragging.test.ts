/*
 * Exercises the drag, plan-drag, exact-placing and drop gestures on small rooms and checks the
 * placement each returns. Most cases go through `drag`, which builds a hall from a list and moves
 * its first item, `e0`, along wall `w0`; later items act as obstacles or snap sources. Guides take
 * part only when a case passes a `tolerance`, so cases without one show plain rounding and
 * pushing. Expected numbers rest on a wall 4000 long and a single socket reaching 40 to each side
 * of its handle.
 */
import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../records/room.ts'
import { hall, roomOf } from '../../room/test-rooms.ts'
import { dragAlongWallOnPlan, dragElement, dropNewElement, placeExact } from './dragging.ts'
import type { PlaceOptions } from './snap-guides.ts'

type Item = Partial<WallElement> & Pick<WallElement, 'type'>

const socket: Item = { type: 'socket', offset: 2500, elevation: 300 }
const door: Item = { type: 'door', offset: 1000, width: 800, height: 2000 }
/**
 * Spans 1000 to 2000 along the wall with its middle at 1500 and its lower edge at 900; the
 * snapping and pushing cases below count on these edges.
 */
const window: Item = { type: 'window', offset: 1000, width: 1000, elevation: 900, height: 1400 }

/** Drags the first of these elements. */
function drag(items: readonly Item[], u: number, z: number, options?: PlaceOptions) {
  return dragElement(hall(items), 'w0', 'e0', u, z, options)
}

describe('dragElement', () => {
  // With no tolerance the reach is 0 and no guide is tried. The default step of 10 turns 734.4
  // into 730 and 456 into 460, while step 0 leaves only the rounding to whole millimetres.
  it('rounds to the grid when nothing snaps', () => {
    expect(drag([socket], 734.4, 456)).toEqual({
      offset: 730,
      elevation: 460,
      snaps: [],
      pushed: false,
      blocked: false,
    })
    expect(drag([socket], 734.4, 456, { step: 0 })).toMatchObject({ offset: 734, elevation: 456 })
  })

  // Each row gives the items, the finger's `u`, the expected offset and the first snap's label.
  // Distances from the door run to the socket's handle (1000 - 300 = 700), those from the window
  // and the corner to its edge (1000 - 100 - 40 = 860, 150 + 40 = 190). The strip is held by its
  // start, so 1500 + 500 puts its far end on the box at 2000.
  it.each([
    ['a socket to 300 from a door', [socket, door], 690, 700, '300 от двери'],
    ['a switch to 200 from a door', [{ type: 'switch' }, door], 790, 800, '200 от двери'],
    ['a socket to 100 from a window', [socket, window], 870, 860, '100 от окна'],
    ['a socket to 150 from the corner', [socket], 200, 190, '150 от угла'],
    ['a double socket to 150 from the corner', [{ ...socket, gang: 2 }], 230, 226, '150 от угла'],
    ['a socket to another one', [socket, { ...socket, offset: 3333 }], 3340, 3333, 'ось: розетка'],
    ['a sink to the middle of a window', [{ type: 'plumbing' }, window], 1510, 1500, 'центр окна'],
    [
      'a strip to the edge of a box',
      [
        { type: 'led', width: 500 },
        { type: 'box', offset: 2000, width: 400 },
      ],
      1490,
      1500,
      'край короба',
    ],
  ] as const)('snaps %s', (_, items, u, offset, label) => {
    const placed = drag(items, u, 500, { tolerance: 30 })
    expect(placed?.offset).toBe(offset)
    expect(placed?.snaps[0]?.label).toBe(label)
  })

  it('snaps to usual heights and to the heights of other points', () => {
    // Plain rounding would turn 305 into 310, so 300 can only come from the height guide.
    expect(drag([socket], 2000, 305, { tolerance: 20 })).toMatchObject({
      elevation: 300,
      snaps: [{ axis: 'z', at: 300, kind: 'height', label: '300' }],
    })
    const other: Item = { type: 'switch', offset: 500, elevation: 1234 }
    expect(drag([socket, other], 2000, 1230, { tolerance: 20 })?.snaps).toMatchObject([
      { axis: 'z', at: 1234, refId: 'e1' },
    ])
    // An ignored element stops being a source of guides, though it is still in the room.
    expect(drag([socket, other], 2000, 1230, { tolerance: 20, ignore: ['e1'] })?.snaps).toEqual([])
  })

  it('gives up a height before it gives up a place along the wall', () => {
    // 100 from the left edge of the window is free at any height, 300 mm high only beside it.
    const low: Item = { type: 'radiator', offset: 700, width: 400, elevation: 100, height: 300 }
    // The middle of the window, 1500, and height 300 are both in reach, and the radiator ends at
    // 1100, so the first pair tried is free.
    expect(drag([socket, low, window], 1500, 420, { tolerance: 130 })).toMatchObject({
      offset: 1500,
      snaps: [{ axis: 'u' }, { axis: 'z', at: 300 }],
    })
    // Now the radiator spans 1200 to 2000 and is 400 high at its top, so a socket at 300 would
    // overlap it. Heights are tried in the inner loop, ending with the unsnapped one, before the
    // next place along the wall; 450 clears the radiator by 10 and 1500 is kept.
    const wide = { ...low, offset: 1200, width: 800 }
    expect(drag([socket, wide, window], 1500, 450, { tolerance: 160, step: 1 })).toMatchObject({
      offset: 1500,
      elevation: 450,
      snaps: [{ axis: 'u' }],
    })
  })

  it('pushes an element out of what is in its way', () => {
    // The free places beside the door are 960 and 1840; 960 is nearer to 1100.
    expect(drag([socket, door], 1100, 1000)).toMatchObject({ offset: 960, pushed: true, snaps: [] })
    const under = { ...window, offset: 600, width: 800 }
    // Going under the window would take just 20 mm, but sideways places are tried first. 560 and
    // 1440 are equally far from 1000, and the stable sort keeps the left one, which was added
    // first.
    expect(drag([socket, under], 1000, 880)).toMatchObject({ offset: 560, elevation: 880 })
  })

  it('goes under a window that fills the wall, unless the height is locked', () => {
    const room: Room = roomOf([1200, 3000, 1200, 3000], {
      elements: [
        { id: 'socket', type: 'socket', wallId: 'w0', offset: 600, elevation: 880 },
        { id: 'window', type: 'window', wallId: 'w0', offset: 0, width: 1200, elevation: 900 },
      ],
    })
    // No sideways place is free on a wall 1200 long. The socket's top at 920 overlaps the window
    // by 20, so the handle drops from 880 to 860.
    expect(dragElement(room, 'w0', 'socket', 600, 880)).toMatchObject({
      elevation: 860,
      pushed: true,
    })
    expect(dragAlongWallOnPlan(room, 'socket', { x: 700, y: 0 })).toMatchObject({
      offset: 600,
      elevation: 880,
      blocked: true,
    })
  })

  // A box, unlike a window or radiator, offers no place over or under it, so the result falls back
  // to the stored 2500 and 300.
  it('leaves an element where it was when every place is taken', () => {
    const full: Item = { type: 'box', offset: 0, width: 4000 }
    expect(drag([socket, full], 1000, 1000)).toEqual({
      offset: 2500,
      elevation: 300,
      snaps: [],
      pushed: false,
      blocked: true,
    })
  })

  it('takes an element over from another wall', () => {
    // The point is clamped so that the socket's edge meets the end of `w1`: 3000 - 40 = 2960. An
    // unknown wall or element gives null instead.
    expect(dragElement(hall([socket]), 'w1', 'e0', 5000, 300)).toMatchObject({ offset: 2960 })
    expect(dragElement(hall([socket]), 'x', 'e0', 0, 0)).toBeNull()
    expect(dragElement(hall([socket]), 'w0', 'x', 0, 0)).toBeNull()
  })
})

describe('dragAlongWallOnPlan', () => {
  // With the height locked, the result reports the stored height even where clamping to the wall
  // lowers the point that is tested for room.
  it.each([
    ['a sensor just above the floor', { type: 'lowvoltage', offset: 1000, elevation: 10 }, 10],
    ['a socket of an odd height', { ...socket, height: 81, elevation: 300 }, 300],
    ['a light above the wall', { type: 'light', offset: 1000, elevation: 2690 }, 2690],
    ['a socket without a height', { type: 'socket', offset: 1000 }, 300],
  ] as const)('keeps the height of %s', (_, item, elevation) => {
    expect(dragAlongWallOnPlan(hall([item]), 'e0', { x: 2000, y: 100 })).toMatchObject({
      offset: 2000,
      elevation,
      blocked: false,
    })
  })

  it('keeps the distance at which the finger took hold', () => {
    expect(
      dragAlongWallOnPlan(hall([socket]), 'e0', { x: 2000, y: 0 }, { grabDu: 30 })?.offset,
    ).toBe(1970)
  })
})

describe('placeExact', () => {
  // The tolerance passed here is overridden with 0. Otherwise 701 would snap to 700, which is 300
  // from the door.
  it('places to the millimetre and ignores guides', () => {
    const room = hall([socket, door])
    expect(
      placeExact(room, 'w0', room.elements![0]!, { u: 701, z: 303 }, { tolerance: 50 }),
    ).toMatchObject({ offset: 701, elevation: 303, snaps: [] })
  })
})

describe('dropNewElement', () => {
  const drop = (type: WallElement['type'], room = hall(), init = {}) =>
    dropNewElement(room, 'w0', type, { u: 2000, z: 1000 }, { id: 'new', init })

  it('starts an element with its usual kind', () => {
    expect(drop('lowvoltage')?.element).toEqual({
      id: 'new',
      type: 'lowvoltage',
      wallId: 'w0',
      lowVoltage: 'internet',
      offset: 2000,
      elevation: 1000,
    })
    // The default fixture fills in only what `init` leaves out, so a bath stays a bath.
    expect(drop('plumbing')?.element.fixture).toBe('sink')
    expect(drop('plumbing', hall(), { fixture: 'bath' })?.element.fixture).toBe('bath')
  })

  it('centres a strip on the finger, no longer than the wall', () => {
    // The finger at 2000 marks the middle, so the start is 2000 - 500 = 1500. On the 800 wall the
    // length is cut to 800 first, and the clamp then brings the start back to 0.
    expect(drop('led')?.element).toMatchObject({ offset: 1500, width: 1000 })
    const short = roomOf([800, 3000, 800, 3000])
    expect(drop('led', short)?.element).toMatchObject({ offset: 0, width: 800 })
  })

  it('gives no position when the wall is full', () => {
    const full = hall([{ type: 'box', offset: 0, width: 4000 }])
    // `place` still returns a point when blocked, but the new element must not take it: it comes
    // back without offset or elevation.
    expect(drop('socket', full)).toEqual({
      element: { id: 'new', type: 'socket', wallId: 'w0' },
      snaps: [],
      pushed: false,
      blocked: true,
    })
  })
})
