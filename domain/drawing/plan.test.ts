/*
 * Checks whole plans, from a room with too few walls to elements of absurd size. The helpers solve
 * and draw a room, then pick shapes by role or collect their texts, so that a test can look at
 * walls, dimensions or labels apart from the rest. Where a label's place depends on text widths,
 * the tests ask only that its box stay between the walls.
 */
import { describe, expect, it } from 'vitest'
import type { Room } from '../records/room.ts'
import { sampleLivingRoom } from '../room/samples.ts'
import { solveRoom } from '../room/solver.ts'
import { hall, roomOf } from '../room/test-rooms.ts'
import { shapeBox, unionBox } from './boxes.ts'
import { type PlanOptions, planDrawing } from './plan.ts'
import type { Shape, ShapeRole } from './shapes.ts'

function plan(room: Room, options?: PlanOptions): Shape[] {
  return planDrawing(room, solveRoom(room), options).items
}

function ofRole(shapes: readonly Shape[], ...roles: ShapeRole[]): Shape[] {
  return shapes.filter(({ role }) => roles.includes(role))
}

function textsOf(shapes: readonly Shape[]): string[] {
  // flatMap drops the empty arrays, so shapes other than texts leave no trace in the list.
  return shapes.flatMap((shape) => (shape.kind === 'text' ? shape.text : []))
}

