// The backup heater of a cabinet over an installation: inside, above the rows, when the drywall box is
// deep enough, otherwise elsewhere in the flat. Millimetres.

import { CABINET_DIMENSIONS, HEATER_INSIDE_MIN_DEPTH } from '../dimensions.ts'
import type { LayoutPoint, OutsideEntry, PartDims } from '../layout.ts'
import type { LayoutNeeds } from '../layout-needs.ts'
import {
  BYPASS_CHECK,
  BYPASS_SAFETY,
  BYPASS_VALVE,
  bypassCheck,
  bypassValve,
  heaterPart,
  safetyValve,
} from './heater-parts.ts'
import type { LayoutPieces } from './layout-pieces.ts'
import { depthNeed } from './niche.ts'

const { gap } = CABINET_DIMENSIONS
/** From here on a box almost takes the flattest storage heater. */
const NEARLY_DEEP_ENOUGH = 300

export type HeaterSize = PartDims['backup_heater']

type Heater = NonNullable<LayoutNeeds['heater']>

export function rowsHeaterSize({ kind }: Heater): HeaterSize {
  return CABINET_DIMENSIONS.backup_heater[kind === 'storage' ? 'storage_flat' : kind]
}

/** Why the heater can't hang inside a box of this depth; null when it can. */
export function outsideReason(heater: Heater, boxDepth: number): string | null {
  if (heater.kind !== 'storage') {
    const need = depthNeed(rowsHeaterSize(heater).depth)
    return need > boxDepth ? `не влезает по глубине: нужно ~${need} мм, короб ${boxDepth} мм` : null
  }
  const niche = `в нишу — короб от ${HEATER_INSIDE_MIN_DEPTH} мм`
  if (boxDepth < NEARLY_DEEP_ENOUGH) {
    return `короб ${boxDepth} мм, а самый плоский бойлер 50 л ≈ 250 мм — с трубами не влезает (${niche})`
  }
  return boxDepth < HEATER_INSIDE_MIN_DEPTH
    ? `на пределе: короб ${boxDepth} мм, самый плоский бойлер 50 л ≈ 250 мм — выносим (${niche})`
    : null
}

export function outsideEntry({ item, kind }: Heater, reason: string): OutsideEntry {
  const { variant, label } = item
  const atHeater: OutsideEntry['atHeater'] = ['bypass_valve', 'bypass_valve', 'bypass_check']
  return {
    key: 'backup_heater',
    variant,
    label,
    reason,
    atHeater: kind === 'storage' ? [...atHeater, 'safety_valve'] : atHeater,
  }
}

/** A heater that hangs above the rows. */
export interface HeaterAbove {
  heater: Heater
  size: HeaterSize
  /** Its middle. */
  x: number
  bottom: number
  /** Where the fittings on its pipes begin. */
  bypassY: number
  /** The branch on the cold row; the one on the hot row stands under the heater's outlet. */
  coldTeeX: number
}

/** From the start of the heater's pipes to its connections: valve, check valve, safety valve. */
export function heaterRise({ kind }: Heater): number {
  const safety = kind === 'storage' ? gap + BYPASS_SAFETY.len : 0
  return BYPASS_VALVE.len + gap + BYPASS_CHECK.len + safety + 40
}

/** The heater's fittings reach as far as this to the right. */
export function heaterRight({ size, x }: HeaterAbove): number {
  const { b, lever } = BYPASS_VALVE
  return x + Math.max(size.w / 2, size.port + b + lever)
}

/** The heater, and its pipes from the cold row and to the hot one. */
export function heaterAboveRows(
  { heater, size, x, bottom, bypassY, coldTeeX }: HeaterAbove,
  coldRowY: number,
  hotRowY: number,
  pipeD: number,
): Partial<LayoutPieces> {
  const [inlet, outlet] = [x - size.port, x + size.port]
  const valveY = bypassY + BYPASS_VALVE.len / 2
  const checkY = bypassY + BYPASS_VALVE.len + gap + BYPASS_CHECK.len / 2
  const safetyY = checkY + BYPASS_CHECK.len / 2 + gap + BYPASS_SAFETY.len / 2
  const across: LayoutPoint[] =
    coldTeeX === inlet
      ? []
      : [
          [coldTeeX, bypassY - 10],
          [inlet, bypassY - 10],
        ]
  return {
    parts: [
      heaterPart(heater.item.variant, size, x, bottom),
      bypassValve('in', inlet, valveY, 'v', -1),
      bypassCheck(inlet, checkY, 'v', -1),
      ...(heater.kind === 'storage' ? [safetyValve(inlet, safetyY)] : []),
      bypassValve('out', outlet, valveY, 'v', 1),
    ],
    pipes: [
      {
        water: 'cold',
        role: 'bypass',
        d: pipeD,
        points: [[coldTeeX, coldRowY], ...across, [inlet, bottom]],
      },
      {
        water: 'hot',
        role: 'bypass',
        d: pipeD,
        points: [
          [outlet, bottom],
          [outlet, hotRowY],
        ],
      },
    ],
  }
}
