// The pipes of a flat on drawings: their codes, colours, dashes and names.
// The letters of the codes are Cyrillic.

import type { OutletRole } from '../../room/plumbing.ts'
import { INK, LW } from './inks.ts'
import type { Sheet } from './sheet.ts'

export type PipeSystem = OutletRole

export const PIPE_SYSTEM_CODE: Record<PipeSystem, string> = { cold: 'В1', hot: 'Т3', sewer: 'К1' }

export const PIPE_SYSTEM_COLOR: Record<PipeSystem, string> = {
  cold: INK.cold,
  hot: INK.hot,
  sewer: INK.sewer,
}

/** Undefined for a solid line. */
export const PIPE_SYSTEM_DASH: Record<PipeSystem, string | undefined> = {
  cold: undefined,
  hot: undefined,
  sewer: '3 0.8 0.6 0.8',
}

export const PIPE_SYSTEM_LABEL: Record<PipeSystem, string> = {
  cold: 'Водопровод холодной воды (ХВС)',
  hot: 'Трубопровод горячей воды (ГВС)',
  sewer: 'Канализация бытовая',
}

export function pipeLine(
  sheet: Sheet,
  system: PipeSystem,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  w: number = LW.main,
): void {
  const color = PIPE_SYSTEM_COLOR[system]
  sheet.line(x1, y1, x2, y2, { w, color, dash: PIPE_SYSTEM_DASH[system] })
}
