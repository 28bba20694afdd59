// The water heater of the connection scheme, between the lines of both waters, and what it is fed by:
// a backup for the building's hot water behind valves, or the flat's own source.

import { fittedItem, type WaterCabinet } from '../../../design/cabinet-contents/cabinet.ts'
import type { HotSource } from '../../../records/water-cabinet.ts'
import type { SheetBox } from '../boxes.ts'
import { INK, LW, PAPER } from '../inks.ts'
import { pipeLine } from '../pipe-systems.ts'
import { armatureSymbol, junction, safetyValveSymbol } from '../schematic-symbols.ts'
import { textWidth } from '../text.ts'
import { WATER_INK } from './front-pen.ts'
import { SMALL_H } from './letters.ts'
import { type BoardFeed, drawPower, feedFromBoard, groupText } from './scheme-board.ts'
import {
  hotBranchX,
  positionOf,
  type SchemeHeater,
  type SchemeInput,
  type SchemeScene,
  writeNumber,
} from './scheme-scene.ts'

/** From the branch on the cold line to the box. */
const BEFORE: Record<SchemeHeater, number> = { backup: 25, own: 9 }
/**
 * The pipes and supplies join at fixed insets from these edges, so a smaller box needs those
 * insets checked: cold water enters 2 above the bottom, hot water leaves 2 below the top, and the
 * two supplies from below come 3 inside the sides.
 */
const BOX = { width: 13, height: 9 }

/**
 * Has an entry for every source, so a lookup by `hotSource` cannot miss. `central` and `none` read
 * as an electric storage heater, which matches the supply that `electricSupply` falls back to for
 * them.
 */
const OWN_HEATERS: Record<HotSource | 'none', { sign: string; caption: string }> = {
  gas_boiler: { sign: 'котёл', caption: 'газовый котёл, вне шкафа' },
  gas_heater: { sign: 'колонка', caption: 'газовая колонка, вне шкафа' },
  electric_instant: { sign: 'ЭВН пр.', caption: 'водонагреватель, вне шкафа' },
  electric_storage: { sign: 'ЭВН', caption: 'водонагреватель, вне шкафа' },
  central: { sign: 'ЭВН', caption: 'водонагреватель, вне шкафа' },
  none: { sign: 'ЭВН', caption: 'водонагреватель, вне шкафа' },
}

/** Draws the heater with its pipes; returns its box, null without a heater. */
export function drawHeater(scene: SchemeScene): SheetBox | null {
  const { sheet, heater, slotsEnd, lineY } = scene
  if (!heater) return null

  // The branch starts 3 past the last slot, and everything on the cold feed is measured from it.
  const branchX = slotsEnd + 3
  const x0 = branchX + BEFORE[heater]
  // Centres the box between the two lines: with hot at 40 and cold at 70 it spans 50.5 to 59.5.
  const y0 = (lineY.hot + lineY.cold) / 2 - BOX.height / 2
  const box = { x0, x1: x0 + BOX.width, y0, y1: y0 + BOX.height }
  sheet.rect(x0, y0, BOX.width, BOX.height, { w: LW.main, fill: PAPER })
  sheet.occupy(box)
  const { sign, caption } = heaterTexts(scene, heater)
  const middle = x0 + BOX.width / 2
  sheet.text(middle, y0 + 5.4, sign, { h: 2, anchor: 'middle', free: true })

  drawColdFeed(scene, heater, branchX, box)
  drawHotOutlet(scene, heater, box)
  // A long caption ends before the pipe that goes up beside the box.
  const rightmost = hotBranchX(scene) - 1 - textWidth(caption, SMALL_H) / 2
  const captionStyle = { h: SMALL_H, anchor: 'middle', color: INK.gray } as const
  // The caption stays centred on the box unless it would come within 1 of the hot pipe. With that
  // pipe at 80 and a caption 30 wide the centre may be at most 64.
  sheet.text(Math.min(middle, rightmost), y0 - 1.4, caption, captionStyle)
  return box
}