describe('planDrawing', () => {
  it('asks for a third wall', () => {
    const shapes = plan(roomOf([3000, 2000]))
    expect(textsOf(shapes)).toEqual(['Зал', 'Нужно минимум три стены'])
    // Without a given text size this drawing uses 120: the message stands 1.6 × 120 = 192 below
    // the name, in size 0.85 × 120 = 102.
    expect(shapes[1]).toMatchObject({ x: 0, y: 192, size: 102 })
  })

  it('breaks a wall at its openings and keeps its corners filled', () => {
    const door = { type: 'door', offset: 0, width: 800 } as const
    const window = { type: 'window', offset: 2000, width: 1000 } as const
    const bands = ofRole(plan(hall([door, window]), { wallThickness: 100 }), 'wall')
      .filter(({ refId }) => refId === 'w0')
      .map(shapeBox)
      .map(({ minX, maxX }) => [minX, maxX].map(Math.round))
    // The door starts at the corner, so the stretch before it is empty; it is kept all the same
    // and reaches from 0 out to the outer corner at -100. The last band likewise runs past the
    // wall's 4000 to 4100.
    expect(bands).toEqual([
      [-100, 0],
      [800, 2000],
      [3000, 4100],
    ])
  })

  it('says what is wrong with the outline and marks its walls', () => {
    // Opposite sides of 4000 and 4100 cannot form a rectangle, and the lengths alone leave the
    // angles open. The status is then not 'ok', which both adds the note and marks the bands.
    const shapes = plan(roomOf([4000, 3000, 4100, 3000]))
    expect(textsOf(ofRole(shapes, 'note'))).toEqual(['Контур приблизительный — нужна диагональ'])
    expect(ofRole(shapes, 'wall').every(({ approx }) => approx)).toBe(true)
  })

  it('leaves what only a photo shows in the floor area', () => {
    const box = { type: 'box', offset: 0, width: 1000, depth: 1000 } as const
    const seen = { ...box, source: { kind: 'photo_ai' } } as const
    // The hall measures 12 m² and the box covers 1 m². A box known only from a photo takes nothing
    // off until it is confirmed.
    const areas = [hall([box]), hall([seen]), hall([{ ...seen, confirmed: true }])].map((room) =>
      textsOf(ofRole(plan(room), 'room-area')),
    )
    expect(areas).toEqual([['11,00 м²'], ['12,00 м²'], ['11,00 м²']])
  })

  it('writes a long name along a corridor, not across its walls', () => {
    const corridor = { ...roomOf([900, 6000, 900, 6000]), name: 'Коридор к дальней спальне' }
    const [name, area] = ofRole(plan(corridor), 'room-name', 'room-area')
    // Name and area turn together, as they are placed as one block.
    expect([name, area]).toMatchObject([{ rotate: -90 }, { rotate: -90 }])
    const { minX, maxX } = unionBox([name!, area!])
    expect(minX).toBeGreaterThan(0)
    expect(maxX).toBeLessThan(900)
    // The same corridor leaves a short name level: turning depends on whether the label fits, not
    // on the room's shape alone.
    const [short] = ofRole(plan({ ...corridor, name: 'Холл' }, { textSize: 100 }), 'room-name')
    expect(short).not.toHaveProperty('rotate')
  })

  it.each([
    ['Кухня', ['Кухня']],
    ['Гостиная-столовая с выходом на балкон', ['Гостиная-столовая с', 'выходом на балкон']],
    ['Достопримечательнейшаяоднокомнатная', ['Достопримечательнейшаяод…']],
    [
      'Большая комната родителей и кладовая с полками до самого потолка',
      ['Большая комната родителей', 'и кладовая с полками до…'],
    ],
  ])('keeps a long name between the walls: %s', (name, lines) => {
    // The cases cover a name that fits, one broken at a space, a single word cut with an ellipsis,
    // and a name that is cut after filling two lines.
    const texts = ofRole(plan({ ...roomOf([3000, 2800, 3000, 2800]), name }), 'room-name')
    expect(texts).toMatchObject(lines.map((text) => ({ text })))
    const { minX, maxX } = unionBox(texts)
    expect(minX).toBeGreaterThan(0)
    expect(maxX).toBeLessThan(3000)
  })

  it('puts no tick where two dimension lines meet outside a reflex corner', () => {
    const dimensions = ofRole(plan(sampleLivingRoom), 'dimension')
    const linesOf = (wallId: string) => dimensions.filter(({ refId }) => refId === wallId).length
    // A wall has one dimension line plus a tick and an extension line for each end that is not
    // reflex: 1 + 2 × 2 = 5, or 3 with one reflex end. The walls l3 and l4 share the reflex
    // corner.
    expect(['l2', 'l3', 'l4'].map(linesOf)).toEqual([5, 3, 3])
  })

  it('shows corner marks, junction boxes and tags, and hides the ceiling when asked', () => {
    const room = hall([{ type: 'socket', offset: 1000 }], {
      ceiling: [{ id: 'lamp', kind: 'spot', wallId: 'w0', offset: 2000, distance: 1500 }],
    })
    const options: PlanOptions = {
      tags: new Map([
        ['e0', 'Р1'],
        ['lamp', 'С1'],
        ['box', 'К1'],
      ]),
      junctionBoxes: [
        { id: 'box', wallId: 'w1', offset: 9000 },
        { id: 'lost', wallId: 'no wall', offset: 0 },
      ],
      corners: [
        { corner: 0, on: true },
        { corner: 4, on: true },
        { corner: 1, on: false },
      ],
    }
    const shapes = plan(room, options)
    expect(textsOf(shapes)).toEqual(expect.arrayContaining(['Р1', 'С1', 'К1']))
    // A corner that is on has an outline besides its ring and text. Index 4 does not exist in a
    // room of four corners and yields nothing.
    expect(ofRole(shapes, 'corner', 'corner-off').map(({ kind, refId }) => [kind, refId])).toEqual([
      ['polyline', 'corner:w0'],
      ['circle', 'corner:w0'],
      ['text', 'corner:w0'],
      ['circle', 'corner:w1'],
      ['text', 'corner:w1'],
    ])
    // Two shapes, a square and its dot, belong to the one box whose wall exists; the box on an
    // unknown wall is skipped.
    expect(ofRole(shapes, 'junction-box')).toHaveLength(2)

    const withoutCeiling = plan(room, { ...options, hideCeiling: true })
    expect(ofRole(withoutCeiling, 'ceiling-light')).toEqual([])
    // The tag must go with its lamp, although the tags still contain an entry for it.
    expect(textsOf(withoutCeiling)).not.toContain('С1')
  })

  it('draws elements of absurd size in bounded memory', () => {
    // At text size 100 the hatch step is 40, so hatching a box this long without a bound would
    // take millions of lines.
    const shapes = plan(
      hall([{ type: 'box', offset: 0, width: 1e9, depth: 1e9 }], {
        ceiling: [{ id: 't', kind: 'track', wallId: 'w0', offset: 0, distance: 0, length: 1e9 }],
      }),
      { textSize: 100 },
    )
    expect(shapes.length).toBeLessThan(2100)
  })
})
