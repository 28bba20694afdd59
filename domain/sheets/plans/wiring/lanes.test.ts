/*
 * Runs `laneLayout` on small hand-made cables and compares the lanes, harnesses and stretches that
 * come back with worked coordinates. Nearly all cases lie along the line y = 100, where a smaller
 * y is further up the sheet. Cables `a` and `b` are shared and stay unchanged: cases that need a
 * stop or a parent spread a new cable with the extra field. Expected offsets follow from the
 * default spacing, so two lanes lie at −0.45 and 0.45 around their line.
 */
import { describe, expect, it } from 'vitest'
import type { SheetPoint } from '../../base/boxes.ts'
import { type Segment, segmentHitsBox } from '../../base/segments.ts'
import type { LaneCable } from './drawn-network.ts'
import { pointToSegment } from './label-geometry.ts'
import { type LaneOptions, laneLayout } from './lanes.ts'
import { segmentsOf } from './polylines.ts'

const cable = (id: string, ...pts: SheetPoint[]): LaneCable => ({ id, pts })
/**
 * Rounds to two decimals; adding 0 turns −0 into 0, which `toEqual` would otherwise tell apart.
 */
const rounded = (point: readonly number[]) =>
  point.map((value) => Math.round(value * 100) / 100 + 0)

/** Two cables along the line y = 100; a turns up the sheet at its end, b goes straight on. */
const a = cable('a', [50, 100], [90, 100], [90, 80])
const b = cable('b', [50, 100], [90, 100], [120, 100])

/** How far below the line each cable starts. */
const startsOf = (cables: LaneCable[], options?: LaneOptions) =>
  [...laneLayout(cables, options).lanes.values()].map((lane) => rounded([lane[0]![1] - 100])[0])

/** A wall beside the line. */
const wallAt = (y: number): Segment => [
  [40, y],
  [130, y],
]