/**
 * The flat's own heater takes fixed texts by its source. A backup takes its sign from the fitted
 * variant, and its caption from whether the layout puts it outside and from its number, with a
 * dash where it has none.
 */
function heaterTexts(scene: SchemeScene, heater: SchemeHeater): { sign: string; caption: string } {
  const { cabinet, layout } = scene.input
  if (heater === 'own') return OWN_HEATERS[cabinet.hotSource]

  const isOutside = layout.outside.some(({ key }) => key === 'backup_heater')
  const number = positionOf(scene, 'backup_heater') ?? '—'
  return {
    sign: isStorage(scene) ? 'ЭВН' : 'ЭВН пр.',
    caption: `резервный${isOutside ? ', вне шкафа' : ''}, поз. ${number}`,
  }
}

/**
 * Decides both where `drawGas` leads its pipe and which supply `feedHeater` draws, so a new gas
 * source has to be added here for the two to agree.
 */
export function burnsGas({ hotSource }: Pick<WaterCabinet, 'hotSource'>): boolean {
  return hotSource === 'gas_boiler' || hotSource === 'gas_heater'
}

/** What is written into the flat's own heater. */
export function heaterSign({ hotSource }: Pick<WaterCabinet, 'hotSource'>): string {
  return OWN_HEATERS[hotSource].sign
}

/**
 * False also when no backup heater is fitted, since the missing item gives undefined.
 */
function isStorage({ input }: SchemeScene): boolean {
  return fittedItem(input.cabinet, 'backup_heater')?.variant === 'storage'
}

/**
 * Leads cold water from the line up to the box's height and then across into its left side. A
 * backup also gets a valve and a check valve on the way, and a storage one a safety valve behind
 * them.
 */
function drawColdFeed(
  scene: SchemeScene,
  heater: SchemeHeater,
  branchX: number,
  box: SheetBox,
): void {
  const { sheet, lineY } = scene
  const color = WATER_INK.cold
  const y = box.y1 - 2
  junction(sheet, branchX, lineY.cold, color, 0.6)
  pipeLine(sheet, 'cold', branchX, lineY.cold, branchX, y)
  pipeLine(sheet, 'cold', branchX, y, box.x0, y)
  // Reserves the whole corner between the branch and the box, not just the two thin pipes, so that
  // no text that looks for free space lands in it.
  sheet.occupy({ x0: branchX - 0.5, x1: box.x0, y0: y - 0.5, y1: lineY.cold })
  if (heater === 'own') return

  // The fittings must fit into the 25 that `BEFORE` keeps for a backup: they take 3.1 to 7.9 and
  // 9.6 to 14.4 from the branch, and the safety valve 17.4 to 22.2.
  for (const [kind, key, x] of [
    ['ball_valve', 'bypass_valve', branchX + 5.5],
    ['check_valve', 'bypass_check', branchX + 12],
  ] as const) {
    armatureSymbol(sheet, kind, x, y, color)
    sheet.occupy({ x0: x - 2.4, x1: x + 2.4, y0: y - 1.8, y1: y + 1.8 })
    writeNumber(scene, key, x, y - 2.6)
  }
  // Water in a tank expands as it heats, and the check valve keeps it from going back into the
  // line, so a storage heater needs the relief behind that valve.
  if (!isStorage(scene)) return
  const x = branchX + 19
  junction(sheet, x, y, color, 0.45)
  safetyValveSymbol(sheet, x, y, color)
  sheet.occupy({ x0: x - 1.6, x1: x + 3.2, y0: y, y1: y + 6 })
  writeNumber(scene, 'safety_valve', x + 0.6, y + 8.6)
}

/**
 * Leads hot water from the box's right side to the branch and up to the hot line. A backup joins a
 * line that the building feeds as well, hence the dot and the shut-off valve, which the flat's own
 * heater goes without.
 */
