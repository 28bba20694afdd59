/*
 * Checks the drawing of one wall through its flat list of shapes. Each test builds a room with
 * `hall`, solves it, draws wall w0 and then picks shapes out by role or by the id they refer to.
 * Since the filters keep the order of the list, the expected arrays also fix the order in which
 * sizes are written. No state is shared between the tests.
 */
import { describe, expect, it } from 'vitest'
import type { Room } from '../records/room.ts'
import { solveRoom } from '../room/solver.ts'
import { hall } from '../room/test-rooms.ts'
import { type ElevationOptions, elevationDrawing } from './elevation.ts'
import type { Shape, ShapeRole, TextShape } from './shapes.ts'

function elevation(room: Room, options?: ElevationOptions): Shape[] {
  return elevationDrawing(room, solveRoom(room), 'w0', options).items
}

function texts(shapes: readonly Shape[], ...roles: ShapeRole[]): TextShape[] {
  return shapes.filter(
    (shape): shape is TextShape => shape.kind === 'text' && roles.includes(shape.role),
  )
}

function valuesOf(shapes: readonly Shape[], refId: string): string[] {
  return texts(shapes, 'dimension-text')
    .filter((shape) => shape.refId === refId)
    .map(({ text }) => text)
}

describe('elevationDrawing', () => {
  it('refuses a wall that the room lacks', () => {
    const room = hall()
    expect(() => elevationDrawing(room, solveRoom(room), 'x')).toThrow(
      'Нет стены «x» в комнате «room»',
    )
  })

  it('says when the height is unknown', () => {
    // Destructuring drops the ceiling height from the room, so the drawing falls back to 2700 and
    // marks it as approximate, both on the wall face and in its size.
    const { ceilingHeight: _, ...room } = hall()
    const shapes = elevation(room)
    expect(shapes[0]).toMatchObject({ role: 'wall-face', height: 2700, approx: true })
    expect(valuesOf(shapes, 'w0')).toEqual(['4000', '≈2700'])
    expect(texts(shapes, 'note').map(({ text }) => text)).toEqual(['Нет высоты потолка'])
  })

  it('measures openings in height and along the wall', () => {
    const shapes = elevation(
      hall([
        { type: 'door', offset: 500, width: 900, height: 2050 },
        { type: 'window', offset: 2000, width: 1200, elevation: 900 },
      ]),
    )
    expect(valuesOf(shapes, 'e0')).toEqual(['2050'])
    expect(valuesOf(shapes, 'e1')).toEqual(['900', '≈1400'])
    // The chain covers the wall without gaps: 500 to the door, 900 for it, 600 up to the window at
    // 2000, 1200 for the window and 800 to the end, 4000 together. The overall length and the
    // height follow.
    expect(valuesOf(shapes, 'w0')).toEqual([
      ...['500', '900', '600', '1200', '800'],
      '4000',
      '2700',
    ])
  })

  it('gives elements that touch one common mark', () => {
    // The boxes span 0 to 1000 and 1000 to 2000. Their common edge must give one mark, with no
    // size of 0 between them.
    const boxes = [0, 1000].map(
      (offset) => ({ type: 'box', offset, width: 1000, depth: 100 }) as const,
    )
    expect(valuesOf(elevation(hall(boxes)), 'w0')).toEqual(['1000', '1000', '2000', '4000', '2700'])
  })

  it('writes "радиатор" on a large one in place of fins, above a small one', () => {
    const radiator = { type: 'radiator', offset: 1000, elevation: 120 } as const
    const large = elevation(hall([{ ...radiator, width: 1600, height: 500 }]))
    const small = elevation(hall([{ ...radiator, width: 500, height: 300 }]))
    // The word is centered on the radiator: 1000 + 1600 / 2 = 1800 along the wall, and 250 above
    // its lower edge.
    expect(texts(large, 'radiator')[0]).toMatchObject({ x: 1800, y: 2700 - 120 - 250 })
    expect(texts(small, 'radiator')[0]!.y).toBeLessThan(2700 - 120 - 300)

    const fins = large.filter((shape) => shape.kind === 'line' && shape.role === 'radiator-fin')
    expect(fins.length).toBeGreaterThan(0)
    // Fins must remain at the sides, but none within 300 of the word's middle.
    expect(fins.every((fin) => fin.kind === 'line' && Math.abs(fin.x1 - 1800) > 300)).toBe(true)
  })

  it('shortens the name of a fixture that has little room, and drops it when there is none', () => {
    const washer = { type: 'plumbing', fixture: 'washer', offset: 400 } as const
    const room = (length: number): Room => ({
      ...hall([washer]),
      walls: [length, 3000, length, 3000].map((size, i) => ({ id: `w${i}`, length: size })),
    })
    const namesAt = (length: number, textSize: number) =>
      texts(elevation(room(length), { textSize }), 'plumbing').map(({ text }) => text)
    // The full name is tried at all its places before the short one, so only a lack of room on the
    // face leads to the short name, and then to none.
    expect(namesAt(4000, 150)).toEqual(['стиральная машина'])
    expect(namesAt(800, 150)).toEqual(['стир. машина'])
    expect(namesAt(600, 300)).toEqual([])
  })

  it('draws the frame of a wall-hung toilet as a guess', () => {
    const toilet = { type: 'plumbing', fixture: 'toilet', offset: 200 } as const
    const frames = (installation: boolean) =>
      elevation(hall([{ ...toilet, installation }])).filter(({ role }) => role === 'box')
    // The expected x of 0 shows the frame cut off at the wall's start. Matching against an array
    // also requires that there is exactly one such frame.
    expect(frames(true)).toMatchObject([{ x: 0, width: 500, height: 1120, approx: true }])
    expect(frames(false)).toEqual([])
  })

  it('tags only what has a text', () => {
    const room = hall([
      { type: 'socket', offset: 1000 },
      { type: 'socket', offset: 2000 },
    ])
    const tags = new Map([
      ['e0', 'Р1'],
      ['e1', ''],
    ])
    expect(valuesOf(elevation(room, { tags }), 'e0')).toEqual(['Р1'])
    expect(valuesOf(elevation(room, { tags }), 'e1')).toEqual([])
  })

  it('draws elements of absurd size in bounded memory', () => {
    // At a pitch of 80 a width of 1e9 would mean 12.5 million fins; `MAX_REPEATS` is what bounds
    // them.
    const size = { offset: 0, width: 1e9, height: 1e9, depth: 100 }
    const shapes = elevation(
      hall([
        { type: 'box', ...size },
        { type: 'radiator', ...size },
      ]),
      { textSize: 100 },
    )
    expect(shapes.length).toBeLessThan(2100)
  })
})
