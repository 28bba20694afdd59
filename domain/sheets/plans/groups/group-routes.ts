// Without drawn cables, the planned ways of a sheet's groups: as far as the doorway of a room, in which the
// cable loops from point to point as it suits the place; to the point itself for what has its own cable.

import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import { INK, LW } from '../../base/inks.ts'
import { PANEL_SYMBOL } from '../../base/plan-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { routeParts } from '../cable-paths.ts'
import type { DrawContext } from '../theme.ts'
import { type Net, netGroups } from '../wiring/net-groups.ts'

const DEPTHS = { srcDepth: PANEL_SYMBOL.depth + 0.6, endDepth: 3.2 }
const ROUTE_INK: Record<Net, string> = { light: INK.gray, power: INK.socket }

export function drawGroupRoutes(
  sheet: Sheet,
  plan: Pick<TechPlan, 'groups' | 'routes' | 'segment'>,
  context: DrawContext,
  net: Net,
): void {
  const kinds = new Map(netGroups(plan, net).map(({ key, kind }) => [key, kind]))
  const rooms = new Set(context.block.rooms.map(({ id }) => id))
  const drawn = new Set<string>()
  for (const { kind, groupKey, roomId, path } of plan.routes?.lines ?? []) {
    const groupKind = kinds.get(groupKey ?? '')
    if (kind !== 'power' || !groupKind || !rooms.has(roomId) || path.length < 2) continue

    const { pts, entry } = routeParts(path, context, DEPTHS)
    const isWhole = groupKind === 'line' || plan.segment === 'elite'
    const points = isWhole ? pts : pts.slice(0, Math.max(0, entry + 1))
    const way = points.map(placeOf).join(';')
    if (points.length < 2 || drawn.has(way)) continue

    drawn.add(way)
    sheet.polyline(points, { w: LW.thin, color: ROUTE_INK[net] })
    context.used.add(`route-${net}`)
  }
}

function placeOf([x, y]: SheetPoint): string {
  return `${x.toFixed(1)},${y.toFixed(1)}`
}
