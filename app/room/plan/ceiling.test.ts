import type { CeilingLight, Room } from '@crew/domain/records/room'
import { trackEndPoint } from '@crew/domain/room/ceiling'
import { solveRoom } from '@crew/domain/room/solver'
import { describe, expect, it } from 'vitest'
import { addCeilingLight, newCeilingLight, patchCeilingLight, withKind } from './ceiling-edits'
import { dragCeilingLight, snapCeilingPoint } from './ceiling-snap'
import {
  ceilingDragLabel,
  ceilingFieldLabels,
  ceilingLightTitle,
  ceilingRowSubtitle,
  ceilingSnapsText,
} from './ceiling-texts'

/** 4 × 3 m, wall `a` along the x axis, the corners counter-clockwise; the centre is at 2000, 1500. */
const room: Room = {
  id: 'room',
  name: 'Комната',
  walls: [4000, 3000, 4000, 3000].map((length, i) => ({ id: 'abcd'.charAt(i), length })),
}
const solved = solveRoom(room)

const spot: CeilingLight = { id: 's', kind: 'spot', wallId: 'a', offset: 1013, distance: 700 }
const track: CeilingLight = {
  id: 't',
  kind: 'track',
  wallId: 'a',
  offset: 1000,
  distance: 1000,
  length: 1500,
  angleDeg: 0,
}
const lit = (...ceiling: CeilingLight[]): Room => ({ ...room, ceiling })

describe('snapCeilingPoint', () => {
  it.each([
    ['goes onto the grid', { x: 1234, y: 831 }, { x: 1250, y: 850 }, []],
    ['keeps off the wall', { x: 1234, y: 150 }, { x: 1250, y: 200 }, ['wall']],
    ['keeps off both walls of a corner', { x: 90, y: 60 }, { x: 200, y: 200 }, ['wall']],
    ['comes in from outside', { x: 1234, y: -700 }, { x: 1250, y: 200 }, ['wall']],
    ['meets the centre', { x: 2060, y: 1450 }, { x: 2000, y: 1500 }, ['center-x', 'center-y']],
    ['meets the axis of another light', { x: 1000, y: 1120 }, { x: 1013, y: 1100 }, ['axis-x']],
  ])('%s', (_, point, at, snaps) => {
    expect(snapCeilingPoint(lit(spot), solved, point, { tolerance: 60 })).toMatchObject({
      at: { x: expect.closeTo(at.x, 3), y: expect.closeTo(at.y, 3) },
      snaps,
    })
  })

  it('prefers the centre to an equally near light, and ignores the light being moved', () => {
    const near = lit({ ...spot, offset: 2040 })
    const options = { tolerance: 60 }
    expect(snapCeilingPoint(near, solved, { x: 2020, y: 900 }, options)?.snaps).toEqual([
      'center-x',
    ])
    const own = { ...options, exclude: 's' }
    expect(snapCeilingPoint(lit(spot), solved, { x: 1020, y: 900 }, own)?.snaps).toEqual([])
  })

  it('finds no place without an outline', () => {
    const none = solveRoom({ ...room, walls: [] })
    expect(snapCeilingPoint(room, none, { x: 0, y: 0 }, { tolerance: 10 })).toBeNull()
  })
})

describe('dragCeilingLight', () => {
  const drag = (mode: 'move' | 'start' | 'end', x: number, y: number) =>
    dragCeilingLight(lit(track), solved, 't', mode, { x, y }, 0)!

  it.each([
    ['never gets too short', 1270, 1000, { length: 300, angleDeg: 0 }],
    ['straightens a nearly square track', 1050, 2000, { length: 1000, angleDeg: 90 }],
    ['leaves a slanted one slanted', 1100, 2000, { length: 1000, angleDeg: 84 }],
  ])('the far end of a track: %s', (_, x, y, expected) => {
    expect(drag('end', x, y).light).toEqual({ ...track, ...expected })
  })

  it('moves the start of a track and leaves its far end', () => {
    const { light } = drag('start', 1500, 1000)
    expect(light).toMatchObject({ length: 1000, angleDeg: 0 })
    expect(trackEndPoint(solved, light)).toEqual(trackEndPoint(solved, track))
  })

  it('keeps the direction of a whole track that comes to hang on another wall', () => {
    const { light, at } = drag('move', 1500, 2600)
    expect(light).toMatchObject({ wallId: 'c', length: 1500, angleDeg: 180 })
    expect(trackEndPoint(solved, light)!.x).toBeCloseTo(at.x + 1500)
  })

  it('moves nothing whose wall is gone', () => {
    const lost = lit({ ...spot, wallId: 'gone' })
    expect(dragCeilingLight(lost, solved, 's', 'move', { x: 1000, y: 1000 }, 0)).toBeNull()
  })
})

