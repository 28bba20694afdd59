// How many points of each kind a drawing shows, by its rooms and by its legend.

import type {
  MepLegendItem,
  MepPoint,
  MepPointKind,
  MepReading,
} from '../records/drawing-readings.ts'

/** Counts by key: { socketFrames: 4, socketPosts: 9, lv_tv: 1, pl_sink: 1, ded_oven: 1 }. */
export type MepTally = Record<string, number>

const KEYS: Record<MepPointKind, string> = {
  socket: 'socketPosts',
  outlet: 'outlets',
  switch: 'switches',
  ceiling_light: 'ceilingLights',
  wall_light: 'wallLights',
  led: 'led',
  lowvoltage: 'lv',
  plumbing: 'pl',
}

/** Every point of the page: those of its rooms first. */
export function mepPoints({ rooms, unassigned }: MepReading): MepPoint[] {
  return [...rooms.flatMap(({ points }) => points), ...unassigned]
}

export function mepTally(points: readonly MepPoint[]): MepTally {
  return sumByKey(
    points.flatMap((point) => {
      const { appliance, count } = point
      return appliance ? [...countsOf(point), [`ded_${appliance}`, count]] : countsOf(point)
    }),
  )
}

/** Low voltage and plumbing are not told apart here: a legend names only kinds. */
export function mepLegendTally(legend: readonly MepLegendItem[]): MepTally {
  return sumByKey(
    legend.flatMap(({ kind, count }): Counted[] => (kind && count ? [[KEYS[kind], count]] : [])),
  )
}

type Counted = readonly [key: string, count: number]

function countsOf({ kind, count, ...point }: MepPoint): Counted[] {
  const key = KEYS[kind]
  switch (kind) {
    case 'socket': {
      const posts = count * (point.gang ?? 1)
      return [
        ['socketFrames', count],
        [key, posts],
        ['socketWaterproof', point.waterproof ? posts : 0],
      ]
    }
    case 'switch':
      return [
        [key, count],
        ['switchesPass', point.pass ? count : 0],
      ]
    case 'lowvoltage':
      return [[`${key}_${point.lowvoltage ?? 'other'}`, count]]
    case 'plumbing':
      return [[`${key}_${point.fixture ?? 'other'}`, count]]
    default:
      return [[key, count]]
  }
}

/** Keys in the order in which they first count something. */
function sumByKey(counts: readonly Counted[]): MepTally {
  const tally: MepTally = {}
  for (const [key, count] of counts) {
    if (count > 0) tally[key] = (tally[key] ?? 0) + count
  }
  return tally
}
