// A layout is drawn piece by piece; this puts the pieces together, in their order, and closes the niche
// around them.

import type { WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import type { CabinetLayout, CabinetPart, LayoutPoint } from '../layout.ts'
import { controllerAndCables } from './leak-cables.ts'
import { nicheDepth } from './niche.ts'
import { placeSensors } from './sensors.ts'

type Drawn = Pick<CabinetLayout, 'parts' | 'pipes' | 'manifolds' | 'ports'>

export interface LayoutPieces extends Drawn {
  /** Clamps that hold the pipes. */
  clamps: readonly LayoutPoint[]
}

export function joinPieces(pieces: readonly Partial<LayoutPieces>[]): LayoutPieces {
  return {
    parts: pieces.flatMap(({ parts = [] }) => parts),
    pipes: pieces.flatMap(({ pipes = [] }) => pipes),
    manifolds: pieces.flatMap(({ manifolds = [] }) => manifolds),
    ports: pieces.flatMap(({ ports = [] }) => ports),
    clamps: pieces.flatMap(({ clamps = [] }) => clamps),
  }
}

/** The niche of this height around the pieces, which reach as far as `right`, with its leak protection. */
export function closeNiche(
  cabinet: WaterCabinet,
  { parts, pipes, manifolds, ports }: Drawn,
  heightMm: number,
  right: number,
  margin?: number,
): Drawn & Pick<CabinetLayout, 'niche' | 'cables'> {
  const sensors = placeSensors(cabinet, manifolds, ports, right, margin)
  const widthMm = sensors.width
  const inside = [...parts, ...sensors.parts]
  const protection = controllerAndCables(cabinet, inside, widthMm, heightMm)
  const all: CabinetPart[] = [...inside, ...protection.parts]
  return {
    niche: { widthMm, heightMm, depthMm: nicheDepth(all), approx: true },
    parts: all,
    pipes,
    manifolds,
    ports,
    cables: protection.cables,
  }
}
