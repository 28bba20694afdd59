// Feeds the junction boxes of a light group one from another, so that the cable is a tree, and wires
// each box's room: its switches and lights from the box, its spots in chains.
//
//   panel ──▫── hall ──▫── bedroom      The panel feeds one box only.
//                └──▫── kitchen

import { ceilingLightSwitch, ceilingLights, entrySwitch } from '../../room/ceiling.ts'
import { groupBy, leastBy } from '../../room/lists.ts'
import type { OrthoNetwork } from '../../routes/lane-network.ts'
import {
  BOX_LIGHT_PROFILE,
  LIGHT_PROFILE,
  PathsFrom,
  TRUNK_PROFILE,
} from '../../routes/lane-paths.ts'
import type { Doorway } from '../doorways.ts'
import type { CircuitGroup } from '../groups/circuit-group.ts'
import type { Routing, WiringContext } from './context.ts'
import type { BoxPlan } from './light-boxes.ts'
import { planPoint, type WiringPoint, type WiringRoom } from './points.ts'
import { Part, SECTION_MM2 } from './run-builder.ts'
import { spotChains } from './spot-chains.ts'
import { chainUp } from './toward-panel.ts'
import { type JunctionBox, PANEL_NODE } from './wiring.ts'

/** A box that is fed, or the panel before it has fed one. */
interface TreeNode {
  id: string
  /** The measured room; null for the panel. */
  roomId: string | null
  /** From the node up to the ceiling. */
  rise: number
  paths: PathsFrom
}

interface Feeding {
  plan: BoxPlan
  node: TreeNode
  length: number
}

/** Boxes that nothing reaches, or whose room cannot be wired, are left out with their rooms. */
export function lightGroup(routing: Routing, group: CircuitGroup, plans: readonly BoxPlan[]): void {
  const { panel, fromPanel, network, laid } = routing
  let tree: TreeNode[] = [{ id: PANEL_NODE, roomId: null, rise: panel.rise, paths: fromPanel }]
  const pending = new Set(plans)
  while (pending.size > 0) {
    const feeding = nextFeeding(routing, tree, [...pending])
    if (!feeding) return

    const { plan, node } = feeding
    const { anchor, box } = plan
    pending.delete(plan)
    const rise = anchor.ceilingMm - anchor.elevation
    const part = new Part(group.key, 'power', SECTION_MM2[group.cable])
    part.connect(node.id, box.id, box.roomId, node.paths.to(box.id), node.rise, rise)
    const paths = new PathsFrom(network, box.id, TRUNK_PROFILE)
    roomFromBox(routing, part, plan, paths)
    if (!laid.commit(part, group, box.roomId, !box.branch)) continue

    laid.boxes.push(box)
    tree = tree.filter(({ id }) => id !== PANEL_NODE)
    tree.push({ id: box.id, roomId: anchor.roomId, rise, paths })
  }
}

/**
 * The box with the shortest way from what is fed already. Boxes that others lie on the way to come
 * first, as long as any of them can be fed.
 */
function nextFeeding(
  context: WiringContext,
  tree: readonly TreeNode[],
  pending: readonly BoxPlan[],
): Feeding | null {
  const rooms = new Set(pending.map(({ anchor }) => anchor.roomId))
  const isNext = ({ anchor }: BoxPlan): boolean =>
    !ancestorsOf(context, anchor.roomId).some((roomId) => rooms.has(roomId))
  const nearest = (pool: readonly BoxPlan[]): Feeding | null =>
    leastBy(
      pool.flatMap((plan) => feedingOf(context, tree, plan) ?? []),
      ({ length }) => length,
    )
  return nearest(pending.filter(isNext)) ?? nearest(pending)
}

