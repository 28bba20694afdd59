// Symbols that plans put on walls and ceilings besides the simple electrical points: switches with their
// keys, lettered low-voltage sockets, panels, water and sewer outlets.
// Each returns how far it reaches, and takes no place on the sheet: callers do that.

import type { SwitchKind } from '../../records/room.ts'
import type { OutletRole } from '../../room/plumbing.ts'
import { boxAround, type SheetBox, type SheetPoint } from './boxes.ts'
import { INK, LW, PAPER } from './inks.ts'
import { drawLetteredSquares, SYMBOL_COLOR } from './point-symbols.ts'
import type { Sheet } from './sheet.ts'
import { type WallMap, WallPen } from './wall-pen.ts'

/** The directions of a switch's keys in degrees: 0 runs along the wall, 90 into the room. */
const KEY_ANGLES = { 1: [45], 2: [35, 70], 3: [25, 55, 85] } as const

const SWITCH_RADIUS = 0.9
/** The middle of the circle stands this far off the wall. */
const SWITCH_MIDDLE = 1.1
const KEY_LENGTH = 2.6
const KEY_FLAG = 0.6

/** A wall switch with one to three keys; two-way and cross switches have them on both sides. */
export function drawSwitch(
  sheet: Sheet,
  map: WallMap,
  keys = 1,
  kind?: SwitchKind | null,
): SheetBox {
  const pen = new WallPen(sheet, map, SYMBOL_COLOR.switch)
  pen.circle(0, SWITCH_MIDDLE, SWITCH_RADIUS, { fill: PAPER })
  pen.reach(-SWITCH_RADIUS, SWITCH_MIDDLE - SWITCH_RADIUS)
  pen.reach(SWITCH_RADIUS, SWITCH_MIDDLE + SWITCH_RADIUS)

  const angles = KEY_ANGLES[Math.min(3, Math.max(1, keys)) as 1 | 2 | 3]
  for (const angle of angles) drawKey(pen, angle)
  if (kind) for (const angle of angles) drawKey(pen, 180 - angle)
  if (kind === 'cross') {
    const d = SWITCH_RADIUS * Math.SQRT1_2
    pen.innerLine(-d, SWITCH_MIDDLE - d, d, SWITCH_MIDDLE + d, { w: LW.thin })
    pen.innerLine(-d, SWITCH_MIDDLE + d, d, SWITCH_MIDDLE - d, { w: LW.thin })
  }
  return pen.bounds
}

function drawKey(pen: WallPen, angleDeg: number): void {
  const angle = (angleDeg * Math.PI) / 180
  const cos = Math.cos(angle)
  const sin = Math.sin(angle)
  const at = (r: number): SheetPoint => [r * cos, SWITCH_MIDDLE + r * sin]
  const end = at(KEY_LENGTH)
  pen.innerLine(...at(SWITCH_RADIUS), ...end)
  pen.line(...end, end[0] + KEY_FLAG * sin, end[1] - KEY_FLAG * cos)
}

/** The width in sheet mm that a switch takes along its wall. */
export function switchWidth(kind?: SwitchKind | null): number {
  return kind ? 5.6 : 3.4
}

/** Low-voltage sockets as squares with the letters in each. */
export function drawLvSquare(sheet: Sheet, map: WallMap, label: string, count = 1): SheetBox {
  const pen = new WallPen(sheet, map, INK.lowVoltage)
  const h = label.length > 2 ? 0.85 : 1.15
  drawLetteredSquares(pen, count, label, { h, drop: h / 2 })
  return pen.bounds
}

/** Along and across the wall. */
export const PANEL_SYMBOL = { width: 6, depth: 2.2 }

/** The power panel, or the low-voltage one: a rectangle with one half filled. */
export function drawPanel(sheet: Sheet, map: WallMap, lowVoltage: boolean): SheetBox {
  const ink = lowVoltage ? INK.lowVoltage : INK.black
  const pen = new WallPen(sheet, map, ink)
  const half = PANEL_SYMBOL.width / 2
  const corners: SheetPoint[] = [
    [-half, 0.15],
    [half, 0.15],
    [half, PANEL_SYMBOL.depth],
    [-half, PANEL_SYMBOL.depth],
  ]
  pen.polyline(corners.slice(0, 3), { close: true, fill: ink, w: 0 })
  pen.polyline(corners, { close: true })
  return pen.bounds
}

/** The sign of ceiling lights that are counted by norm and not placed yet. */
export function drawCeilingNorm(sheet: Sheet, x: number, y: number): SheetBox {
  const r = 1.5
  const d = r * Math.SQRT1_2
  const dashed = { w: LW.thin, dash: '0.5 0.35' }
  sheet.circle(x, y, r, { w: LW.main, dash: '0.7 0.45', fill: PAPER })
  sheet.line(x - d, y - d, x + d, y + d, dashed)
  sheet.line(x - d, y + d, x + d, y - d, dashed)
  return boxAround(x, y, r)
}

export const OUTLET_COLOR: Record<OutletRole, string> = {
  cold: INK.cold,
  hot: INK.hot,
  sewer: INK.sewer,
}

export const OUTLET_ABBR: Record<OutletRole, string> = { cold: 'ХВС', hot: 'ГВС', sewer: 'К' }

/** A water outlet as a dot, a sewer outlet as a ring with a dot. */
export function drawOutlet(sheet: Sheet, x: number, y: number, role: OutletRole): SheetBox {
  const color = OUTLET_COLOR[role]
  if (role !== 'sewer') {
    sheet.circle(x, y, 0.7, { color, fill: color })
    return boxAround(x, y, 0.7)
  }

  sheet.circle(x, y, 0.95, { w: LW.main, color, fill: PAPER })
  sheet.circle(x, y, 0.38, { w: 0, fill: color })
  return boxAround(x, y, 0.95)
}