describe('edits of ceiling lights', () => {
  const fromNorms: CeilingLight = { ...spot, source: { kind: 'norm_auto' } }

  it('turn a spot into a track and back', () => {
    const placed = newCeilingLight('n', 'spot', { wallId: 'a', offset: 1, distance: 2 })
    expect(addCeilingLight(room, placed).ceiling).toEqual([placed])
    const turned = withKind({ ...placed, watts: 7 }, 'track')
    expect(turned).toEqual({ ...placed, kind: 'track', length: 1000, angleDeg: 0 })
    expect(withKind({ ...turned, heads: 3 }, 'spot')).toEqual(placed)
  })

  it('confirm a light that waited for the check, and no other', () => {
    const change = (light: CeilingLight) => ({ ...light, offset: 5 })
    expect(patchCeilingLight(lit(fromNorms), 's', change).ceiling![0]!.confirmed).toBe(true)
    expect(patchCeilingLight(lit(spot), 's', change).ceiling![0]).toEqual({ ...spot, offset: 5 })
  })
})

describe('texts of ceiling lights', () => {
  it.each([
    [350, 'Трек 0,4 м'],
    [1000, 'Трек 1 м'],
    [1250, 'Трек 1,3 м'],
  ])('a track of %i mm is «%s»', (length, title) => {
    expect(ceilingLightTitle({ ...track, length })).toBe(title)
  })

  it('tell where a light hangs', () => {
    const lost = { ...spot, wallId: 'gone' }
    expect(ceilingRowSubtitle(solved, spot)).toBe('до стены 1 — 700 · до стены 4 — 1013 мм')
    expect(ceilingRowSubtitle(solved, { ...spot, offset: 350 })).toBe(
      'до стены 4 — 350 мм · до стены 1 — 700 мм',
    )
    expect(ceilingRowSubtitle(solved, lost)).toBe('стены привязки нет — поставьте заново')
    expect(ceilingFieldLabels(solved, spot)).toEqual({
      distance: 'От стены 1',
      offset: 'От стены 4',
    })
    expect(ceilingFieldLabels(solved, lost).offset).toBe('От угла')
  })

  it.each([
    [5210, 3140, 'до стены 1 — 1570 · до стены 2 — 2605 мм'],
    [2130, 4570, 'до стены 2 — 1065 · до стены 1 — 2285 мм'],
    [5211, 3141, 'до стены 1 — 1571 · до стены 2 — 2605 мм'],
  ])('name the earlier of equally far walls: %i × %i', (width, depth, text) => {
    const walls = [width, depth, width, depth].map((length, i) => ({ id: `w${i}`, length }))
    const square = solveRoom({ ...room, walls })
    const middle = { x: width / 2, y: depth / 2 }
    const { anchor } = snapCeilingPoint(room, square, middle, { tolerance: 10 })!
    expect(ceilingRowSubtitle(square, { ...spot, ...anchor })).toBe(text)
  })

  it('tell what a finger is doing', () => {
    expect(ceilingDragLabel(solved, track, 'end')).toBe('шина 1500 мм · 0° к стене')
    expect(ceilingDragLabel(solved, track, 'move')).toBe('до стены 1 — 1000 · до стены 4 — 1000 мм')
    expect(ceilingSnapsText(['axis-x', 'center-y', 'wall'])).toBe(
      'по центру комнаты · по оси светильника · 200 от стены',
    )
  })
})
