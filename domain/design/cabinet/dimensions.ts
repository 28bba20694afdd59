// Sizes of everything that stands in the water cabinet, in millimetres, as its front view draws them.

import type { NodePipe } from '../../records/water-cabinet.ts'

/** From the top of a toilet's installation frame to the bottom of the cabinet above it. */
export const INSTALLATION_SHELF_MM = 80
/** The drywall box above an installation, where nobody measured it. */
export const INSTALLATION_BOX_DEPTH = 250
/** The same with water risers behind it. */
export const INSTALLATION_BOX_DEPTH_RISERS = 350
/** The shallowest box above an installation that takes a storage heater. */
export const HEATER_INSIDE_MIN_DEPTH = 400
/** In a box of this depth a 20″ filter bowl just fits, if at all. */
export const FLASK20_MAX_TIGHT_DEPTH = 250
/** Hidden hatches that are sold, width and height; each may be turned. */
export const HATCH_SIZES: readonly (readonly [number, number])[] = [
  [400, 600],
  [500, 600],
  [500, 700],
  [600, 800],
]
/** Kept free above a cabinet over an installation. */
export const CABINET_CEILING_GAP_MM = 50
/** Kept free on each side of it. */
export const CABINET_SIDE_GAP_MM = 20

/** Over an installation the hot water's row lies above the cold one's. */
export const HOT_ROW_ABOVE = true

/** A straight fitting: its length along the pipe, and how far its body reaches from the pipe's axis. */
interface BodySize {
  len: number
  b: number
  /** From front to back. */
  depth: number
}

interface ValveSize extends BodySize {
  /** How far the handle reaches beyond the body. */
  lever: number
  leverW: number
}

interface ReducerSize extends BodySize {
  /** How far the bonnet reaches beyond the body; none has 0. */
  bonnet: number
  bonnetD: number
}

interface FilterSize {
  headW: number
  headH: number
  bowlD: number
  bowlH: number
  /** The drain valve below the bowl. */
  drain: number
  depth: number
}

interface ApplianceSize {
  w: number
  h: number
  depth: number
}

interface HeaterSize extends ApplianceSize {
  /** From the middle to each pipe connection. */
  port: number
}

export const CABINET_DIMENSIONS = {
  /** Outer diameters. */
  pipe: { ppr: 25, pex: 20, steel: 22, copper: 22 } satisfies Record<NodePipe, number>,
  /** Between fittings that follow each other on a pipe. */
  gap: 20,
  ball_valve: {
    standard: { len: 62, b: 19, lever: 92, leverW: 13, depth: 60 },
    full_bore: { len: 72, b: 23, lever: 110, leverW: 15, depth: 70 },
  } satisfies Record<string, ValveSize>,
  /** `stem` is the neck of the actuator, `aw` its reach across the pipe, `ah` its size along it. */
  leak_valve: { len: 70, b: 21, stem: 12, aw: 72, ah: 60, depth: 110 },
  /** The sump leaves the body at 45°. */
  coarse_filter: { len: 80, b: 19, sump: 62, sumpW: 30, depth: 60 },
  /** A coupling at each end comes on top of the length. */
  water_meter: { len: 110, coupling: 26, b: 22, dial: 66, depth: 90 },
  check_valve: { len: 56, b: 18, depth: 45 },
  pressure_reducer: {
    piston: { len: 74, b: 22, bonnet: 0, bonnetD: 0, depth: 60 },
    membrane: { len: 90, b: 23, bonnet: 52, bonnetD: 64, depth: 80 },
  } satisfies Record<string, ReducerSize>,
  /** `stem` is the neck from the tee to the dial. */
  pressure_gauge: { len: 36, b: 14, stem: 22, dial: 50, depth: 50 },
  fine_filter: { headW: 104, headH: 62, bowlD: 68, bowlH: 186, drain: 26, depth: 90 },
  cartridge_filter: {
    bb10: { headW: 124, headH: 56, bowlD: 118, bowlH: 244, drain: 0, depth: 130 },
    bb20_steel: { headW: 132, headH: 60, bowlD: 128, bowlH: 500, drain: 0, depth: 140 },
  } satisfies Record<string, FilterSize>,
  /** The body, `d` wide and `h` high, stands beside the pipe on a stub. */
  hammer_arrestor: { len: 40, b: 15, stub: 38, d: 42, h: 105, depth: 50 },
  /** Outputs every `pitch`, the first and the last one `end` from the ends, valves hanging down. */
  manifold: { pitch: 50, end: 56, body: 32, valve: 46, handle: 40, depth: 120 },
  backup_heater: {
    storage: { w: 450, h: 750, port: 100, depth: 470 },
    /** The flattest storage heater, for a cabinet over an installation. */
    storage_flat: { w: 500, h: 850, port: 100, depth: 270 },
    instant6: { w: 250, h: 400, port: 60, depth: 110 },
    instant8: { w: 250, h: 400, port: 60, depth: 110 },
  } satisfies Record<string, HeaterSize>,
  /** `out` is the reach of its outlet. */
  safety_valve: { len: 60, b: 18, out: 52, depth: 50 },
  leak_controller: { w: 165, h: 110, depth: 40 },
  leak_ups: { w: 90, h: 100, depth: 65 },
  cabinet_sensor: { w: 72, h: 18, depth: 72 },
}
