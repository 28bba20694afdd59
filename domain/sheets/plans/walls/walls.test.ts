import { describe, expect, it } from 'vitest'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import type { WallElement } from '../../../records/room.ts'
import { Sheet } from '../../base/sheet.ts'
import { planBlocks } from '../flat-blocks.ts'
import { drawContext } from '../theme.ts'
import { wallGaps } from './facings.ts'
import { unionOutline } from './union-outline.ts'
import { drawWalls } from './walls.ts'

const element = (fields: Partial<WallElement>): WallElement => {
  return { id: 'e', type: 'door', wallId: 'w1', offset: 1000, width: 800, height: 2000, ...fields }
}

/** Two rooms side by side; wall 1 of the left one faces wall 3 of the right one. */
const flatWith = (gap: number, left: WallElement[] = [], right: WallElement[] = []) => {
  const rooms = [
    roomAt('left', [0, 0, 4000, 3000], { elements: left }),
    roomAt('right', [4000 + gap, 0, 3000, 3000], { elements: right }),
  ]
  return planBlocks(rooms).blocks[0]!
}

const draw = (block: ReturnType<typeof flatWith>) => {
  const sheet = new Sheet(420, 297)
  const context = drawContext(block, { scale: 50, x: 100, y: 100 })
  drawWalls(sheet, context)
  const count = (text: string) => sheet.parts.filter((part) => part.includes(text)).length
  return { sheet, context, count }
}

describe('walls between rooms', () => {
  it.each([
    [120, 2, 1],
    [450, 2, 1],
    [451, 0, 0],
  ])('are as thick as a gap of %i mm', (gap, facings, quads) => {
    const gaps = wallGaps(flatWith(gap))
    expect([gaps.facings.length, gaps.quads.length]).toEqual([facings, quads])
  })

  it('are hatched once, however many outlines overlap there', () => {
    const { sheet, count } = draw(flatWith(120))
    const clips = sheet.defs.filter((def) => def.startsWith('<clipPath'))
    expect([count('clip-path'), clips.length]).toEqual([1, 1])

    // Rings that turn the same way add up to one shape instead of cutting holes.
    const rings = clips[0]!.match(/M[^Z]+Z/g)!.map((ring) => {
      const points = ring.match(/[\d.]+,[\d.]+/g)!.map((point) => point.split(',').map(Number))
      return points.reduce((area, [x, y], i) => {
        const [nextX, nextY] = points[(i + 1) % points.length]!
        return area + x! * nextY! - nextX! * y!
      }, 0)
    })
    expect(rings).toHaveLength(3)
    expect(rings.every((area) => area > 0)).toBe(true)
  })
})

describe('unionOutline', () => {
  const square = (x: number, size = 1000) => [
    { x, y: 0 },
    { x: x + size, y: 0 },
    { x: x + size, y: size },
    { x, y: size },
  ]
  const lengthOf = (squares: ReturnType<typeof square>[]) =>
    unionOutline(squares).reduce((sum, [a, b]) => sum + Math.hypot(a.x - b.x, a.y - b.y), 0)

  it.each([
    ['apart', [square(0), square(2000)], 8000],
    ['overlapping', [square(0), square(500)], 5000 + 2 * 500],
    [
      'one inside another',
      [square(0), square(200, 500).map(({ x, y }) => ({ x, y: y + 200 }))],
      4000,
    ],
    ['turning the other way', [square(0), square(2000).toReversed()], 8000],
  ])('goes round shapes %s', (_, squares, length) => {
    expect(lengthOf(squares)).toBeCloseTo(length)
  })
})

describe('doors', () => {
  it('open both rooms, and are drawn once when both rooms have them', () => {
    const door = element({ id: 'a' })
    const fromOther = element({ id: 'b', wallId: 'w3', offset: 1200 })
    const { count, sheet } = draw(flatWith(120, [door], [fromOther]))

    expect(count(' A16.00,16.00 ')).toBe(1)
    // The faces of both walls stop at the door.
    const faceAt = (x: number) =>
      sheet.parts.filter((part) => part.includes(`x1="${x}"`) && part.includes(`x2="${x}"`))
    expect([faceAt(180).length, faceAt(182.4).length]).toEqual([2, 2])
  })

  it.each([
    ['at the start of its wall', 200, '0 0 0'],
    ['in the middle', 1100, '0 0 0'],
    ['at the end', 2100, '0 0 1'],
  ])('%s swing on the nearer corner’s side', (_, offset, sweep) => {
    const { count } = draw(flatWith(120, [element({ offset })]))
    expect(count(` A16.00,16.00 ${sweep} `)).toBe(1)
  })

  it('take the place of their swing', () => {
    const { sheet } = draw(flatWith(120, [element({})]))
    expect(sheet.isFree({ x0: 164, y0: 119, x1: 165, y1: 120 }, 0)).toBe(false)
  })
})