/** From the nearest box on the way to the panel's room, else from the nearest one; null for none. */
function feedingOf(
  context: WiringContext,
  tree: readonly TreeNode[],
  plan: BoxPlan,
): Feeding | null {
  const ancestors = ancestorsOf(context, plan.anchor.roomId)
  const isOnTheWay = ({ roomId, paths }: TreeNode): boolean => {
    if (roomId === null || !ancestors.includes(roomId)) return false
    const next = context.towardPanel.get(roomId)
    const path = paths.to(plan.box.id)
    return path !== null && (next === undefined || !path.roomIds.includes(next))
  }
  const lengthFrom = ({ paths }: TreeNode): number => paths.lengthTo(plan.box.id)
  const node = leastBy(tree.filter(isOnTheWay), lengthFrom) ?? leastBy(tree, lengthFrom)
  return node && { plan, node, length: lengthFrom(node) }
}

/** The measured rooms between a room and the panel, the panel's among them. */
function ancestorsOf({ panel, towardPanel }: WiringContext, roomId: string): string[] {
  return [panel.roomId, ...chainUp(towardPanel, roomId)].filter((id) => id !== roomId)
}

/** Wires the box's room: the switch under the box, the wall points, the ceiling lights, the spots. */
function roomFromBox(
  { rooms, points: pointsById, network, waysIn }: Routing,
  part: Part,
  { anchor, entry, box }: BoxPlan,
  alongWalls: PathsFrom,
): void {
  if (!entry) return

  const room = rooms.get(box.roomId)!
  const rise = anchor.ceilingMm - anchor.elevation
  const points = box.pointIds.map((id) => pointsById.get(id)!)
  const connect = (point: WiringPoint, paths: PathsFrom): void =>
    part.connect(box.id, point.id, box.roomId, paths.to(point.id), rise, 0)
  const drop = (point: WiringPoint, length: number): void =>
    part.drop(box.id, point.id, box.roomId, planPoint(room, point), length)

  part.pieces++
  drop(entry, anchor.elevation - entry.elevation)

  for (const point of points) {
    if (point.kind === 'ceiling' || point.id === entry.id) continue
    connect(point, alongWalls)
    drop(point, point.ceilingMm - point.elevation)
  }

  const overCeiling = new PathsFrom(network, box.id, BOX_LIGHT_PROFILE)
  const lights = points.filter(({ kind }) => kind === 'ceiling')
  for (const light of lights) if (light.ceilingKind !== 'spot') connect(light, overCeiling)

  const spots = lights.filter(({ ceilingKind }) => ceilingKind === 'spot')
  for (const group of spotsByKey(room, waysIn.get(room.roomId), spots)) {
    hangSpots(network, part, box, rise, group, overCeiling)
  }
}

/** The spots that work together, by the first of each group. */
function spotsByKey(
  { room, placed }: WiringRoom,
  door: Doorway | undefined,
  spots: readonly WiringPoint[],
): WiringPoint[][] {
  const entry = entrySwitch(room, placed.solved, door)
  const lights = new Map(ceilingLights(room).map((light) => [light.id, light]))
  const groups = groupBy(spots, ({ id }) => {
    const { switchId, key } = ceilingLightSwitch(room, lights.get(id)!, entry)
    return `${switchId ?? ''}:${key}`
  })
  return [...groups.values()]
}

/** Chains the spots from the box; without a way to all of them the part fails. */
function hangSpots(
  network: OrthoNetwork,
  part: Part,
  box: JunctionBox,
  rise: number,
  spots: readonly WiringPoint[],
  fromBox: PathsFrom,
): void {
  const ids = [box.id, ...spots.map(({ id }) => id)]
  const paths = [fromBox, ...spots.map(({ id }) => new PathsFrom(network, id, LIGHT_PROFILE))]
  const chains = spotChains(spots.length, (from, to) =>
    to === 0 ? null : paths[from]!.lengthTo(ids[to]!),
  )
  if (!chains) {
    part.ok = false
    return
  }
  for (const chain of chains) {
    let from = 0
    for (const to of chain) {
      const path = paths[from]!.to(ids[to]!)
      part.connect(ids[from]!, ids[to]!, box.roomId, path, from === 0 ? rise : 0, 0)
      from = to
    }
  }
}
