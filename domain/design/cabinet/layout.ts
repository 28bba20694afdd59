// The water cabinet as its front view shows it, in millimetres: x runs to the right from the left
// inner face of the niche, y up from its floor. On the floor the waters run down columns, cold on the
// left; over a toilet's installation they run along rows, cold at the bottom.

import type { CabinetMount, Water } from '../../records/water-cabinet.ts'
import type { CABINET_DIMENSIONS } from './dimensions.ts'
import type { CabinetFit } from './fit.ts'

export type Side = -1 | 1
export type LayoutPoint = readonly [x: number, y: number]

export interface LayoutBox {
  x0: number
  y0: number
  x1: number
  y1: number
}

type Sizes = typeof CABINET_DIMENSIONS
/** The sizes of one variant of a fitting, whichever it is. */
type AnyOf<Variants> = Variants[keyof Variants]

type FilterDims<Size> = Size & {
  /** On a column: from the pipe to the middle of the head and to the outer end of the detour. */
  headX?: number
  outerX?: number
  /** On a row: the filter hangs on a loop above the pipe. */
  loop?: 1
}

/** What each kind of part is drawn by. */
export interface PartDims {
  ball_valve: AnyOf<Sizes['ball_valve']>
  leak_valve: Sizes['leak_valve']
  coarse_filter: Sizes['coarse_filter']
  water_meter: Sizes['water_meter'] & { pulse: 0 | 1 }
  check_valve: Sizes['check_valve']
  pressure_reducer: AnyOf<Sizes['pressure_reducer']>
  pressure_gauge: Sizes['pressure_gauge']
  fine_filter: FilterDims<Sizes['fine_filter']>
  cartridge_filter: FilterDims<AnyOf<Sizes['cartridge_filter']>>
  hammer_arrestor: Sizes['hammer_arrestor'] & {
    /** It sits at the end of a manifold. */
    onManifold?: 1
  }
  manifold: Omit<Sizes['manifold'], 'depth'> & {
    depth: number
    size: number
    /** How far it stands in front of the manifold behind it. */
    front?: number
  }
  backup_heater: AnyOf<Sizes['backup_heater']>
  bypass_valve: Sizes['ball_valve']['standard']
  bypass_check: Sizes['check_valve']
  safety_valve: Sizes['safety_valve']
  leak_controller: Sizes['leak_controller']
  leak_ups: Sizes['leak_ups']
  cabinet_sensor: Sizes['cabinet_sensor']
}
export type PartKind = keyof PartDims

interface PartPlace {
  /** On the pipe's axis for a fitting, the middle of anything else. */
  x: number
  y: number
  /** The direction of its pipe; null for what stands free. */
  axis: 'v' | 'h' | null
  /** Where handles, dials and heads point. */
  side: Side
  /** With handle, dial or bowl. */
  box: LayoutBox
}

interface PartOf<Kind extends PartKind> extends PartPlace {
  id: string
  kind: Kind
  /** What it counts as in tables: its kind, or "manifold:cold". */
  spec: string
  water: Water | null
  variant: string | null
  dims: PartDims[Kind]
}

export type CabinetPart = { [Kind in PartKind]: PartOf<Kind> }[PartKind]

/** A part that has no place yet. */
export type LoosePart = { [Kind in PartKind]: Omit<PartOf<Kind>, keyof PartPlace> }[PartKind]

export interface CabinetPipe {
  water: Water
  /** A feed only carries water to or from a heater outside; a bypass leads to the backup heater. */
  role: 'main' | 'feed' | 'bypass'
  /** Outer diameter. */
  d: number
  points: readonly LayoutPoint[]
}

export interface ManifoldOutput {
  /** From 1. */
  n: number
  x: number
  used: boolean
  /** The room and the fixture that it feeds. */
  label: string | null
}

export interface CabinetManifold {
  water: Water
  size: number
  outputs: readonly ManifoldOutput[]
  y: number
  x0: number
  x1: number
  feedX: number
  feedSide: -1
  /** It stands in front of the manifold of the other water. */
  front?: true
}

/** Where a pipe leaves the niche. */
export interface CabinetPort {
  water: Water
  x: number
  y: number
  dir: 'up' | 'down' | 'left'
  label: string
}

/** A signal cable of the leak protection. */
export interface CabinetCable {
  kind: 'valve' | 'pulse' | 'sensor' | 'controller' | 'trunk'
  points: readonly LayoutPoint[]
}

export interface CabinetFrame {
  variant: 'clamps' | 'profile' | 'panel'
  /** Heights of the rails. */
  rails: readonly number[]
  clamps: readonly LayoutPoint[]
}

export interface CabinetAccess {
  variant: string
  box: LayoutBox
  label: string
}

export interface CabinetRow {
  water: Water
  y: number
  x0: number
  x1: number
  /** It has no fittings and only brings water from a heater elsewhere. */
  feedOnly: boolean
  /** The pipe from the riser above. */
  drop?: { x: number; y0: number; y1: number; side: Side }
}

/** An item that does not fit the box over an installation. */
export interface OutsideEntry {
  key: 'backup_heater'
  variant: string | null
  label: string
  reason: string
  /** What is fitted at the heater then, instead of in the cabinet. */
  atHeater: readonly ('bypass_valve' | 'bypass_check' | 'safety_valve')[]
}

export type RowsVariant = 'straight' | 'riser_drop'

export interface CabinetLayout {
  niche: { widthMm: number; heightMm: number; depthMm: number; approx: true }
  waters: readonly Water[]
  /** On the floor only. */
  columns: readonly { water: Water; x: number; side: Side }[]
  parts: readonly CabinetPart[]
  pipes: readonly CabinetPipe[]
  manifolds: readonly CabinetManifold[]
  ports: readonly CabinetPort[]
  cables: readonly CabinetCable[]
  frame: CabinetFrame | null
  access: CabinetAccess | null
  /** Outer diameter of the cabinet's pipes. */
  pipeD: number
  mount: CabinetMount
  /** Over an installation only, as are the next two. */
  rowsVariant: RowsVariant | null
  rows: readonly CabinetRow[]
  outside: readonly OutsideEntry[]
  /** Null when nobody told the space at the place. */
  fit: CabinetFit | null
  warnings: readonly string[]
}
