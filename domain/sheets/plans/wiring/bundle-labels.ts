// Labels every bundle of cables once: harnesses where they begin, then the easy ones. What finds no place is
// looked for again in tight places, then by moving a label that is in the way, and last far from its cables.

import { inflate, type SheetBox } from '../../base/boxes.ts'
import { bundleLeader, type LeaderSearch } from './bundle-leader.ts'
import { bundleComponents, bundleRuns, goesOnFrom } from './bundles.ts'
import type { Cable } from './cables.ts'
import type { WiringDrawing } from './drawing.ts'
import type { LabelField } from './label-field.ts'
import { bestPair } from './label-geometry.ts'
import { type Coverage, raysOf, type SoundRay } from './leader-rays.ts'
import { crossingsAlong } from './leader-rules.ts'
import { bundleLabel, wrapRows } from './net-groups.ts'
import { type Bundle, type BundleLabel, type LabelPlace, PlacedLabels } from './placed-labels.ts'
import type { Stretch } from './stretches.ts'

/** Shorter stretches are named only where no other label is near. */
const LEAST_LENGTH = 10
/** A shorter bundle of one group is where its cable goes out to a point and back. */
const LOOP_LENGTH = 6

/** How hard to look for a place. */
interface Effort {
  /** Tight places will do. */
  isRelaxed: boolean
  /** The list of groups on a row of its own. */
  wrap: boolean
}

const EFFORTS: readonly Effort[] = [
  { isRelaxed: false, wrap: false },
  { isRelaxed: true, wrap: false },
  { isRelaxed: true, wrap: true },
]

/** `named` are the cables that the column at the panel names: no bundle of exactly these needs a label. */
export function labelBundles(
  field: LabelField,
  { cables, layout }: WiringDrawing,
  named: readonly Cable[],
): BundleLabel[] {
  const bundles = bundlesOf(cables, layout)
  const panelKey = keyOf(named)
  const longestFirst = bundles
    .filter((bundle) => bundle.cables.length >= 2 && keyOf(bundle.cables) !== panelKey)
    .sort((a, b) => b.stretch.length - a.stretch.length)
  const isLong = ({ stretch }: Bundle): boolean => stretch.length >= LEAST_LENGTH
  const shortestFirst = longestFirst.filter(isLong).reverse()
  const placed = new PlacedLabels(field)
  const label = (
    wanted: readonly Bundle[],
    find: (bundle: Bundle) => readonly LabelPlace[],
  ): void => {
    for (const bundle of wanted) {
      const [place] = placed.namesRun(bundle) ? [] : find(bundle)
      if (place) placed.place(place)
    }
  }

  const harnesses = layout.stretches.filter(({ isHarness }) => isHarness)
  const branches = shortestFirst.filter(
    ({ stretch }) => stretch.isHarness && !goesOnFrom(stretch, harnesses),
  )
  for (const effort of EFFORTS) label(branches, (bundle) => places(field, bundle, effort, 1))
  label(longestFirst.filter(isLong), (bundle) => plainPlaces(field, bundle, 0))
  label(longestFirst, (bundle) =>
    placed.namesComponent(bundle) || isLoop(bundle) ? [] : plainPlaces(field, bundle, 1),
  )
  for (const effort of EFFORTS) label(shortestFirst, (bundle) => places(field, bundle, effort, 1))
  for (const bundle of shortestFirst) if (!placed.namesRun(bundle)) makeWay(field, placed, bundle)
  label(shortestFirst, (bundle) => farPlaces(field, bundle))

  return placed.places.map(({ bundle, rows, path, crossings, box }) => ({
    stretch: bundles.indexOf(bundle),
    covers: bundles.flatMap(({ run }, i) => (run === bundle.run ? [i] : [])),
    rows,
    path,
    ticks: crossings,
    box,
  }))
}

/** One for each stretch. */
function bundlesOf(cables: readonly Cable[], layout: WiringDrawing['layout']): Bundle[] {
  const byId = new Map(cables.map((cable) => [cable.id, cable]))
  const labelledOf = ({ ids, runs }: Stretch): Cable[] =>
    ids
      .filter((id) => !runs.some((run) => run.cables.some((lane) => lane.pinned && lane.id === id)))
      .flatMap((id) => byId.get(id) ?? [])
  const components = bundleComponents(layout)
  const runs = bundleRuns(layout, (stretch) => keyOf(labelledOf(stretch)))
  return layout.stretches.map((stretch, i) => ({
    stretch,
    cables: labelledOf(stretch),
    run: runs.of[i]!,
    component: components.of[i]!,
    rays: null,
    misses: [],
  }))
}

function keyOf(cables: readonly Cable[]): string {
  return JSON.stringify(cables.map(({ id }) => id).sort())
}

function isLoop({ cables, stretch }: Bundle): boolean {
  const numbers = new Set(cables.map(({ number }) => number))
  return numbers.size === 1 && stretch.length < LOOP_LENGTH
}

/** A label with a wrapped row counts as so many millimetres more. */
const WRAPPED_COST = 12

