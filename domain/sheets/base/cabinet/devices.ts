// What stands beside the pipes of the water cabinet or hangs from them, at natural sizes: filters,
// hammer arrestors, the backup heater, the leak protection. Millimetres of the niche, y upward.

import type { CabinetPart } from '../../../design/cabinet/layout.ts'
import type { Water } from '../../../records/water-cabinet.ts'
import { INK, LW, PAPER } from '../inks.ts'
import {
  drawBox,
  drawDot,
  drawLine,
  type FrontContext,
  METAL,
  OUTLINE,
  pathPoint,
  sheetPoint,
  WATER_INK,
  WATER_TINT,
} from './front-pen.ts'
import { drawBody, partFrame } from './part-frame.ts'

/**
 * Narrows the union by `kind`, so each drawing function reads the `dims` of its own parts without
 * a cast.
 */
type Part<Kind extends CabinetPart['kind']> = Extract<CabinetPart, { kind: Kind }>

/**
 * Sets the width alone, so `drawBox` still fills with paper unless a fill is added.
 */
const HAIR = { w: LW.hair }
const METAL_DETAIL = { fill: METAL, w: LW.hair }

/** The bowl hangs from the head, which sits on the pipe. */
export function drawFilter(
  context: FrontContext,
  part: Part<'fine_filter' | 'cartridge_filter'>,
): void {
  const { kind, variant, x, y, water } = part
  const { headW, headH, bowlD, bowlH, drain } = part.dims
  const r = bowlD / 2
  // `y` is the middle of the head and grows upward: the bowl starts half a head lower, and
  // `bottom` is the smaller number.
  const top = y - headH / 2
  const bottom = top - bowlH
  const isSteel = variant === 'bb20_steel'
  const isFine = kind === 'fine_filter'

  // The order matters: a fine filter gets paper whatever its variant, and steel is looked at only
  // for cartridge filters.
  const bowlFill = isFine ? PAPER : isSteel ? METAL : '#eef4fb'
  context.sheet.path(bowlPath(context, x, top, r, bowlH), { fill: bowlFill, w: OUTLINE })
  const core = (isFine ? 0.45 : 0.55) * r
  // Leaves 12 mm free under the head and 18 mm above the bowl's bottom: a bowl 300 deep holds a
  // core 270 high. The bowl must be deeper than 30, or the box turns over.
  const cartridge = { x0: x - core, x1: x + core, y0: top - 12 - (bowlH - 30), y1: top - 12 }
  drawBox(context, cartridge, { ...HAIR, fill: 'none', dash: '0.8 0.5' })
  if (isSteel) {
    const shine = x + 0.6 * r
    drawLine(context, [shine, top - 20], [shine, bottom + 40], { color: INK.light })
  }

  drawBox(context, { x0: x - headW / 2, x1: x + headW / 2, y0: top, y1: top + headH })
  // Has to follow the head, whose paper fill would otherwise hide it.
  drawLine(context, [x - 1.05 * r, top + 8], [x + 1.05 * r, top + 8])
  if (!isFine) {
    const vent = { x0: x - 6, x1: x + 6, y0: top + headH, y1: top + headH + 12 }
    drawBox(context, vent, METAL_DETAIL)
  }
  if (drain > 0) {
    // The neck takes 60% of the drain's length and the tap the rest: with 50 mm they are 30 and
    // 20, and the tap ends 50 below the bowl. A drain of 0 draws neither.
    const neck = bottom - 0.6 * drain
    drawBox(context, { x0: x - 7, x1: x + 7, y0: neck, y1: bottom }, METAL_DETAIL)
    const tap = { x0: x - 14, x1: x + 14, y0: neck - 0.4 * drain, y1: neck }
    drawBox(context, tap, { ...HAIR, fill: WATER_INK[water ?? 'cold'] })
  }
}

/** Open to the head, with round corners below. */
function bowlPath(context: FrontContext, x: number, top: number, r: number, depth: number): string {
  // Half the radius, but 40 mm at most: a radius of 60 gives 30, one of 100 gives 40.
  const corner = Math.min(0.5 * r, 40)
  const bottom = top - depth
  const at = (dx: number, y: number) => pathPoint(context, x + dx, y)
  const left = `M${at(-r, top)}L${at(-r, bottom + corner)}Q${at(-r, bottom)} ${at(-r + corner, bottom)}`
  const right = `L${at(r - corner, bottom)}Q${at(r, bottom)} ${at(r, bottom + corner)}L${at(r, top)}Z`
  return left + right
}

