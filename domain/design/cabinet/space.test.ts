import { describe, expect, it } from 'vitest'
import type { WallElement } from '../../records/room.ts'
import { hall, roomOf } from '../../room/test-rooms.ts'
import { cabinetSpace } from './space.ts'

const place = { roomId: 'own', wallId: 'w0', offset: 1000 }
const box = { type: 'box', offset: 0, width: 300, depth: 300 } as const
const vent = { type: 'vent', offset: 2000, width: 200, depth: 300 } as const

/** Over an installation, in a room with these things on the wall. */
const over = (...things: (Partial<WallElement> & Pick<WallElement, 'type'>)[]) =>
  cabinetSpace([{ id: 'r', room: hall(things, { id: 'own' }) }], place, 'over_installation')

describe('cabinetSpace', () => {
  it('is limited by the ceiling alone on the floor', () => {
    const rooms = [{ id: 'r', room: hall([box], { id: 'own' }) }]
    expect(cabinetSpace(rooms, place, 'floor')).toEqual({
      mount: 'floor',
      bottomMm: 0,
      widthMm: null,
      heightMm: 2650,
      depthMm: null,
    })
  })

  it('is never less than nothing, as under a ceiling typed as 27 mm', () => {
    const rooms = [{ id: 'r', room: { ...hall([], { id: 'own' }), ceilingHeight: 27 } }]
    expect(cabinetSpace(rooms, place, 'floor').heightMm).toBe(0)
  })

  it('lies between the boxes beside an installation, its frame and the ceiling', () => {
    expect(over(box, vent)).toEqual({
      mount: 'over_installation',
      bottomMm: 1200,
      widthMm: 1660,
      heightMm: 1450,
      depthMm: 250,
    })
  })

  it.each([
    ['a box that nobody placed', [{ type: 'box', width: 300, depth: 300 } as const], 3960],
    ['a box across the place', [{ ...box, offset: 900 }], 3960],
    ['a box on another wall', [{ ...box, wallId: 'w1' }], 3960],
    [
      'boxes that leave nothing',
      [
        { ...box, width: 990 },
        { ...vent, offset: 1000 },
      ],
      0,
    ],
  ])('has its width beside %s', (_, things, widthMm) => {
    expect(over(...things)).toMatchObject({ widthMm })
  })

  it('is deeper with a water riser behind, unless the crew measured the box', () => {
    const riser = { type: 'riser', offset: 3000 } as const
    expect(over(riser).depthMm).toBe(350)
    const rooms = [{ id: 'r', room: hall([riser], { id: 'own' }) }]
    const measured = { boxDepthMm: 180, frameHeightMm: 980 }
    expect(cabinetSpace(rooms, place, 'over_installation', measured)).toMatchObject({
      depthMm: 180,
      bottomMm: 1060,
      heightMm: 1590,
    })
  })

  it('guesses the width of an unmeasured wall, and knows no sizes in a room that is gone', () => {
    const unmeasured = roomOf([undefined, 3000, 4000, 3000], { id: 'own' })
    const rooms = [{ id: 'r', room: unmeasured }]
    expect(cabinetSpace(rooms, place, 'over_installation').widthMm).toBe(760)
    expect(cabinetSpace([], place, 'over_installation')).toMatchObject({
      widthMm: null,
      heightMm: null,
      depthMm: 250,
    })
  })
})
