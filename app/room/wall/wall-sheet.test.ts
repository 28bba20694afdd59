import { wallSize } from '@crew/domain/drawing/dragging/wall-coordinates'
import type { Room, WallElement } from '@crew/domain/records/room'
import { solveRoom } from '@crew/domain/room/solver'
import { describe, expect, it, vi } from 'vitest'
import { SheetDrawer } from '../../drawing/readable'
import { AROUND_WALL, wallSheet } from './wall-sheet'

const room: Room = {
  id: 'room',
  name: 'Коридор',
  ceilingHeight: 2700,
  walls: [12000, 400, 12000, 400].map((length, i) => ({ id: `w${i}`, length })),
  elements: [
    { id: 'd', type: 'door', wallId: 'w0', offset: 3000, width: 800, height: 2000 },
    { id: 's', type: 'socket', wallId: 'w1', offset: 200, elevation: 300 },
  ],
}
const solved = solveRoom(room)

describe('wallSheet', () => {
  it.each([
    ['w0', 1],
    ['w0', 3],
    ['w1', 1],
    ['w1', 3],
  ])('writes sizes about 13 pixels high on wall %s at zoom %i', (wallId, zoom) => {
    const size = wallSize(room, solved, wallId)!
    const sheet = wallSheet(room, solved, wallId, size, 348, zoom)
    const { drawing, scale, width, height } = new SheetDrawer(AROUND_WALL).draw(sheet)
    const sizes = drawing.items.filter(({ role }) => role === 'dimension-text')
    for (const text of sizes) {
      const px = text.kind === 'text' ? text.size * scale : 0
      expect(px).toBeGreaterThan(11.5)
      expect(px).toBeLessThan(13.5)
    }
    expect(sizes.length).toBeGreaterThan(0)
    expect(width).toBeLessThanOrEqual(348 * zoom + 0.001)
    expect(height).toBeLessThanOrEqual(420 * zoom + 0.001)
  })

  it('is drawn once for a change, however crowded the wall', () => {
    const drawer = new SheetDrawer(AROUND_WALL)
    const draws = (offset: number) => {
      const sockets = Array.from({ length: 40 }, (_, i): WallElement => {
        return { id: `s${i}`, type: 'socket', wallId: 'w0', offset: offset + 280 * i }
      })
      const crowded = { ...room, elements: sockets }
      const size = wallSize(crowded, solved, 'w0')!
      const sheet = wallSheet(crowded, solved, 'w0', size, 348, 1)
      const draw = vi.fn(sheet.draw)
      const { textSize } = drawer.draw({ ...sheet, draw })
      return { count: draw.mock.calls.length, textSize }
    }
    const { textSize } = draws(300)
    expect(draws(310)).toEqual({ count: 1, textSize })
  })
})
