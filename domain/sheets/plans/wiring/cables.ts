// Which drawn runs are one cable: the routed pieces between two points, joined end to end through the
// points at which the cable only stops.
//
//   panel ── ● ── ● ── ●     one cable with two stops
//
// Where it goes out to a point and the same way back, that stretch becomes a child cable, which stands
// for the two:
//
//   ──┬────●      the main cable turns at the branch; the child leads from there to the stop
//     ╎2
//     ●

import { PANEL_NODE } from '../../../design/wiring/wiring.ts'
import type { CableSection } from '../../../records/tech-plan.ts'
import { groupBy } from '../../../room/lists.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import {
  type CommonStart,
  commonStart,
  isOnSegment,
  noBacktrack,
  overlapLen,
  segmentsOf,
} from './polylines.ts'
import type { SheetRun, WiringPlan } from './runs.ts'
import { distance, meets, SAME_POINT } from './vectors.ts'

export interface Cable {
  /** The key of its first piece; children add "~1", "~2", … */
  id: string
  groupKey: string | null
  /** Of its group; null without a known one. */
  number: number | null
  cable: CableSection
  from: string
  to: string
  /** Begins in another room than the one to which it leads. */
  trunk: boolean
  /** Project-room ids. */
  roomIds: ReadonlySet<string>
  pts: readonly SheetPoint[]
  /** The routed pieces in it, with where each ends. */
  pieces: readonly { key: string; at: SheetPoint }[]
  stops: readonly SheetPoint[]
  /** How many cables the line stands for. */
  count: 1 | 2
  /** Of a child: the cable from which it leads aside. */
  parent?: string
}

/** The runs of one routed piece share it. */
export function pieceKey({ groupKey, from, to }: SheetRun['run']): string {
  return `${groupKey ?? ''}|${from}|${to}`
}

/** Whether the cable begins at the power panel. */
export function leavesPanel({ from, parent }: Cable): boolean {
  return from === PANEL_NODE && !parent
}

export function sheetCables(runs: readonly SheetRun[], { groups }: WiringPlan): Cable[] {
  const sections = new Map(groups.map(({ key, cable }) => [key, cable]))
  const laid = runs.filter(({ run }) => run.role !== 'drop')
  const pieces = [...groupBy(laid, ({ run }) => pieceKey(run))].flatMap(([key, parts]): Cable[] => {
    const isTrunk = ({ run }: SheetRun): boolean => run.role === 'trunk'
    const trunks = parts.filter(isTrunk)
    const inOrder = [...trunks, ...parts.filter((part) => !isTrunk(part))]
    const pts = noBacktrack(joined(inOrder.flatMap((part) => part.pts)))
    if (pts.length < 2) return []

    const { run, number } = parts[0]
    const { groupKey, from, to } = run
    return [
      {
        id: key,
        groupKey,
        number,
        cable: sections.get(groupKey ?? '') ?? '3x2.5',
        from,
        to,
        trunk: trunks.length > 0,
        roomIds: new Set(parts.map((part) => part.run.roomId)),
        pts,
        pieces: [{ key, at: pts.at(-1)! }],
        stops: [],
        count: 1,
      },
    ]
  })
  return chains(pieces)
}

function joined(points: readonly SheetPoint[]): SheetPoint[] {
  const kept: SheetPoint[] = []
  for (const point of points) {
    const last = kept.at(-1)
    if (!last || distance(last, point) > SAME_POINT) kept.push(point)
  }
  return kept
}

/** The pieces as cables, each followed by its children. */
export function chains(pieces: readonly Cable[]): Cable[] {
  const next = successors(pieces)
  const isContinued = new Set(next.values())
  return pieces
    .filter((piece) => !isContinued.has(piece))
    .flatMap((first) => {
      const cables: Cable[] = []
      let chain = new Chain(first)
      for (let piece = next.get(first); piece; piece = next.get(piece)) {
        const back = chain.sharedWith(piece)
        if (back.shared.length >= 2 && isSharedPath(back.shared, pieces, piece)) {
          cables.push(...chain.finish())
          chain = new Chain(piece)
        } else {
          chain.append(piece, back)
        }
      }
      return [...cables, ...chain.finish()]
    })
}

