// The junction boxes of light groups on a sheet that shows no cables.

import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { Sheet } from '../../base/sheet.ts'
import { esc } from '../../base/text.ts'
import { boxPoint } from '../ceiling-lights.ts'
import { drawJunctionBox } from '../ceiling-symbols.ts'
import type { DrawContext } from '../theme.ts'

export function drawLightBoxes(
  sheet: Sheet,
  { wiring }: Pick<TechPlan, 'wiring'>,
  { block, scale, S, obstacles, used }: DrawContext,
): void {
  for (const box of wiring?.boxes ?? []) {
    const room = block.rooms.find(({ id }) => id === box.roomId)
    const at = room && boxPoint(room, box, scale)
    if (!at) continue

    sheet.raw(`<g data-el="${esc(box.id)}">`)
    const place = drawJunctionBox(sheet, ...S(at))
    sheet.raw('</g>')
    sheet.occupy(place)
    obstacles.push(place)
    used.add('jbox')
    if (box.branch) used.add('jbox-branch')
  }
}
