// What the steps of the connection scheme share. The scheme has no scale; sheet millimetres.
//
//    │ riser                 ┌───────┐      ║╟─▷◁─► Т3.1
//    ├──▷◁──◌──▷◁────────────┤       ├──────╢╟─▷◁─► Т3.2    hot, its manifold upward
//    │                       │heater │      ║
//    ├──▷◁──◌──▷◁─────────┬──┤       │  ────╢               cold, its manifold downward
//    │  slots of one step │  └───────┘      ║╟─▷◁─► В1.1
//         [controller]    heater's place    ║╟─▷◁─► В1.2

import { columnSequence } from '../../../design/cabinet/fitting-chain.ts'
import type { CabinetLayout, CabinetManifold } from '../../../design/cabinet/layout.ts'
import { fittedItem, type WaterCabinet } from '../../../design/cabinet-contents/cabinet.ts'
import type { Room } from '../../../records/room.ts'
import type { Water } from '../../../records/water-cabinet.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { SheetBox } from '../boxes.ts'
import { shrink } from '../cell-text.ts'
import { PIPE_SYSTEM_CODE } from '../pipe-systems.ts'
import type { Sheet } from '../sheet.ts'
import { glyphSafe, textWidth } from '../text.ts'
import type { CabinetPosition } from './cabinet-positions.ts'
import { SMALL_H, TEXT_H } from './letters.ts'

export interface SchemeInput {
  plan: Pick<TechPlan, 'groups' | 'plumbing'>
  rooms: readonly { room: Room }[]
  cabinet: WaterCabinet
  layout: CabinetLayout
  positions: readonly Pick<CabinetPosition, 'key' | 'pos'>[]
}

export interface SchemeScene {
  sheet: Sheet
  input: SchemeInput
  /** The left edge, and the right one for what looks for room. */
  x0: number
  x1: number
  y0: number
  step: number
  heater: SchemeHeater | null
  riserX: number
  /** The slots of the fittings. */
  slotsX: number
  slotsEnd: number
  /** Manifolds stand here; lines without one end here. */
  manifoldX: number
  /** Of both waters' lines; the same while there is no hot line. */
  lineY: Record<Water, number>
  hasHotLine: boolean
}

/** A backup for the building's hot water, or the flat's own source of it. */
export type SchemeHeater = 'backup' | 'own'

/** Between the outputs of a manifold. */
export const OUTPUT_PITCH = 3.6

const HEAD = 14
const HEATER_WIDTH: Record<SchemeHeater, number> = { backup: 50, own: 34 }
/** From where the heater's pipe meets the hot line to the manifold. */
const AFTER_HEATER: Record<SchemeHeater, number> = { backup: 4, own: 8 }
/** The width of a slot where there is much room, on a usual sheet, and at least. */
const STEP = { wide: 10, usual: 8.5, least: 7 }

/** The scheme's widths with wide slots and with usual ones; nothing in the plan changes them. */
export function schemeSize(
  _plan: SchemeInput['plan'],
  cabinet: WaterCabinet,
  layout: CabinetLayout,
): { w: number; minW: number } {
  return {
    w: schemeWidth(cabinet, layout, STEP.wide),
    minW: schemeWidth(cabinet, layout, STEP.usual),
  }
}

function schemeWidth(cabinet: WaterCabinet, layout: CabinetLayout, step: number): number {
  const heater = heaterOf(cabinet, layout)
  const slots = slotCount(cabinet, heater) * step
  return HEAD + slots + 4 + (heater ? HEATER_WIDTH[heater] : 0) + tailWidth(cabinet, layout)
}

function heaterOf(cabinet: WaterCabinet, { manifolds }: CabinetLayout): SchemeHeater | null {
  if (cabinet.waters.includes('hot')) return fittedItem(cabinet, 'backup_heater') ? 'backup' : null
  const feedsManifold = manifolds.some(({ water }) => water === 'hot')
  return cabinet.hotSource !== 'none' && feedsManifold ? 'own' : null
}

