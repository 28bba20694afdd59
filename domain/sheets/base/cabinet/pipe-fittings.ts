// Fittings that sit on a pipe of the water cabinet, at their natural sizes. `frame` gives them their
// directions: u across the pipe, v along it, millimetres.

import type { PartDims } from '../../../design/cabinet/layout.ts'
import { INK, LW } from '../inks.ts'
import { METAL } from './front-pen.ts'
import { drawBody, type PartFrame } from './part-frame.ts'

/**
 * Draws the fittings of a pipe around the point (0, 0) of their frame, which lies on the pipe's
 * axis. `b` reaches from the axis to the side of the body and `len` is the body's whole length, so
 * side parts start at u = b and ends lie at v = ±len / 2. Since the functions use only the frame's
 * directions, one drawing serves a pipe that runs any way. Those that take an `ink` mark the
 * water's colour with it.
 */
const HAIR = { w: LW.hair }
const METAL_DETAIL = { fill: METAL, w: LW.hair }
const NO_FILL = { fill: 'none' }

export function drawBallValve(
  frame: PartFrame,
  { b, len, lever, leverW }: PartDims['ball_valve'],
  ink: string,
): void {
  drawBody(frame, b, len)
  frame.circle(0, 0, 5)
  // The lever starts at the rim of the circle, whose radius is 5, and ends `lever` beyond the
  // body's side.
  frame.rect(5, -leverW / 2, b + lever, leverW / 2, { ...HAIR, fill: ink })
}

/** Its motor stands on a neck and bears the letter М. */
export function drawLeakValve(
  frame: PartFrame,
  { b, len, stem, aw, ah }: PartDims['leak_valve'],
): void {
  // The neck fills the stretch from the body to the motor: with b = 10, stem = 15 and aw = 40 the
  // neck spans u from 10 to 25 and the motor from 25 to 65.
  const start = b + stem
  const end = start + aw
  drawBody(frame, b, len)
  frame.rect(b, -5, start, 5, METAL_DETAIL)
  frame.rect(start, -ah / 2, end, ah / 2)
  // Inset by 6 at both ends, so the motor has to be wider than 12 for the line to keep its
  // direction.
  frame.line(start + 6, -ah / 2 + 6, end - 6, -ah / 2 + 6)
  frame.letter((start + end) / 2, 0, 'М', 0.45 * ah) // a Cyrillic letter
}

/** The sump slants forward at 45°; its points are given along its axis and across it. */
export function drawCoarseFilter(
  frame: PartFrame,
  { b, len, sump, sumpW }: PartDims['coarse_filter'],
): void {
  // Turns the sump's own axes by 45° about the pipe's centre without changing lengths: (10, 0)
  // becomes (7.07, 7.07), and (10, 2) becomes (8.49, 5.66).
  const slanted = (along: number, across: number) =>
    [(along + across) * Math.SQRT1_2, (along - across) * Math.SQRT1_2] as const
  // The corners go round the block in order; swapping two of them would make the outline cross
  // itself.
  const block = (from: number, to: number, half: number) => [
    slanted(from, -half),
    slanted(to, -half),
    slanted(to, half),
    slanted(from, half),
  ]
  drawBody(frame, b, len)
  frame.shape(block(4, sump, sumpW / 2))
  frame.line(...slanted(10, 0), ...slanted(sump - 6, 0), { dash: '0.6 0.4' })
  // The cap continues from the sump's end for 8 mm and is 0.7 of its width, as 0.35 is taken to
  // either side.
  frame.shape(block(sump, sump + 8, 0.35 * sumpW), METAL_DETAIL)
}

export function drawWaterMeter(
  frame: PartFrame,
  { b, len, coupling, dial, pulse }: PartDims['water_meter'],
  ink: string,
): void {
  const r = dial / 2
  // Each `v` is where a coupling starts, and both lie outside `len`: with len = 110 and coupling =
  // 40 they span -95 to -55 and 55 to 95.
  for (const v of [-len / 2 - coupling, len / 2]) {
    frame.rect(-0.75 * b, v, 0.75 * b, v + coupling, METAL_DETAIL)
  }
  frame.rect(-b, -len / 2, b, len / 2)
  frame.circle(0, 0, r)
  // The coloured ring lies 5 inside the rim, so `dial` has to exceed 10.
  frame.circle(0, 0, r - 5, { ...NO_FILL, color: ink, w: LW.thin })
  frame.circle(0, 0, 0.38 * r, { ...NO_FILL, ...HAIR })
  frame.line(0, 0, 0.3 * r, -0.3 * r)
  // The pulse output starts 2 inside the dial's rim, so that no gap shows where the straight edge
  // meets the round one.
  if (pulse) frame.rect(r - 2, -4, r + 12, 4, METAL_DETAIL)
}

/** An arrow on the body shows which way the water goes. */
export function drawCheckValve(frame: PartFrame, { b, len }: PartDims['check_valve']): void {
  drawBody(frame, b, len)
  // The shaft stops at 0.22 of the length, inside the head that reaches from 0.1 to 0.3, so the
  // two join. The arrow points to growing v.
  frame.line(0, -0.28 * len, 0, 0.22 * len, { w: LW.thin })
  const head = [
    [0, 0.3 * len],
    [0.45 * b, 0.1 * len],
    [-0.45 * b, 0.1 * len],
  ] as const
  frame.shape(head, { ...HAIR, fill: INK.black })
}

export function drawPressureReducer(
  frame: PartFrame,
  { b, len, bonnet, bonnetD }: PartDims['pressure_reducer'],
): void {
  drawBody(frame, b, len)
  // A bonnet of 0 is a valid size: the body then gets a plain block 14 mm deep in place of the
  // bonnet and its knob.
  if (bonnet > 0) {
    frame.rect(b, -bonnetD / 2, b + bonnet, bonnetD / 2, { fill: METAL })
    frame.line(b + 8, -bonnetD / 2, b + 8, bonnetD / 2)
    frame.rect(b + bonnet, -7, b + bonnet + 10, 7, HAIR)
  } else {
    frame.rect(b, -12, b + 14, 12, METAL_DETAIL)
  }
  frame.line(-0.7 * b, 0.3 * len, 0.7 * b, -0.3 * len)
}

export function drawPressureGauge(
  frame: PartFrame,
  { b, len, stem, dial }: PartDims['pressure_gauge'],
): void {
  const r = dial / 2
  // The dial's centre lies a radius beyond the stem, so the stem ends exactly at the rim.
  const middle = b + stem + r
  drawBody(frame, b, len)
  frame.rect(b, -4, b + stem, 4, METAL_DETAIL)
  frame.circle(middle, 0, r)
  frame.circle(middle, 0, r - 4, { ...NO_FILL, ...HAIR })
  frame.line(middle, 0, middle + 0.45 * r, -0.45 * r, { w: LW.thin })
}

export function drawSafetyValve(frame: PartFrame, { b, len, out }: PartDims['safety_valve']): void {
  drawBody(frame, b, len)
  frame.rect(b, -8, b + 0.6 * out, 8)
  frame.line(b + 0.3 * out, 8, b + 0.3 * out, 30, { w: LW.thin })
  // The block on the side away from the outlet is 8 shorter than the body at either end, which
  // needs a `len` above 16.
  frame.rect(-b - 6, -len / 2 + 8, -b, len / 2 - 8, METAL_DETAIL)
}
