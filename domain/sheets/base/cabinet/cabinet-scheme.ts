// The connection scheme of the water cabinet: how each water passes it, the heater, the leak protection,
// gas, and what is fed from the distribution board. Position numbers are those of the sheet's table.

import type { Sheet } from '../sheet.ts'
import { type BoardFeed, drawBoard } from './scheme-board.ts'
import { drawGas } from './scheme-gas.ts'
import { drawHeater, feedHeater } from './scheme-heater.ts'
import { drawLeakProtection } from './scheme-leak.ts'
import { manifoldOf, OUTPUT_PITCH, type SchemeInput, schemeScene } from './scheme-scene.ts'
import { drawSchemeManifold, drawWaterLine } from './scheme-waters.ts'

/** Returns the lowest y that the scheme takes. */
export function drawCabinetScheme(
  sheet: Sheet,
  input: SchemeInput,
  area: { x0: number; y0: number; x1: number },
): { y1: number } {
  const scene = schemeScene(sheet, input, area)
  const { lineY, hasHotLine } = scene
  const { cabinet, layout } = input
  const fittings = [
    ...(hasHotLine ? drawWaterLine(scene, 'hot') : []),
    ...drawWaterLine(scene, 'cold'),
  ]
  const heaterBox = drawHeater(scene)

  let manifoldsBottom = lineY.cold + 9
  for (const manifold of layout.manifolds) {
    const below = drawSchemeManifold(scene, manifold)
    if (manifold.water === 'cold') manifoldsBottom = Math.max(manifoldsBottom, below)
  }

  const protection = drawLeakProtection(scene, fittings, heaterBox)
  let bottom = protection.bottom
  const feeds: BoardFeed[] = [...protection.feeds]
  if (heaterBox) {
    feeds.push(feedHeater(scene, heaterBox, bottom + 4))
    bottom += 6
  }
  if (cabinet.gas) {
    const gas = drawGas(scene, heaterBox, bottom, manifoldsBottom)
    feeds.push(...gas.feeds)
    bottom = gas.bottom
  }
  drawBoard(scene, feeds)
  const coldManifold = manifoldOf(layout, 'cold')
  const outputsBottom = coldManifold ? lineY.cold + coldManifold.size * OUTPUT_PITCH + 12 : 0
  return { y1: Math.max(bottom, manifoldsBottom, outputsBottom) }
}