function drawHotOutlet(scene: SchemeScene, heater: SchemeHeater, box: SheetBox): void {
  const { sheet, lineY } = scene
  const color = WATER_INK.hot
  const y = box.y0 + 2
  const branchX = hotBranchX(scene)
  pipeLine(sheet, 'hot', box.x1, y, branchX, y)
  pipeLine(sheet, 'hot', branchX, y, branchX, lineY.hot)
  if (heater === 'backup') junction(sheet, branchX, lineY.hot, color, 0.6)
  sheet.occupy({ x0: box.x1, x1: branchX + 0.5, y0: lineY.hot, y1: y + 0.5 })
  if (heater === 'own') return

  const x = box.x1 + 4.5
  armatureSymbol(sheet, 'ball_valve', x, y, color)
  sheet.occupy({ x0: x - 2.4, x1: x + 2.4, y0: y - 1.8, y1: y + 1.8 })
  // Bears the same number as the valve on the cold feed, as both belong to one position of the
  // table.
  writeNumber(scene, 'bypass_valve', x, y + 4.6)
}

/** Cable, breaker and leakage protection where the flat has no circuit group for the heater. */
const STORAGE_SUPPLY = '3×2,5, C16, УЗО 10–30 мА'
/**
 * Keyed by the variant of the heater. One that is not listed, such as `storage`, gives undefined,
 * and `electricSupply` then takes `STORAGE_SUPPLY`.
 */
const INSTANT_SUPPLY: Record<string, string> = {
  instant8: '3×6, C40, УЗО 30 мА',
  instant6: '3×4, C32, УЗО 30 мА',
}

/** The supply of 230 V at the height `y`. */
export function feedHeater(scene: SchemeScene, box: SheetBox, y: number): BoardFeed {
  const { sheet, input } = scene
  const x = box.x0 + 3
  const feed = burnsGas(input.cabinet)
    ? feedGasHeater(scene, x, y)
    : feedFromBoard(scene, y, x, `~230 В нагревателю: ${electricSupply(input)}`)
  // Rises from the supply's height to the bottom of the box, so `y` has to lie below the box.
  drawPower(scene, x, y, x, box.y1)
  sheet.occupy({ x0: x - 0.4, x1: x + 0.4, y0: box.y1, y1: y })
  return feed
}

/**
 * The circuit group of the plan comes first, then the table by variant, then the storage supply.
 * With no backup fitted and no group, an `electric_instant` source counts as `instant6` and gives
 * "3×4, C32, УЗО 30 мА".
 */
function electricSupply({ cabinet, plan }: SchemeInput): string {
  const variant =
    fittedItem(cabinet, 'backup_heater')?.variant ??
    (cabinet.hotSource === 'electric_instant' ? 'instant6' : 'storage')
  return groupText(plan.groups, 'boiler') ?? INSTANT_SUPPLY[variant] ?? STORAGE_SUPPLY
}

/** Its controls want steady power, and a battery for when there is none. */
function feedGasHeater(scene: SchemeScene, x: number, y: number): BoardFeed {
  const { sheet, input } = scene
  // Without a battery unit the line from the board runs straight to the point under the heater.
  if (!fittedItem(input.cabinet, 'boiler_ups')) {
    return feedFromBoard(scene, y, x, '~230 В котлу: розетка (без стабилизатора и ИБП)')
  }
  // The unit is 15 wide and ends 7 before the heater's supply point; `drawPower` bridges that gap,
  // and the line from the board stops at the unit's left edge.
  const box = { x0: x - 22, x1: x - 7, y0: y - 3, y1: y + 3 }
  const middle = (box.x0 + box.x1) / 2
  sheet.rect(box.x0, box.y0, 15, 6, { w: LW.main, fill: PAPER })
  sheet.occupy(box)
  sheet.text(middle, y + 0.7, 'стаб.+ИБП', { h: 1.4, anchor: 'middle', free: true })
  drawPower(scene, box.x1, y, x, y)
  const number = `поз. ${positionOf(scene, 'boiler_ups') ?? '—'}`
  sheet.text(middle, y + 5.2, number, { h: SMALL_H, anchor: 'middle', color: INK.gray })
  return feedFromBoard(scene, y, box.x0, '~230 В котлу: розетка')
}
