import { expect, it } from 'vitest'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import type { WallElement } from '../../../records/room.ts'
import { Sheet } from '../../base/sheet.ts'
import { planBlocks } from '../flat-blocks.ts'
import { drawContext } from '../theme.ts'
import { drawWallFixtures } from './wall-fixtures.ts'

it.each(['radiator', 'riser', 'vent', 'box'] as const)('keeps texts off a %s', (type) => {
  const size = { width: 400, height: 600, depth: 100 }
  const element: WallElement = { id: 'e', type, wallId: 'w0', offset: 1000, ...size }
  const { blocks } = planBlocks([roomAt('r', [0, 0, 4000, 3000], { elements: [element] })])
  const sheet = new Sheet(420, 297)
  drawWallFixtures(sheet, drawContext(blocks[0]!, { scale: 50, x: 100, y: 100 }))

  const boxAt = (x: number) => ({ x0: x, y0: 101, x1: x + 0.5, y1: 101.5 })
  expect([boxAt(124), boxAt(140)].map((box) => sheet.isFree(box, 0))).toEqual([false, true])
})
