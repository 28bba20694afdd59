import { describe, expect, it } from 'vitest'
import { type ChainOptions, dimensionChain, pointTags, tick } from './dimensions.ts'
import { LabelPlacer } from './label-placer.ts'
import type { Shape, TextShape } from './shapes.ts'

const level: ChainOptions = {
  origin: { x: 0, y: 0 },
  dir: { x: 1, y: 0 },
  textSide: { x: 0, y: -1 },
  positions: [0, 1000],
  textSize: 100,
  placer: new LabelPlacer(),
}

function texts(shapes: readonly Shape[]): TextShape[] {
  return shapes.filter((shape) => shape.kind === 'text')
}

describe('dimensionChain', () => {
  it('writes the value over the middle of its segment', () => {
    const { shapes, secondRow } = dimensionChain({
      ...level,
      placer: new LabelPlacer(),
      refId: 'w',
    })
    expect(shapes.map(({ kind, refId }) => `${kind} ${refId}`)).toEqual([
      'line w',
      'line w',
      'line w',
      'text w',
    ])
    expect(texts(shapes)).toEqual([
      {
        kind: 'text',
        role: 'dimension-text',
        refId: 'w',
        x: 500,
        y: -70,
        text: '1000',
        size: 100,
        anchor: 'middle',
      },
    ])
    expect(secondRow).toBe(false)
  })

  it('moves a value aside, a quarter along the segment, when its middle is taken', () => {
    const placer = new LabelPlacer()
    placer.reserve({ minX: 450, minY: -200, maxX: 550, maxY: 200 })
    const [value] = texts(dimensionChain({ ...level, placer }).shapes)
    expect([value?.x, value?.y]).toEqual([250, -70])
  })

  it('says when a value went to the other side', () => {
    const placer = new LabelPlacer()
    placer.reserve({ minX: 0, minY: -200, maxX: 1000, maxY: 0 })
    expect(dimensionChain({ ...level, placer }).secondRow).toBe(true)
  })

  it('keeps a value level beside an upright chain that is too short for it', () => {
    const upright = {
      ...level,
      dir: { x: 0, y: -1 },
      textSide: { x: 1, y: 0 },
      positions: [0, 100],
    }
    const [flat] = texts(dimensionChain({ ...upright, placer: new LabelPlacer() }).shapes)
    expect(flat).toMatchObject({ text: '100', x: 20 + 87, y: -50 })
    expect(flat).not.toHaveProperty('rotate')

    const [long] = texts(
      dimensionChain({ ...upright, positions: [0, 900], placer: new LabelPlacer() }).shapes,
    )
    expect(long).toMatchObject({ text: '900', x: 70, y: -450, rotate: -90 })
  })

  it('draws a single position without a value', () => {
    const extension = { toward: { x: 0, y: -1 }, length: 50 }
    const { shapes } = dimensionChain({ ...level, positions: [300], extension })
    expect(shapes).toHaveLength(3)
    expect(shapes[2]).toMatchObject({ x1: 300, y1: -50, x2: 300, y2: 35 })
  })

  it('replaces a value but not its approximate mark', () => {
    const [value] = texts(
      dimensionChain({ ...level, labels: ['~ 1 м'], approx: [true], placer: new LabelPlacer() })
        .shapes,
    )
    expect(value).toMatchObject({ text: '~ 1 м', approx: true })
  })
})

describe('tick', () => {
  it('rises to the right on a level chain', () => {
    const { x1, y1, x2, y2 } = tick({ x: 0, y: 0 }, { x: 1, y: 0 }, Math.SQRT2 * 10)
    expect([x1, y1, x2, y2].map(Math.round)).toEqual([-5, 5, 5, -5])
  })
})

describe('pointTags', () => {
  const box = { minX: 0, minY: 0, maxX: 100, maxY: 100 }

  it('puts a tag right of its item, else left of it', () => {
    const placer = new LabelPlacer()
    const entries = [
      ['a', box],
      ['b', box],
    ] as const
    const tags = new Map([
      ['a', 'Р1'],
      ['b', 'Р2'],
    ])
    const shapes = pointTags(entries, tags, 100, placer)
    expect(shapes.map(({ text, x, anchor, size }) => [text, x, anchor, size])).toEqual([
      ['Р1', 118, 'start', 72],
      ['Р2', -18, 'end', 72],
    ])
  })

  it('skips items without a tag or a place', () => {
    const empty = { minX: Infinity, minY: Infinity, maxX: -Infinity, maxY: -Infinity }
    const tags = new Map([
      ['a', ''],
      ['b', 'Р1'],
    ])
    const entries = [
      ['a', box],
      ['b', empty],
      ['__proto__', box],
    ] as const
    expect(pointTags(entries, tags, 100, new LabelPlacer())).toEqual([])
  })
})
