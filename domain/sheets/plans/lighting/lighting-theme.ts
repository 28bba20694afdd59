// Shows the lights of a flat with their sizes, and which switch turns them on.

import { flatWaysIn } from '../../../design/ways-in.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { BlockRoom } from '../block.ts'
import { type SheetLight, sheetLights } from '../ceiling-lights.ts'
import { drawRoomLights } from '../ceiling-symbols.ts'
import type { SheetRoom } from '../flat-blocks.ts'
import type { DrawContext, PlanTheme, ThemeItem } from '../theme.ts'
import { centerHeight, DEFAULT_SWITCH_Z, electricItem, ledItem } from '../wall-items.ts'
import { type CeilingBindings, ceilingBindings, drawAxis } from './light-bindings.ts'
import { drawLightBoxes } from './light-boxes.ts'
import { ceilingNormLights, ceilingNormMark, hasCeilingLights } from './norm-lights.ts'
import { drawSwitchLinks } from './switch-links.ts'

/** For one sheet: what it works out of a room's lights is kept. */
export function lightingTheme(rooms: readonly SheetRoom[], plan: TechPlan | null): PlanTheme {
  const waysIn = flatWaysIn(rooms)
  const known = new Map<string, { lights: SheetLight[]; bindings: CeilingBindings }>()
  const lightingOf = (room: BlockRoom, context: DrawContext) => {
    const lighting = known.get(room.id)
    if (lighting) return lighting

    const lights = sheetLights(room)
    const fresh = { lights, bindings: ceilingBindings(room, lights, context) }
    known.set(room.id, fresh)
    return fresh
  }
  return {
    bindings: true,
    items: lightItems,
    overlay: (sheet, context) => {
      if (plan) drawLightBoxes(sheet, plan, context, { items: lightItems })
    },
    background: (sheet, room, context) => {
      const { lights, bindings } = lightingOf(room, context)
      if (lights.length === 0) return

      for (const [from, to] of bindings.axes) drawAxis(sheet, from, to)
      context.used.add('ceil-axis')
      drawSwitchLinks(sheet, room, lights, context, waysIn.get(room.room.id))
      context.obstacles.push(...drawRoomLights(sheet, room, lights, context))
    },
    chains: (room, context) => lightingOf(room, context).bindings.chains,
    marks: ({ id, room }, context) => {
      const count = hasCeilingLights(room) ? 0 : ceilingNormLights(plan, id)
      return count === 0 ? [] : [ceilingNormMark(id, `×${count}`, context)]
    },
  }
}

function lightItems({ elements }: BlockRoom, { scale }: DrawContext): ThemeItem[] {
  return elements.flatMap((resolved): ThemeItem[] => {
    const z = centerHeight(resolved)
    switch (resolved.element.type) {
      case 'switch': {
        const lines = z === DEFAULT_SWITCH_Z ? [] : [`H=${z}`]
        return [electricItem(resolved, 'switch', lines, true)]
      }
      case 'light':
        return [electricItem(resolved, 'light', [`H=${z}`], true)]
      case 'led':
        return [ledItem(resolved, scale)]
      default:
        return []
    }
  })
}
