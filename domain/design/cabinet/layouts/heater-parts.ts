// The backup heater and the fittings of its bypass, wherever a layout puts them. Millimetres.

import { CABINET_DIMENSIONS } from '../dimensions.ts'
import type { CabinetPart, LayoutBox, PartDims, Side } from '../layout.ts'

export const BYPASS_VALVE = CABINET_DIMENSIONS.ball_valve.standard
export const BYPASS_CHECK = CABINET_DIMENSIONS.check_valve
export const BYPASS_SAFETY = CABINET_DIMENSIONS.safety_valve

/** The heater above `bottom`, with its connections on both sides of the line at `x`. */
export function heaterPart(
  variant: string | null,
  size: PartDims['backup_heater'],
  x: number,
  bottom: number,
): CabinetPart {
  const { w, h } = size
  return {
    id: 'backup_heater',
    kind: 'backup_heater',
    spec: 'backup_heater',
    water: null,
    variant,
    x,
    y: bottom + h / 2,
    axis: null,
    side: 1,
    box: { x0: x - w / 2, y0: bottom, x1: x + w / 2, y1: bottom + h },
    dims: size,
  }
}

/** Before the heater or after it; the lever points up from a level pipe, to `side` of an upright one. */
export function bypassValve(
  end: 'in' | 'out',
  x: number,
  y: number,
  axis: 'h' | 'v',
  side: Side = 1,
): CabinetPart {
  const { len, b, lever } = BYPASS_VALVE
  return {
    id: `bypass:valve:${end}`,
    kind: 'bypass_valve',
    spec: 'bypass_valve',
    water: end === 'in' ? 'cold' : 'hot',
    variant: 'standard',
    x,
    y,
    axis,
    side,
    box: axis === 'h' ? level(x, y, len, b, b + lever) : upright(x, y, len, b, b + lever, side),
    dims: BYPASS_VALVE,
  }
}

export function bypassCheck(x: number, y: number, axis: 'h' | 'v', side: Side = 1): CabinetPart {
  const { len, b } = BYPASS_CHECK
  return {
    id: 'bypass:check',
    kind: 'bypass_check',
    spec: 'bypass_check',
    water: 'cold',
    variant: null,
    x,
    y,
    axis,
    side,
    box: axis === 'h' ? level(x, y, len, b, b) : upright(x, y, len, b, b, side),
    dims: BYPASS_CHECK,
  }
}

/** On the upright pipe into a storage heater. */
export function safetyValve(x: number, y: number): CabinetPart {
  const { len, b, out } = BYPASS_SAFETY
  return {
    id: 'bypass:safety',
    kind: 'safety_valve',
    spec: 'safety_valve',
    water: 'cold',
    variant: null,
    x,
    y,
    axis: 'v',
    side: 1,
    box: upright(x, y, len, b, b + out, 1),
    dims: BYPASS_SAFETY,
  }
}

function level(x: number, y: number, len: number, down: number, up: number): LayoutBox {
  return { x0: x - len / 2, y0: y - down, x1: x + len / 2, y1: y + up }
}

function upright(
  x: number,
  y: number,
  len: number,
  away: number,
  toward: number,
  side: Side,
): LayoutBox {
  const [left, right] = side < 0 ? [toward, away] : [away, toward]
  return { x0: x - left, y0: y - len / 2, x1: x + right, y1: y + len / 2 }
}
