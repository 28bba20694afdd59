// Risers on plans and elevations: their colours, and what is written beside them and in legends.

import type { RiserMedium } from '../../records/room.ts'
import { RISER_MEDIA } from '../../room/plumbing.ts'
import { INK, LW, PAPER } from './inks.ts'
import type { Sheet } from './sheet.ts'

export const RISER_INK: Record<RiserMedium, { fill: string; stroke: string }> = {
  water: { fill: '#dbeafe', stroke: '#1d4ed8' },
  sewer: { fill: '#e7e5e4', stroke: '#57534e' },
  gas: { fill: '#fde047', stroke: '#a16207' },
  shared: { fill: '#e2e8f0', stroke: '#475569' },
}

const { water, sewer, shared, gas } = RISER_MEDIA

/** Beside a riser on a plan. */
export const RISER_LEADER: Record<RiserMedium, string> = {
  water: `стояк ${water.short}`,
  sewer: `стояк ${sewer.short}`,
  shared: `стояки ${shared.short}`,
  gas: `газ ${gas.short}`,
}

export const RISER_LEGEND: Record<RiserMedium, string> = {
  water: `Стояк воды (ХВС, ГВС) — ${water.short}`,
  sewer: `Стояк канализации — ${sewer.short}`,
  shared: `Общий короб стояков (вода и канализация) — ${shared.short}`,
  gas: `Газовая труба (стояк газа) — ${gas.short}; работы — газовая служба`,
}

/** For the general data of a sheet set. */
export const RISER_SHORT_LABEL: Record<RiserMedium, string> = {
  water: `${water.short} — вода`,
  sewer: `${sewer.short} — канализация`,
  shared: `${shared.short} — общий короб`,
  gas: `${gas.short} — газ (газовая служба)`,
}

/** A riser from above; white when nobody said what it carries. */
export function drawRiser(
  sheet: Sheet,
  x: number,
  y: number,
  r: number,
  medium?: RiserMedium | null,
): void {
  const { fill, stroke } = medium ? RISER_INK[medium] : { fill: PAPER, stroke: INK.black }
  sheet.circle(x, y, r, { w: LW.main, color: stroke, fill })
}

/** A legend's sign around (x, y): the riser, and its letters to the right. */
export function drawRiserLegend(sheet: Sheet, x: number, y: number, medium: RiserMedium): void {
  drawRiser(sheet, x - 1.6, y, 1.2, medium)
  const { short } = RISER_MEDIA[medium]
  sheet.text(x + 0.2, y + 0.75, short, { h: 1.6, color: RISER_INK[medium].stroke, free: true })
}
