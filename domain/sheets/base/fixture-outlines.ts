// How much room plumbing fixtures take on a plan: light outlines of typical sizes under their outlets.
// Plan millimetres: `u` along the wall from its start, `v` into the room.

import type { PlumbingFixture } from '../../records/room.ts'
import type { SheetBox, SheetPoint } from './boxes.ts'
import { INK, LW, PAPER } from './inks.ts'
import type { Sheet, StrokeOptions } from './sheet.ts'
import { type WallMap, WallPen } from './wall-pen.ts'

/** The frame of a wall-hung toilet from above. */
export const INSTALLATION_PLAN = { halfWidth: 250, depth: 200 }

/** Where a fixture stands along its wall. */
interface Span {
  lo: number
  hi: number
  middle: number
}

interface Outline {
  /** Half its width; the fixture is moved to stay on the wall. Null for one that stays put. */
  half: number | null
  draw: (pen: OutlinePen, span: Span) => void
}

const OUTLINES: Record<PlumbingFixture, Outline> = {
  toilet: {
    half: 190,
    draw: (pen, { lo, hi, middle }) => {
      pen.rect(lo, hi, 20, 200)
      pen.ellipse(middle, 430, 180, 230)
    },
  },
  bath: {
    half: 850,
    draw: (pen, { lo, hi }) => {
      pen.rect(lo, hi, 0, 700)
      pen.rect(lo + 60, hi - 60, 60, 640)
      pen.ellipse(lo + 160, 350, 35)
    },
  },
  shower: {
    half: 450,
    draw: (pen, { lo, hi }) => {
      pen.rect(lo, hi, 0, 900)
      pen.line(lo, 0, hi, 900)
      pen.line(hi, 0, lo, 900)
    },
  },
  sink: {
    half: 250,
    draw: (pen, { lo, hi, middle }) => {
      pen.rect(lo, hi, 0, 420)
      pen.ellipse(middle, 230, 190, 140)
    },
  },
  kitchen_sink: {
    half: 390,
    draw: (pen, { lo, hi }) => {
      pen.rect(lo, hi, 30, 510)
      pen.rect(lo + 50, hi - 50, 80, 460)
    },
  },
  washer: {
    half: 300,
    draw: (pen, { lo, hi, middle }) => {
      pen.rect(lo, hi, 20, 570)
      pen.ellipse(middle, 295, 210)
    },
  },
  dishwasher: { half: 225, draw: (pen, { lo, hi }) => pen.rect(lo, hi, 20, 570) },
  boiler: { half: null, draw: (pen, { middle }) => pen.ellipse(middle, 245, 225) },
  towel_rail: { half: 280, draw: (pen, { lo, hi }) => pen.rect(lo, hi, 40, 110) },
  hygienic_shower: {
    half: null,
    draw: (pen, { middle }) => {
      pen.rect(middle - 45, middle + 45, 0, 70)
      pen.ellipse(middle, 140, 45)
    },
  },
}

const TOILET_ON_INSTALLATION: Outline = {
  half: INSTALLATION_PLAN.halfWidth,
  draw: (pen, { lo, hi, middle }) => {
    pen.rect(lo, hi, 0, INSTALLATION_PLAN.depth, { dash: '1.2 0.6' })
    pen.ellipse(middle, 470, 180, 250)
  },
}

/** Draws the fixture around `u`, its middle along a wall of this length; returns how far it reaches. */
export function drawFixtureOutline(
  sheet: Sheet,
  fixture: PlumbingFixture,
  u: number,
  wallLength: number,
  map: WallMap,
  { installation = false }: { installation?: boolean | undefined } = {},
): SheetBox {
  if (!Object.hasOwn(OUTLINES, fixture)) return { x0: 0, y0: 0, x1: 0, y1: 0 }

  const onFrame = fixture === 'toilet' && installation
  const { half, draw } = onFrame ? TOILET_ON_INSTALLATION : OUTLINES[fixture]
  const pen = new OutlinePen(sheet, map)
  draw(pen, half === null ? { lo: u, hi: u, middle: u } : spanOnWall(u, half, wallLength, fixture))
  return pen.bounds
}

function spanOnWall(u: number, half: number, wallLength: number, fixture: PlumbingFixture): Span {
  // A bath is as long as its niche.
  const reach = fixture === 'bath' ? Math.min(half, wallLength / 2) : half
  let lo = u - reach
  let hi = u + reach
  if (lo < 0) [lo, hi] = [0, hi - lo]
  if (hi > wallLength) [lo, hi] = [Math.max(0, lo - (hi - wallLength)), wallLength]
  return { lo, hi, middle: (lo + hi) / 2 }
}

class OutlinePen {
  readonly #pen: WallPen

  constructor(sheet: Sheet, map: WallMap) {
    this.#pen = new WallPen(sheet, map, INK.light)
  }

  get bounds(): SheetBox {
    return this.#pen.bounds
  }

  rect(u0: number, u1: number, v0: number, v1: number, style: StrokeOptions = {}): void {
    const corners: SheetPoint[] = [
      [u0, v0],
      [u1, v0],
      [u1, v1],
      [u0, v1],
    ]
    this.#polygon(corners, style)
  }

  ellipse(u: number, v: number, ru: number, rv = ru): void {
    const rim = Array.from({ length: 24 }, (_, k): SheetPoint => {
      const angle = (k * Math.PI) / 12
      return [u + ru * Math.cos(angle), v + rv * Math.sin(angle)]
    })
    this.#polygon(rim)
  }

  line(u0: number, v0: number, u1: number, v1: number): void {
    this.#pen.line(u0, v0, u1, v1, { w: LW.thin })
  }

  #polygon(points: readonly SheetPoint[], style: StrokeOptions = {}): void {
    this.#pen.polyline(points, { w: LW.thin, fill: PAPER, close: true, broken: true, ...style })
  }
}
