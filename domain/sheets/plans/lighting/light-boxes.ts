// The junction boxes of light groups on a sheet that shows no cables: where the sheet with the cables has them,
// as far as other symbols let it.

import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { Sheet } from '../../base/sheet.ts'
import { esc } from '../../base/text.ts'
import { drawJunctionBox } from '../ceiling-symbols.ts'
import type { DrawContext, PlanTheme } from '../theme.ts'
import { boxPlaces } from '../wiring/box-places.ts'
import { themeSymbols } from '../wiring/theme-symbols.ts'

export function drawLightBoxes(
  sheet: Sheet,
  { wiring }: Pick<TechPlan, 'wiring'>,
  context: DrawContext,
  theme: Pick<PlanTheme, 'items'>,
): void {
  if (!wiring) return

  const { obstacles, used } = context
  const { symbols } = themeSymbols(theme, context)
  for (const { box, at } of boxPlaces(wiring, context, undefined, symbols)) {
    sheet.raw(`<g data-el="${esc(box.id)}">`)
    const place = drawJunctionBox(sheet, ...at)
    sheet.raw('</g>')
    sheet.occupy(place)
    obstacles.push(place)
    used.add('jbox')
    if (box.branch) used.add('jbox-branch')
  }
}
