// What a layout of the water cabinet has to hold, whichever way it is mounted: its waters, their
// manifolds, the backup heater, and pipes to a heater elsewhere in the flat.

import type { Water } from '../../records/water-cabinet.ts'
import { type CabinetItem, fittedItem, type WaterCabinet } from '../cabinet-contents/cabinet.ts'
import type { BranchOutlet, FixtureBranch } from '../plumbing/branches.ts'
import type { Manifold, PlumbingSystem } from '../plumbing/fixtures.ts'
import { CABINET_DIMENSIONS } from './dimensions.ts'

/** What a layout reads of the flat's plumbing scheme. */
export interface LayoutScheme {
  system: PlumbingSystem
  manifolds: readonly Manifold[]
  branches: readonly (Pick<FixtureBranch, 'roomName' | 'name'> & {
    outlets: readonly Pick<BranchOutlet, 'role'>[]
  })[]
}

export interface ManifoldNeed extends Manifold {
  /** Of its outputs, as far as fixtures take them. */
  labels: readonly string[]
  length: number
  /** A hammer arrestor sits at its end. */
  arrestor: boolean
  /** With the arrestor. */
  reach: number
}

export interface LayoutNeeds {
  waters: readonly Water[]
  pipeD: number
  manifolds: Partial<Record<Water, ManifoldNeed>>
  /** Only while hot water comes from the building. */
  heater: { item: CabinetItem; kind: HeaterKind } | null
  /** The flat's own heater gets its cold water here and feeds the hot manifold. */
  hotFeed: { to: string; from: string } | null
}

type HeaterKind = 'storage' | 'instant6' | 'instant8'

const HEATER_PORTS = {
  gas_boiler: { to: 'к котлу', from: 'от котла' },
  gas_heater: { to: 'к колонке', from: 'от колонки' },
  other: { to: 'к водонагревателю', from: 'от водонагревателя' },
}

const PIPE_DIAMETERS: ReadonlyMap<string, number> = new Map(Object.entries(CABINET_DIMENSIONS.pipe))

export function layoutNeeds(cabinet: WaterCabinet, scheme: LayoutScheme): LayoutNeeds {
  const waters: readonly Water[] = cabinet.waters.length > 0 ? cabinet.waters : ['cold']
  const hot = waters.includes('hot')
  const cold = manifoldNeed(cabinet, scheme, 'cold')
  const hotManifold = manifoldNeed(cabinet, scheme, 'hot')
  const { hotSource } = cabinet
  const ports =
    HEATER_PORTS[hotSource === 'gas_boiler' || hotSource === 'gas_heater' ? hotSource : 'other']
  return {
    waters,
    pipeD: PIPE_DIAMETERS.get(cabinet.pipe) ?? CABINET_DIMENSIONS.pipe.ppr,
    manifolds: { ...(cold && { cold }), ...(hotManifold && { hot: hotManifold }) },
    heater: hot ? backupHeater(cabinet) : null,
    hotFeed: !hot && hotManifold ? ports : null,
  }
}

/** Any heater that is not an instant one stores water. */
function backupHeater(cabinet: WaterCabinet): LayoutNeeds['heater'] {
  const item = fittedItem(cabinet, 'backup_heater')
  if (!item) return null

  const { variant } = item
  return { item, kind: variant === 'instant6' || variant === 'instant8' ? variant : 'storage' }
}

export function hasArrestor(cabinet: Pick<WaterCabinet, 'items'>, water: Water): boolean {
  return fittedItem(cabinet, 'hammer_arrestor')?.waters.includes(water) ?? false
}

function manifoldNeed(
  cabinet: WaterCabinet,
  scheme: LayoutScheme,
  water: Water,
): ManifoldNeed | null {
  const manifold = scheme.manifolds.find((one) => one.water === water)
  if (scheme.system !== 'collector' || !manifold) return null

  const { pitch, end } = CABINET_DIMENSIONS.manifold
  const length = (manifold.size - 1) * pitch + 2 * end
  const arrestor = hasArrestor(cabinet, water)
  return {
    ...manifold,
    labels: outputLabels(scheme, water),
    length,
    arrestor,
    reach: length + (arrestor ? CABINET_DIMENSIONS.hammer_arrestor.h : 0),
  }
}

/** What the outputs of a water's manifold feed, in their order: «Кухня — мойка». */
export function outputLabels({ branches }: Pick<LayoutScheme, 'branches'>, water: Water): string[] {
  return branches.flatMap(({ roomName, name, outlets }) =>
    outlets.filter(({ role }) => role === water).map(() => `${roomName} — ${name}`),
  )
}