/** On a manifold's end it lies level; it stands upon a row, and on a stub beside a column. */
export function drawHammerArrestor(context: FrontContext, part: Part<'hammer_arrestor'>): void {
  const { x, y, axis, side, dims } = part
  const { len, b, stub, d, h, onManifold } = dims
  if (onManifold) {
    // Here `x` is where the arrestor begins, and it extends to the right. With `h` 114 the body
    // runs from x + 14 to x + 114 and its divider stands at x + 59.
    const start = x + 14
    const divider = start + 0.45 * (h - 14)
    drawBox(context, { x0: x, x1: start, y0: y - 9, y1: y + 9 }, METAL_DETAIL)
    drawBox(context, { x0: start, x1: x + h, y0: y - d / 2, y1: y + d / 2 })
    drawLine(context, [divider, y - d / 2], [divider, y + d / 2], { w: LW.thin })
    drawLine(context, [divider, y], [x + h - 6, y], { dash: '0.6 0.4' })
    return
  }

  const water: Water = part.water ?? 'cold'
  const frame = partFrame(context, part)
  drawBody(frame, b, len)
  const wet = { ...HAIR, fill: WATER_TINT[water], color: WATER_INK[water] }
  if (axis === 'h') {
    // Lengths in the frame are counted from the part's own point, past the half-width `b` of the
    // body. With `b` 15 and `h` 125 the neck ends at 25, the divider lies at 70 and the chamber
    // ends at 125.
    const start = b + 10
    const divider = start + 0.45 * (h - start)
    frame.rect(b, -6, start, 6, wet)
    frame.rect(start, -d / 2, h, d / 2)
    frame.line(divider, -d / 2, divider, d / 2, { w: LW.thin })
    return
  }

  frame.rect(b, -6, b + stub, 6, wet)

  // Back in the niche's coordinates, since the chamber stands upright beside the column. Its near
  // edge meets the end of the stub: with `side` -1, `b` 15, `stub` 30 and `d` 40 the middle is x -
  // 65 and that edge x - 45.
  const middle = x + side * (b + stub + d / 2)
  const top = y + h - 20
  const divider = y + 0.55 * (h - 20)
  drawBox(context, { x0: middle - d / 2, x1: middle + d / 2, y0: y + 6, y1: top })
  drawLine(context, [middle - d / 2, divider], [middle + d / 2, divider], { w: LW.thin })
  const tee = { x0: middle - 0.3 * d, x1: middle + 0.3 * d, y0: y - 6, y1: y + 6 }
  drawBox(context, tee, METAL_DETAIL)
}

export function drawBackupHeater(context: FrontContext, part: Part<'backup_heater'>): void {
  const { x, y, variant, dims } = part
  const { w, h, port } = dims
  const bottom = y - h / 2
  if (variant === 'storage') {
    drawTank(context, part)
  } else {
    drawBox(context, { x0: x - w / 2, x1: x + w / 2, y0: bottom, y1: y + h / 2 }, { w: LW.main })
    const display = { x0: x - 50, x1: x + 50, y0: y + h / 4 - 40, y1: y + h / 4 }
    drawBox(context, display, METAL_DETAIL)
  }
  // `port` is half the distance between the two connections. Cold is on the left and hot on the
  // right, for both kinds of heater.
  for (const [end, water] of [
    [x - port, 'cold'],
    [x + port, 'hot'],
  ] as const) {
    const stub = { x0: end - 10, x1: end + 10, y0: bottom - 14, y1: bottom }
    drawBox(context, stub, { ...HAIR, fill: WATER_INK[water] })
  }
}

/** A tank with domed ends and the knob of its thermostat. */
function drawTank(context: FrontContext, { x, y, dims: { w, h } }: Part<'backup_heater'>): void {
  // Works in sheet millimetres, where y grows downward: `top` is less than `bottom`, and adding
  // `dome` moves down. Natural sizes must therefore be multiplied by `k` here.
  const { sheet, k, X, Y } = context
  const [left, middle, right] = [X(x - w / 2), X(x), X(x + w / 2)]
  const [top, bottom] = [Y(y + h / 2), Y(y - h / 2)]
  // A sixth of the height, up to 60 mm: a tank 240 high gets 40, one 600 high gets 60, which is 6
  // on the sheet at 1:10.
  const dome = Math.min(60, h / 6) * k
  // The corners are already on the sheet, so `pathPoint` would scale them a second time.
  const at = sheetPoint
  const upper = `M${at(left, top + dome)}Q${at(left, top)} ${at(middle, top)}Q${at(right, top)} ${at(right, top + dome)}`
  const lower = `L${at(right, bottom - dome)}Q${at(right, bottom)} ${at(middle, bottom)}Q${at(left, bottom)} ${at(left, bottom - dome)}Z`
  sheet.path(upper + lower, { fill: PAPER, w: LW.main })
  for (const seam of [top + dome, bottom - dome]) sheet.line(left, seam, right, seam, HAIR)
  sheet.circle(middle, bottom - dome - 60 * k, 22 * k, { fill: PAPER })
}

export function drawLeakController(context: FrontContext, part: Part<'leak_controller'>): void {
  const { x, y, box } = part
  const [left, top] = [x - part.dims.w / 2, y + part.dims.h / 2]
  drawBox(context, box, { w: LW.main })
  // Display and lamps have fixed sizes; the display is placed from the left edge, the lamps from
  // the middle. The last lamp reaches x + 60, so a controller narrower than 120 mm would leave it
  // outside.
  const display = { x0: left + 15, x1: left + 65, y0: top - 40, y1: top - 15 }
  drawBox(context, display, METAL_DETAIL)
  for (const lamp of [20, 38, 56]) drawDot(context, x + lamp, top - 27, 4, INK.light)
}

/** The battery clips onto a rail, which shows on both sides. */
export function drawLeakBattery(context: FrontContext, part: Part<'leak_ups'>): void {
  const { x, y, box, dims } = part
  // Half the rail's length, 10 mm past the battery at each end: a battery 90 wide gets a rail of
  // 110.
  const rail = dims.w / 2 + 10
  drawBox(context, box, { w: LW.main })
  drawBox(context, { x0: x - rail, x1: x + rail, y0: y - 9, y1: y + 9 }, METAL_DETAIL)
}

export function drawCabinetSensor(context: FrontContext, part: Part<'cabinet_sensor'>): void {
  const { x, box, dims } = part
  drawBox(context, box)
  // The dots' radius equals their height above the lower edge, so they just touch it. At a width
  // of 50 they sit 14 either side of the middle.
  for (const side of [-1, 1]) drawDot(context, x + side * 0.28 * dims.w, box.y0 + 3, 3)
}
