import { describe, expect, it } from 'vitest'
import { boxesOverlap, fitViewBox, shapeBox, textBox, textWidth } from './boxes.ts'
import { line, pathD, polygon, type Shape, type TextShape } from './shapes.ts'

const text: TextShape = {
  kind: 'text',
  role: 'note',
  x: 0,
  y: 0,
  text: '1234567890',
  size: 100,
  anchor: 'start',
}

describe('text boxes', () => {
  it('estimates the width from the number of letters', () => {
    expect(textWidth('м²', 100)).toBeCloseTo(116)
  })

  it.each([
    ['start', 0, 580],
    ['middle', -290, 290],
    ['end', -580, 0],
  ] as const)('lies by its %s', (anchor, minX, maxX) => {
    const box = textBox({ ...text, anchor })
    expect([box.minX, box.maxX, box.minY, box.maxY].map(Math.round)).toEqual([minX, maxX, -40, 40])
  })

  it('turns with the text', () => {
    const box = textBox({ ...text, x: 100, y: 100, rotate: 90 })
    expect([box.minX, box.maxX, box.minY, box.maxY].map(Math.round)).toEqual([60, 140, 100, 680])
  })
})

describe('shapeBox', () => {
  it('takes an arc by its end point', () => {
    const d = `${pathD.move({ x: 0, y: 0 })} ${pathD.arc(800, { x: 800, y: 800 }, 1)}`
    const box = shapeBox({ kind: 'path', role: 'door-swing', d })
    expect(box).toEqual({ minX: 0, minY: 0, maxX: 800, maxY: 800 })
  })
})

describe('boxesOverlap', () => {
  it('lets boxes touch, but not come closer than the pad', () => {
    const a = { minX: 0, minY: 0, maxX: 10, maxY: 10 }
    const b = { minX: 10, minY: 0, maxX: 20, maxY: 10 }
    expect([boxesOverlap(a, b), boxesOverlap(a, b, 1)]).toEqual([false, true])
  })
})

describe('fitViewBox', () => {
  it('shows all shapes with a margin, and something when there are none', () => {
    const shapes: Shape[] = [
      line({ x: 10, y: 20 }, { x: 110, y: 70 }, { role: 'dimension' }),
      polygon([], { role: 'wall' }),
    ]
    expect(fitViewBox(shapes, 5)).toEqual({ x: 5, y: 15, width: 110, height: 60 })
    expect(fitViewBox([], 5)).toEqual({ x: 0, y: 0, width: 1000, height: 1000 })
  })
})