type Search = Pick<LeaderSearch, 'reach' | 'walls' | 'keep' | 'misses'>

function find(
  field: LabelField,
  bundle: Bundle,
  rays: readonly SoundRay[],
  { isRelaxed, wrap }: Effort,
  search: Search,
): LabelPlace[] {
  const whole = bundleLabel(bundle.cables, bundle.stretch.isHarness)
  const rows = wrap ? wrapRows(whole) : whole
  if (wrap && rows.length === whole.length) return []

  return bundleLeader(field, rays, rows, { ...search, isRelaxed }).map((leader) => ({
    ...leader,
    bundle,
    rows,
    cost: leader.cost + (wrap ? WRAPPED_COST : 0),
  }))
}

/** The rays along which a leader may cross the bundle, as far as labels let it that came since. */
function raysFor(field: LabelField, bundle: Bundle): readonly SoundRay[] {
  if (!bundle.rays) {
    bundle.rays = soundRays(field, bundle, 'all')
    return bundle.rays
  }
  return bundle.rays.filter(
    ({ across, start, past }) => !field.isNearLabel(across(start), across(past)),
  )
}

function soundRays(field: LabelField, { stretch, cables }: Bundle, coverage: Coverage): SoundRay[] {
  const own = new Set(stretch.ids)
  const labelled = new Set(cables.map(({ id }) => id))
  return [...raysOf(stretch, labelled, coverage)].flatMap((ray) => {
    const crossings = crossingsAlong(field, own, ray)
    return crossings ? [{ ...ray, crossings }] : []
  })
}

/** A straight leader from the middle of the bundle. */
function plainPlaces(field: LabelField, bundle: Bundle, walls: number): LabelPlace[] {
  const rays = soundRays(field, bundle, 'middle')
  return find(field, bundle, rays, EFFORTS[0]!, { reach: 'straight', walls, keep: 1 })
}

/** Straight and bent leaders, the cheapest first. */
function places(field: LabelField, bundle: Bundle, effort: Effort, keep: number): LabelPlace[] {
  // To another room, a leader passes both faces of the wall.
  const walls = effort.isRelaxed ? 2 : 1
  const misses = keep === 1 ? bundle.misses : undefined
  return find(field, bundle, raysFor(field, bundle), effort, { reach: 'bent', walls, keep, misses })
}

function farPlaces(field: LabelField, bundle: Bundle): LabelPlace[] {
  const rays = raysFor(field, bundle)
  const found = [false, true].flatMap((wrap) =>
    find(
      field,
      bundle,
      rays,
      { isRelaxed: true, wrap },
      { reach: 'far', walls: Infinity, keep: 1 },
    ),
  )
  return found.sort((a, b) => a.cost - b.cost)
}

/** How many places each of two labels offers when one must move for the other. */
const MANY = 6
/** Which efforts are combined: those of the bundle, and those of the label that moves. */
const COMBINED = [
  [1, 1],
  [1, 2],
  [2, 2],
] as const
/** A label is in the way when it alone takes a place, or lies this close around what does. */
const AROUND_LABEL = 0.6

/** How many labels may be tried: each try looks for places for two. */
const MOST_MOVES = 1

/** Moves one label so that the bundle gets one too; leaves all as it is when that is not possible. */
function makeWay(field: LabelField, placed: PlacedLabels, bundle: Bundle): void {
  const before = placed.places
  const inTheWay = before
    .map((place) => ({ place, misses: missesBecauseOf(place, bundle) }))
    .filter(({ misses }) => misses > 0)
    .sort((a, b) => b.misses - a.misses)
  for (const { place } of inTheWay.slice(0, MOST_MOVES)) {
    placed.replay(before.filter((other) => other !== place))
    const own = lazyPlaces(field, bundle)
    const others = lazyPlaces(field, place.bundle)
    for (const [efforts, otherEfforts] of COMBINED) {
      const pair = bestPair(own(efforts), own(efforts).length > 0 ? others(otherEfforts) : [])
      if (!pair) continue
      for (const found of pair) placed.place(found)
      return
    }
    placed.replay(before)
  }
}

function missesBecauseOf({ box }: LabelPlace, { misses }: Bundle): number {
  const around = inflate(box, AROUND_LABEL)
  const isInside = ({ x0, y0, x1, y1 }: SheetBox): boolean =>
    x0 >= around.x0 && y0 >= around.y0 && x1 <= around.x1 && y1 <= around.y1
  return misses.filter(({ by }) => by.length > 0 && by.every(isInside)).length
}

/** The places that the first of the harder efforts find, each searched for once. */
function lazyPlaces(field: LabelField, bundle: Bundle): (efforts: number) => LabelPlace[] {
  const found: LabelPlace[][] = []
  return (efforts) => {
    for (const effort of EFFORTS.slice(1 + found.length, 1 + efforts)) {
      found.push(places(field, bundle, effort, MANY))
    }
    return found.slice(0, efforts).flat()
  }
}
