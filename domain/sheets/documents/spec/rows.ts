// The specification of a technical plan: everything to buy for electricity, low voltage, LED strips and
// water, in numbered sections. Devices are counted from the plan, what is used up from the lines of its
// estimate, with their reserves.

import { electricalTechLines } from '../../../design/electrical/lines.ts'
import { heatingTechLines } from '../../../design/heating/lines.ts'
import { heatingPlan } from '../../../design/heating/plan.ts'
import { plumbingTechLines } from '../../../design/plumbing/lines.ts'
import { plumbingPlan } from '../../../design/plumbing/plan.ts'
import { isWetRoom } from '../../../estimate/room-kind.ts'
import type { TechLine } from '../../../estimate/tech-lines.ts'
import { metresToPoints } from '../../../techplan/plan-routes.ts'
import { techPlanTechLines } from '../../../techplan/tech-lines.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { SheetRoom } from '../../plans/flat-blocks.ts'
import type { DrawnScheme } from '../plumbing/sections.ts'
import { cableItems } from './cables.ts'
import { fittingItems } from './fittings.ts'
import { ledItems, lowVoltageItems } from './low-voltage.ts'
import { materialTotals } from './materials.ts'
import { panelItems } from './panel.ts'
import { waterItems } from './water.ts'

export type SpecRow = SpecHeading | NumberedItem

export interface SpecHeading {
  /** «1. Кабели, гофра, установочные коробки» */
  section: string
}

export interface SpecItem {
  /** What it is, with its technical description. */
  name: string
  /** Type or brand; may be empty. */
  type: string
  unit: string
  qty: number
  /** May be empty. */
  note: string
}

export interface NumberedItem extends SpecItem {
  /** Counts from 1 through all sections. */
  pos: string
}

export interface SpecInput {
  plan: SpecPlan
  rooms: readonly SheetRoom[]
}

export interface SpecPlan extends Omit<TechPlan, 'plumbing'> {
  plumbing: DrawnScheme | null
}

/** In the order in which it is printed. */
export function specRows({ plan, rooms }: SpecInput): SpecRow[] {
  const { lowVoltage, led, plumbing } = plan
  const { lines, heating } = planLines({ plan, rooms })
  const totals = materialTotals(lines)
  const wet = new Set(plan.rooms.filter(isWetRoom).map(({ roomId }) => roomId))
  const sections: [title: string, items: SpecItem[] | null][] = [
    ['Щит распределительный ЩР и аппараты защиты', panelItems(plan)],
    ['Кабели, гофра, установочные коробки', cableItems(plan, totals, wet)],
    ['Электроустановочные изделия', fittingItems(plan, rooms, wet)],
    ['Слаботочные сети', lowVoltage && lowVoltageItems(lowVoltage, totals)],
    ['Светодиодная подсветка', led && led.runs.length > 0 ? ledItems(led, totals) : null],
    [
      'Водопровод и канализация',
      plumbing && waterItems(plumbing, totals, materialTotals(heating), lines),
    ],
  ]
  return numbered(sections.flatMap(([title, items]) => (items ? [{ title, items }] : [])))
}

/** The lines of the estimate whose materials the specification lists; those of radiators once more. */
function planLines({ plan, rooms }: SpecInput): { lines: TechLine[]; heating: TechLine[] } {
  const lines = [...electricalTechLines(plan.electrical), ...techPlanTechLines(plan)]
  if (!plan.plumbing) return { lines, heating: [] }

  const spec = { segment: plan.segment, rooms: {} }
  const plumbing = plumbingPlan(rooms, spec, metresToPoints(plan.routes?.lines ?? [], 'water'))
  const heating = heatingTechLines(heatingPlan(rooms, spec, plumbing.system))
  return { lines: [...lines, ...plumbingTechLines(plumbing), ...heating], heating }
}

/** Headings stay without items; an item of which there is none is left out. */
function numbered(sections: readonly { title: string; items: readonly SpecItem[] }[]): SpecRow[] {
  let pos = 0
  return sections.flatMap(({ title, items }, i) => [
    { section: `${i + 1}. ${title}` },
    ...items.filter(({ qty }) => qty > 0).map((item) => ({ pos: String(++pos), ...item })),
  ])
}
