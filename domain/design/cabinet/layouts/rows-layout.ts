// The water cabinet in the drywall box over a toilet's installation, its waters in rows one above the
// other. `rows-measures.ts` draws the whole. Millimetres.

import { fittedItem, type WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import { FLASK20_MAX_TIGHT_DEPTH, INSTALLATION_BOX_DEPTH } from '../dimensions.ts'
import { cabinetFit, sizeMm } from '../fit.ts'
import type {
  CabinetAccess,
  CabinetFrame,
  CabinetLayout,
  CabinetPart,
  RowsVariant,
} from '../layout.ts'
import { type LayoutScheme, layoutNeeds } from '../layout-needs.ts'
import type { CabinetSpace } from '../space.ts'
import { TOP_GAP } from './column-slots.ts'
import { closeNiche, joinPieces, type LayoutPieces } from './layout-pieces.ts'
import { depthNeed, hatchSize } from './niche.ts'
import { type DrawnRow, drawRow } from './rows-drawing.ts'
import { heaterAboveRows, heaterRight, outsideEntry, outsideReason } from './rows-heater.ts'
import { measureRows, type RowsMeasures } from './rows-measures.ts'

/** Right of everything in the niche. */
const RIGHT_MARGIN = 20

/**
 * Rows are measured first and then drawn from the lowest up, since drawing an upper row reads the
 * right edge and the manifold of the one below. The niche is closed around the joined pieces, and
 * the hatch and the fit are taken from that closed niche.
 */
export function rowsLayoutAs(
  cabinet: WaterCabinet,
  scheme: LayoutScheme,
  space: CabinetSpace | null,
  rowsVariant: RowsVariant,
): CabinetLayout {
  const boxDepth = space?.depthMm ?? INSTALLATION_BOX_DEPTH
  const needs = layoutNeeds(cabinet, scheme)
  const { heater } = needs
  // Null both when there is no heater and when it fits inside. Without one, `measureRows` is still
  // told that a heater may stand inside, and `placeHeater` gives null by itself.
  const reason = heater && outsideReason(heater, boxDepth)
  const measures = measureRows(cabinet, needs, rowsVariant, reason === null)

  const drawn: DrawnRow[] = []
  for (const row of measures.rows) drawn.push(drawRow(row, measures, needs, drawn.at(-1)))
  const above = measures.heater
  const [cold, hot] = measures.rows
  const pieces = joinPieces([
    ...drawn.map((row) => row.pieces),
    above && cold && hot ? heaterAboveRows(above, cold.y, hot.y, needs.pipeD) : {},
  ])
  const right = Math.max(above ? heaterRight(above) : 0, ...drawn.map((row) => row.right))
  const closed = closeNiche(cabinet, pieces, measures.height, right, RIGHT_MARGIN)
  const layout: CabinetLayout = {
    ...closed,
    waters: needs.waters,
    columns: [],
    frame: rowsFrame(cabinet, measures, pieces),
    access: overHatch(cabinet, closed.niche),
    pipeD: needs.pipeD,
    mount: 'over_installation',
    rowsVariant,
    rows: drawn.map(({ row }) => row),
    outside: heater && reason !== null ? [outsideEntry(heater, reason)] : [],
    fit: space && cabinetFit(closed.niche, space),
    warnings: [],
  }
  // At most one warning is given. Depth comes first; the height check, which may lay out the whole
  // cabinet again, runs only when depth raises nothing.
  const warning = deepBowl(layout, boxDepth) ?? tallBowl(layout, cabinet, scheme, space)
  return warning === null ? layout : { ...layout, warnings: [warning] }
}

/** A 20″ filter bowl that is too deep for the box, or deep enough to doubt it. */
function deepBowl({ parts }: CabinetLayout, boxDepth: number): string | null {
  const bowl = parts.find(isLongBowl)
  if (!bowl) return null

  const need = depthNeed(bowl.dims.depth)
  if (need > boxDepth) {
    return `Колба 20″ не влезает в короб глубиной ${boxDepth} мм (нужно ~${need} мм) — возьмите 10″`
  }
  // The bowl fits from here on, but a box up to and including this depth still gets the warning
  // that it is at the limit.
  if (boxDepth > FLASK20_MAX_TIGHT_DEPTH) return null
  return `Колба 20″ в коробе глубиной ${boxDepth} мм — на пределе — возьмите 10″`
}

/** Where the niche is too high: what a 10″ bowl would save. */
function tallBowl(
  { fit, niche, rowsVariant, parts }: CabinetLayout,
  cabinet: WaterCabinet,
  scheme: LayoutScheme,
  space: CabinetSpace | null,
): string | null {
  if (!fit?.short.includes('height') || !rowsVariant || !parts.some(isLongBowl)) return null

  const items = cabinet.items.map((item) =>
    item.key === 'cartridge_filter'
      ? { ...item, variant: 'bb10', variantLabel: '10″, пластик' }
      : item,
  )
  // Lays out the same cabinet with the shorter bowl to compare real heights. The nested call stops
  // at the long-bowl check above, as long as parts carry the variant of their item.
  const { heightMm } = rowsLayoutAs({ ...cabinet, items }, scheme, space, rowsVariant).niche
  const saved = niche.heightMm - heightMm
  // The rows' height is rounded up to 50 and may be set by a heater or a drop, so a shorter bowl
  // can save nothing.
  if (saved <= 0) return null
  return `Колба 20″: ниша над инсталляцией выше на ~${saved} мм — возьмите 10″ (ниша ~${sizeMm(heightMm)} мм по высоте)`
}

function isLongBowl({ kind, variant }: CabinetPart): boolean {
  return kind === 'cartridge_filter' && variant === 'bb20_steel'
}

/**
 * A profile or panel gets one rail at the height of each row's pipe and no clamps; other variants
 * keep the clamps collected while drawing.
 */
function rowsFrame(
  cabinet: WaterCabinet,
  { rows, height }: RowsMeasures,
  { clamps }: LayoutPieces,
): CabinetFrame | null {
  const item = fittedItem(cabinet, 'node_frame')
  if (!item) return null
  const { variant } = item
  if (variant !== 'profile' && variant !== 'panel') return { variant: 'clamps', rails: [], clamps }

  const longestDrop = Math.max(0, ...rows.map(({ drop }) => drop?.len ?? 0))
  const rails = rows.map(({ y }) => y)
  // One more rail crosses the drops halfway down the longest one, measured from where their
  // fittings begin: a 200 mm drop puts it 100 mm below that point.
  if (longestDrop > 0) rails.push(Math.round(height - TOP_GAP - longestDrop / 2))
  return { variant, rails, clamps: [] }
}

/**
 * Centres the hatch on the niche: 440×640 gets 400×600, with its corner at (20, 20). A hatch
 * larger than the niche is cut to it in the box, so 20×20 gives a box of 20×20, while the label
 * still says 50×50.
 */
function overHatch(
  cabinet: WaterCabinet,
  { widthMm, heightMm }: CabinetLayout['niche'],
): CabinetAccess | null {
  const item = fittedItem(cabinet, 'access')
  if (!item) return null

  const [width, height] = hatchSize(widthMm, heightMm)
  const x0 = Math.max(0, (widthMm - width) / 2)
  const y0 = Math.max(0, (heightMm - height) / 2)
  return {
    variant: item.variant ?? 'hatch',
    box: { x0, y0, x1: Math.min(widthMm, x0 + width), y1: Math.min(heightMm, y0 + height) },
    label: `Невидимый люк над инсталляцией ${width}×${height} под плитку`,
  }
}