describe('laneLayout', () => {
  // Each row gives the options and then the starts of `a` and `b`. Walls at 99 and 101 leave a
  // width of 2, so the lanes end up 0.4 apart instead of 0.9.
  it.each<[string, LaneOptions, number[]]>([
    ['puts the cable that turns off on its side', {}, [-0.45, 0.45]],
    ['grows away from the only wall', { walls: [wallAt(96.8)] }, [0, 0.9]],
    ['lies in the middle between two walls', { walls: [wallAt(96), wallAt(104)] }, [-0.45, 0.45]],
    ['takes no notice of a far wall', { walls: [wallAt(91)] }, [-0.45, 0.45]],
    [
      'lies closer together where walls leave less room',
      { walls: [wallAt(99), wallAt(101)] },
      [-0.2, 0.2],
    ],
    ['takes the distance that is asked for', { spacing: 2 }, [-1, 1]],
  ])('%s', (_, options, starts) => {
    expect(startsOf([a, b], options)).toEqual(starts)
  })

  // Lies across the line and reaches 1 below it, so a lane at 1.5 passes 0.5 clear of its lower
  // edge.
  const symbol = { x0: 60, y0: 97, x1: 64, y1: 101 }
  it('moves a bundle along a wall past the symbols there', () => {
    const walls = [wallAt(96.8)]
    expect(startsOf([b], { walls, obstacles: [{ box: symbol }] })).toEqual([1.5])
    // Without a wall the same symbol leaves the lane where it is.
    expect(startsOf([b], { obstacles: [{ box: symbol }] })).toEqual([0])
  })

  it('moves lanes apart that would lie upon those of another line', () => {
    // Runs 0.4 below the shared line. With `b` at its usual 100.45, the two lanes would be only
    // 0.05 apart.
    const near = cable('c', [40, 60], [40, 100.4], [130, 100.4], [130, 60])
    const { lanes } = laneLayout([a, b, near])
    // `c` first comes down at x = 40, so its second point is the one beside the others. The sort
    // compares numbers, since the default one compares text and would put 100.45 before 99.55.
    const [first, second, third] = [lanes.get('a')![0]!, lanes.get('b')![0]!, lanes.get('c')![1]!]
      .map(([, y]) => y)
      .sort((one, other) => one - other)
    expect(Math.min(second! - first!, third! - second!)).toBeGreaterThan(0.4)
  })

  it('leads a cable straight on though its points are rounded', () => {
    // Inside this case the name hides the helper `rounded`. Three points remain: start, corner and
    // end, with none for the deviations of 0.01 and 0.02.
    const rounded = cable('c', [50, 100], [70, 100.01], [72, 100], [90, 99.98], [90, 60])
    const lane = laneLayout([a, rounded]).lanes.get('c')!
    expect(lane).toHaveLength(3)
  })

  it('leads a lane on to the end of its line though the last point lies a little aside', () => {
    const last = cable('c', [50, 100], [90, 100], [91, 99.9])
    const upward = [1, 2, 3].map((i) => cable(`${i}`, [50, 100], [90, 100], [90, 60 - i]))
    const [from, to] = laneLayout([last, ...upward]).lanes.get('c')!
    // Compared exactly, so even a slight slant towards y = 99.9 fails.
    expect(to![1]).toBe(from![1])
    expect(to![0]).toBe(90)
  })

  it('stays in line with a junction box at which its cable ends', () => {
    const obstacles = [{ box: { x0: 49, y0: 99, x1: 51, y1: 101 }, soft: true }]
    expect(startsOf([b], { walls: [wallAt(96.8)], obstacles })).toEqual([0])
  })

  it('leads a cable through the light at which it stops, and others past it', () => {
    const light: SheetPoint = [70, 100]
    const stopping = { ...cable('a', [50, 100], light, [90, 100], [90, 80]), stops: [light] }
    const fixtures = [{ at: light, r: 1.5 }]
    // The light's radius is 1.5, so the passing cable keeps 0.6 clear of its edge.
    expect(startsOf([stopping, b], { fixtures })).toEqual([0, 2.1])
    // Below is a wall: the other cable passes above the light.
    const walls = [wallAt(102)]
    expect(startsOf([stopping, b], { fixtures, walls })).toEqual([0, -2.1])
  })

  it('leads a cable around a light that it does not feed', () => {
    const [own, foreign]: SheetPoint[] = [
      [60, 100],
      [75, 100],
    ]
    const loop = { ...cable('a', [50, 100], own!, [90, 100]), stops: [own!] }
    const fixtures = [own!, foreign!].map((at) => ({ at, r: 1.5 }))
    const lane = laneLayout([loop], { fixtures }).lanes.get('a')!
    // Measures to the segments, since a lane can come closest to a light between two of its
    // corners.
    const nearest = (light: SheetPoint) =>
      Math.min(...segmentsOf(lane).map(([from, to]) => pointToSegment(light, from, to)))
    expect(nearest(own!)).toBeCloseTo(0)
    expect(nearest(foreign!)).toBeGreaterThan(1.5)
  })

  it('leads a cable around the junction box of another one, on the free side of its bundle', () => {
    const [upper, lower] = [cable('a', [50, 100], [110, 100]), cable('b', [50, 100], [110, 100])]
    const walls = [wallAt(97), wallAt(103)]
    const box = { x0: 74, y0: 98.4, x1: 76, y1: 100.4 }
    // `boxes` only lead to detours of single lanes; unlike `obstacles`, they take no part in
    // laying out the bundle. So `b` keeps a straight lane of two points.
    const boxes = [{ at: [75, 99.4] as const, r: 1 }]
    const { lanes } = laneLayout([upper, lower], { walls, boxes })
    const crossing = [...lanes.values()].filter((lane) =>
      segmentsOf(lane).some(([from, to]) => segmentHitsBox(from, to, box)),
    )
    expect(crossing).toEqual([])
    expect(lanes.get('b')).toHaveLength(2)
  })

  it('gathers cables at the panel and spreads them where they go on', () => {
    // At the panel the three lie 0.3 apart, 0.6 in all; at their far end they have the usual 0.9
    // between them.
    const cables = ['a', 'b', 'c'].map((id) => cable(id, [50, 100], [55, 100], [90, 100]))
    const { lanes } = laneLayout(cables, { root: [50, 100], panelFront: 0.6 })
    const across = (i: number) => [...lanes.values()].map((lane) => rounded([lane.at(i)![1]])[0])
    expect(across(0)).toEqual([99.7, 100, 100.3])
    expect(across(-1)).toEqual([99.1, 100, 100.9])
  })

  describe('with more cables than lanes', () => {
    // The ids begin with the number of points, so groups laid out together need ways of different
    // lengths, or their ids would clash.
    const along = (count: number, ...way: SheetPoint[]) =>
      Array.from({ length: count }, (_, i) => cable(`${way.length}-${i}`, ...way))
    const up = along(2, [50, 100], [80, 100], [80, 60])
    const onward = along(6, [50, 100], [80, 100], [100, 100], [120, 100])
    // Eight cables exceed the limit of six up to x = 80; after that six are left, which may lie
    // side by side.
    const { harnesses, strands, lanes } = laneLayout([...up, ...onward], { mostLanes: 6 })

    it('bundles them in a harness up to where they part', () => {
      expect(harnesses).toHaveLength(1)
      const [from, to] = harnesses[0]!
      expect(from).toEqual([50, 100])
      expect(to[1]).toBe(100)
      // Cables that go straight on leave the harness as far before the node as they move aside, so
      // its end falls a little short of 80.
      expect(Math.abs(to[0] - 80)).toBeLessThan(1)
    })

    it('leads each out of it by itself, slanted towards where it comes from', () => {
      const starts = [...up, ...onward].map(({ id }) => {
        const [[start, bend]] = strands.get(id) as [[SheetPoint, SheetPoint]]
        expect(start[1]).toBe(100)
        // As far along as aside: half a right angle.
        expect(bend[0] - start[0]).toBeCloseTo(Math.abs(bend[1] - start[1]))
        expect(bend[0]).toBeGreaterThan(start[0])
        return `${rounded(start)} ${rounded(bend)}`
      })
      expect(new Set(starts).size).toBe(8)
      // The whole lane, unlike its strands, includes the way within the harness.
      expect(lanes.get(up[0]!.id)![0]).toEqual([50, 100])
    })

    it('leads those that go straight on past many that turn off, so that none cross', () => {
      const many = along(3, [50, 100], [80, 100], [80, 60])
      const [harness] = laneLayout([...many, ...onward], { mostLanes: 6 }).harnesses
      // Only six cables are left after x = 80, yet the harness runs on almost to their next point
      // at x = 100.
      expect(harness![1][0]).toBeGreaterThan(95)
    })
  })

  it('begins a child on the lane of its cable', () => {
    const child = { ...cable('a~1', [70, 100], [70, 110]), parent: 'a' }
    // The parent comes before its child, because ways are built in this order and a child looks up
    // its parent among those already there.
    const { lanes } = laneLayout([a, b, child])
    expect(rounded(lanes.get('a~1')![0]!)).toEqual([70, rounded(lanes.get('a')![0]!)[1]])
  })

  it('knows where a lane passes a point of its cable', () => {
    const { at } = laneLayout([a, b])
    expect(rounded(at('a', [90, 100])!)).toEqual([90, 99.55])
    // On the line of `a`, but not one of the points that it was given.
    expect(at('a', [70, 100])).toBeNull()
    expect(at('unknown', [90, 100])).toBeNull()
  })

  it('finds the stretches on which the same cables run side by side', () => {
    const c = cable('c', [90, 60], [90, 100], [50, 100])
    const { stretches } = laneLayout([a, b, c])
    // `c` runs the other way and still counts. All three share x from 50 to 90; `a` and `c` then
    // share y from 100 to 80, where `a` ends. Ids are sorted because their order within a stretch
    // doesn't matter here.
    expect(stretches.map(({ ids, length }) => [ids.toSorted().join(''), length])).toEqual([
      ['abc', 40],
      ['ac', 20],
    ])
  })

  it('names a cable twice that goes out and back', () => {
    // Comes back to the line at x = 80, so it covers the way from 50 to 80 twice.
    const loop = cable('a', [50, 100], [90, 100], [90, 110], [80, 110], [80, 100], [50, 100])
    const [stretch] = laneLayout([loop]).stretches
    expect(stretch?.ids).toEqual(['a', 'a'])
  })
})
