/*
 * Checks that `installLayout` keeps parts beside the niche clear of the box's wall, from a box as
 * wide as the niche to one 400 mm wider. All cases share one layout with leak protection; each
 * builds its own view and takes the wall's place from `installGeometry`.
 */
import { describe, expect, it } from 'vitest'
import { cabinetLayout } from '../../../design/cabinet/cabinet-layout.ts'
import { cabinetWith, PLAIN_ITEMS, TEES } from '../../../design/cabinet/test-cabinets.ts'
import { installLayout } from './install-layout.ts'
import { installGeometry, installView } from './install-view.ts'

const items = [...PLAIN_ITEMS, 'leak_valve', 'leak_controller:wifi', 'leak_ups']
const layout = cabinetLayout(cabinetWith(items), TEES, { mount: 'over_installation' })

describe('installLayout', () => {
  it.each([0, 100, 140, 160, 200, 280, 400])(
    'hangs the controller off the wall of a box that is %i mm wider than the niche',
    (spare) => {
      const space = { bottomMm: 1200, widthMm: layout.niche.widthMm + spare, heightMm: 2000 }
      const view = installView(space, [])
      const { roomR, W } = installGeometry(layout, view)
      const shown = installLayout(layout, view)
      const beside = shown.parts.filter(({ box }) => box.x0 > W)
      expect(beside.map(({ id }) => id)).toEqual(['leak_controller', 'leak_ups'])
      // No part may straddle the wall's face; standing wholly on either side is fine.
      expect(beside.filter(({ box }) => box.x0 < roomR && box.x1 > roomR)).toEqual([])

      // The cable has to move with the controller, so its first point stays on the controller's
      // left edge.
      const cable = shown.cables.find(({ kind }) => kind === 'controller')
      expect(cable?.points[0]?.[0]).toBe(beside[0]?.box.x0)
    },
  )
})