/** The longer water's fittings; a backup heater adds a valve to the hot ones. */
function slotCount(cabinet: WaterCabinet, heater: SchemeHeater | null): number {
  const lengths = cabinet.waters.map((water) => {
    const extra = water === 'hot' && heater === 'backup' ? 1 : 0
    return columnSequence(cabinet, water).length + extra
  })
  return Math.max(1, ...lengths)
}

/** The outputs with their labels, or the arrow to the mains. */
function tailWidth({ waters }: WaterCabinet, { manifolds }: CabinetLayout): number {
  const outputs = manifolds.flatMap(({ water, outputs }) =>
    outputs.map((output) => 11 + textWidth(outputLabel(water, output), SMALL_H)),
  )
  const mains = manifolds.length < waters.length ? 4 + textWidth(mainsText('cold'), TEXT_H) : 0
  return Math.max(0, mains, ...outputs) + 1
}

export function mainsText(water: Water): string {
  return `${PIPE_SYSTEM_CODE[water]} — к магистрали (тройники)`
}

export function outputLabel(
  water: Water,
  { n, used, label }: CabinetManifold['outputs'][number],
): string {
  const text = used ? (label ?? '') : 'резерв, заглушка'
  return glyphSafe(`${PIPE_SYSTEM_CODE[water]}.${n}  ${text}`)
}

export function schemeScene(
  sheet: Sheet,
  input: SchemeInput,
  { x0, y0, x1 }: { x0: number; y0: number; x1: number },
): SchemeScene {
  const { cabinet, layout } = input
  const heater = heaterOf(cabinet, layout)
  const isTooWide = (step: number) => schemeWidth(cabinet, layout, step) > x1 - x0
  const step = shrink(STEP.wide, 0.25, STEP.least, isTooWide)
  const slotsX = x0 + HEAD
  const slotsEnd = slotsX + slotCount(cabinet, heater) * step

  const hasHotLine = cabinet.waters.includes('hot') || heater === 'own'
  const hotManifold = manifoldOf(layout, 'hot')
  const hot = hotManifold ? y0 + hotManifold.size * OUTPUT_PITCH + 12 : y0 + 8
  const between = heater ? 26 : 20
  return {
    sheet,
    input,
    x0,
    x1,
    y0,
    step,
    heater,
    riserX: x0 + 8,
    slotsX,
    slotsEnd,
    manifoldX: slotsEnd + 4 + (heater ? HEATER_WIDTH[heater] : 0),
    lineY: { hot, cold: hasHotLine ? hot + between : hot },
    hasHotLine,
  }
}

/** Where the heater's pipe meets the hot line. */
export function hotBranchX({ manifoldX, heater }: SchemeScene): number {
  return manifoldX - (heater ? AFTER_HEATER[heater] : 0)
}

export function manifoldOf(
  { manifolds }: CabinetLayout,
  water: Water,
): CabinetManifold | undefined {
  return manifolds.find((manifold) => manifold.water === water)
}

/** How far texts between the water lines' fittings and the manifolds may reach. */
export function rightLimit(
  { input, manifoldX, x1 }: SchemeScene,
  heaterBox: SheetBox | null,
): number {
  return heaterBox?.x0 ?? (manifoldOf(input.layout, 'cold') ? manifoldX - 3 : x1)
}

/** The item's number in the sheet's table of positions. */
export function positionOf(
  { input: { positions } }: SchemeScene,
  key: CabinetPosition['key'],
): number | undefined {
  return positions.find((position) => position.key === key)?.pos
}

/** Writes the item's number beside its symbol. */
export function writeNumber(
  scene: SchemeScene,
  key: CabinetPosition['key'],
  x: number,
  y: number,
  anchor: 'middle' | 'end' = 'middle',
): void {
  const number = positionOf(scene, key)
  if (number !== undefined) scene.sheet.text(x, y, String(number), { h: TEXT_H, anchor })
}