/** The one piece of the same group that goes on where another ends at a point. */
function successors(pieces: readonly Cable[]): Map<Cable, Cable> {
  const next = new Map<Cable, Cable>()
  const taken = new Set<Cable>()
  for (const piece of pieces) {
    if (piece.to === PANEL_NODE || piece.to.startsWith('jb:')) continue

    const end = piece.pts.at(-1)!
    const [only, ...others] = pieces.filter(
      (other) =>
        other !== piece &&
        other.groupKey === piece.groupKey &&
        other.from === piece.to &&
        meets(other.pts[0]!, end),
    )
    if (!only || others.length > 0 || taken.has(only)) continue
    next.set(piece, only)
    taken.add(only)
  }
  return next
}

/** A cable that grows piece by piece. */
class Chain {
  #cable: Cable
  #children: readonly Cable[] = []

  constructor(piece: Cable) {
    this.#cable = piece
  }

  /** The end of the cable along which the next piece goes back. */
  sharedWith({ pts }: Cable): CommonStart {
    return commonStart(this.#cable.pts.toReversed(), pts)
  }

  append(piece: Cable, { shared: back, rest, otherRest }: CommonStart): void {
    const cable = this.#cable
    const stop = cable.pts.at(-1)!
    // From the branch to the stop.
    const shared = back.toReversed()
    if (shared.length >= 2) {
      const child: Cable = {
        ...piece,
        id: `${cable.id}~${this.#children.length + 1}`,
        trunk: false,
        pts: shared,
        pieces: [],
        stops: [stop],
        count: 2,
        parent: cable.id,
      }
      // What led aside on that stretch now does so from the child.
      const adopted = this.#children.map((other) =>
        other.parent === cable.id && leadsAsideOn(shared, other)
          ? { ...other, parent: child.id }
          : other,
      )
      this.#children = [...adopted, child]
    }
    this.#cable = {
      ...cable,
      to: piece.to,
      roomIds: new Set([...cable.roomIds, ...piece.roomIds]),
      pts: [...rest.toReversed(), shared[0]!, ...otherRest],
      pieces: [...cable.pieces, ...piece.pieces],
      stops: [...cable.stops, stop],
    }
  }

  /** Each cable before its children. */
  finish(): Cable[] {
    const withChildren = (cable: Cable): Cable[] => {
      const own = this.#children.filter(({ parent }) => parent === cable.id)
      return [cable, ...own.flatMap(withChildren)]
    }
    return withChildren({ ...this.#cable, pts: noBacktrack(this.#cable.pts) })
  }
}

/** Whether the child begins beyond the first point of this way. */
function leadsAsideOn(way: readonly SheetPoint[], { pts }: Cable): boolean {
  const start = pts[0]!
  return !meets(start, way[0]!) && segmentsOf(way).some((line) => isOnSegment(start, line))
}

/** Whether a cable of another group runs along the way back from a stop, and on past the stop. */
function isSharedPath(
  shared: readonly SheetPoint[],
  pieces: readonly Cable[],
  { groupKey }: Cable,
): boolean {
  const stop = shared[0]!
  return pieces.some(
    (other) =>
      other.groupKey !== groupKey &&
      !meets(other.pts[0]!, stop) &&
      !meets(other.pts.at(-1)!, stop) &&
      runsAlong(other.pts, shared),
  )
}

function runsAlong(line: readonly SheetPoint[], other: readonly SheetPoint[]): boolean {
  return line
    .slice(1)
    .some((end, i) =>
      other.slice(1).some((to, k) => overlapLen(line[i]!, end, other[k]!, to) > 0.1),
    )
}
