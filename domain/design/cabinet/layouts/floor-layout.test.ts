/*
 * Builds small cabinets, lays them out with `floorLayout` and compares the result with exact
 * millimetres. The cases go from an empty cabinet to a heater, manifolds, a boiler feed and
 * filters, then to the access and the frame. The numbers come from the real dimension table and
 * from rounding the height to 50, so a changed dimension or gap moves many of them at once.
 * Several cases also rely on the order in which the pieces are joined.
 */
import { describe, expect, it } from 'vitest'
import type { CabinetLayout } from '../layout.ts'
import type { LayoutScheme } from '../layout-needs.ts'
import { cabinetWith, PLAIN_ITEMS, TEES } from '../test-cabinets.ts'
import { floorLayout } from './floor-layout.ts'

/**
 * `outputs` is how many outlets are in use and `size` how many the manifold has, so the hot one
 * keeps a spare third outlet.
 */
const COLLECTOR: LayoutScheme = {
  system: 'collector',
  manifolds: [
    { water: 'cold', outputs: 4, size: 4 },
    { water: 'hot', outputs: 2, size: 3 },
  ],
  branches: [
    { roomName: 'Кухня', name: 'мойка', outlets: [{ role: 'hot' }, { role: 'cold' }] },
    { roomName: 'Ванная', name: 'полотенцесушитель', outlets: [{ role: 'hot' }] },
  ],
}

const nicheOf = ({ niche }: CabinetLayout) => [niche.widthMm, niche.heightMm, niche.depthMm]
const columnsOf = ({ columns }: CabinetLayout) => columns.map(({ x }) => x)
/**
 * A missing id gives undefined despite the `!`, and the test then fails where it reads the part.
 */
const partOf = ({ parts }: CabinetLayout, id: string) => parts.find((part) => part.id === id)!
const labelsOf = ({ ports }: CabinetLayout) => ports.map(({ label, dir }) => `${dir} ${label}`)

describe('floorLayout', () => {
  it('leads water straight through an empty cabinet', () => {
    const layout = floorLayout(cabinetWith([], { waters: ['cold'] }), TEES)
    // The height is 80 above, no fittings, 40 and the 130 of the low zone: 250 without rounding.
    expect(nicheOf(layout)).toEqual([400, 250, 150])
    // The port in the floor comes first because `hangColumn` puts it before the riser's.
    expect(layout.ports).toEqual([
      { water: 'cold', x: 73, y: 0, dir: 'down', label: 'к магистрали' },
      { water: 'cold', x: 73, y: 250, dir: 'up', label: 'от стояка' },
    ])
    expect(layout.pipes.map(({ points }) => points)).toEqual([
      [
        [73, 250],
        [73, 0],
      ],
    ])
  })

  it('stands both waters side by side, their handles outwards', () => {
    const layout = floorLayout(cabinetWith(PLAIN_ITEMS), TEES)
    // The cold pipe stands 60 from the wall plus the 111 that its valve reaches outwards; the hot
    // one is 136 further, which is both inward reaches and 70.
    expect(columnsOf(layout)).toEqual([171, 307])
    expect(nicheOf(layout)).toEqual([500, 900, 200])
    // The lever's side reaches 111 from the pipe and the other side 19, mirrored for hot. The top
    // at 820 is 80 below the niche's top.
    expect(partOf(layout, 'cold:ball_valve').box).toEqual({ x0: 60, y0: 758, x1: 190, y1: 820 })
    expect(partOf(layout, 'hot:ball_valve').box).toEqual({ x0: 288, y0: 758, x1: 418, y1: 820 })
    expect(layout.parts.at(-1)?.id).toBe('hot:pressure_gauge:1')
  })

  it('hangs a backup heater with its bypass between the columns', () => {
    const layout = floorLayout(cabinetWith([...PLAIN_ITEMS, 'backup_heater:storage']), TEES)
    expect(columnsOf(layout)).toEqual([171, 787])
    expect(nicheOf(layout)).toEqual([1000, 1200, 600])
    // The switch belongs to the hot column, so it precedes the heater's own pieces, which are
    // joined last.
    expect(layout.parts.slice(-6).map(({ id, x, y }) => [id, x, y])).toEqual([
      ['bypass:valve:switch', 787, expect.closeTo(466.2, 1)],
      ['backup_heater', 479, 715],
      ['bypass:valve:in', 255, 200],
      ['bypass:check', 334, 200],
      ['bypass:safety', 379, 280],
      ['bypass:valve:out', 703, 200],
    ])
  })

  it('lays manifolds under the columns, with the fixtures that they feed', () => {
    const cabinet = cabinetWith([...PLAIN_ITEMS, 'hammer_arrestor'], { pipe: 'pex' })
    const layout = floorLayout(cabinet, COLLECTOR)
    const [cold, hot] = layout.manifolds
    // The arrestor on the cold manifold's end adds 105 to its reach of 262, and 60 more separate
    // it from the hot pipe.
    expect([cold?.x0, cold?.x1, hot?.x0]).toEqual([171, 171 + 262, 171 + 262 + 105 + 60])
    // Only branches with a hot outlet are counted here, in the scheme's order, so the spare outlet
    // gets no label.
    expect(hot?.outputs).toEqual([
      { n: 1, x: 654, used: true, label: 'Кухня — мойка' },
      { n: 2, x: 704, used: true, label: 'Ванная — полотенцесушитель' },
      { n: 3, x: 754, used: false, label: null },
    ])
    expect(partOf(layout, 'cold:hammer_arrestor')).toMatchObject({
      x: 433,
      dims: { onManifold: 1 },
    })
    // Both columns end at manifolds, so neither has a port in the floor.
    expect(labelsOf(layout)).toEqual(['up от стояка', 'up от стояка'])
  })

  it('grows for manifolds and sensors on its floor', () => {
    const sensors = { wall: 0, cabinet: 2 }
    const layout = floorLayout(cabinetWith(PLAIN_ITEMS, { pipe: 'pex', sensors }), COLLECTOR)
    // Without an arrestor the cold manifold needs only 262 + 60 = 322 between the pipes.
    expect(columnsOf(layout)).toEqual([171, 493])
    // The chain and its gaps take about 853 without manifolds; these raise the low zone by 230,
    // and 1083 is rounded up to 1100.
    expect(nicheOf(layout)).toEqual([800, 1100, 250])
    expect(layout.pipeD).toBe(20)
  })

  it('feeds a hot manifold from the flat’s own boiler', () => {
    const cabinet = cabinetWith(PLAIN_ITEMS, { waters: ['cold'], hotSource: 'gas_boiler' })
    const layout = floorLayout(cabinet, COLLECTOR)
    expect(columnsOf(layout)).toEqual([171])
    expect(labelsOf(layout)).toEqual(['up от стояка', 'up от котла', 'up к котлу'])
    // The cold feed leaves its column at 330, which is 100 above the manifolds, and rises 90 to
    // the left of the hot pipe.
    expect(layout.pipes.filter(({ role }) => role === 'feed')).toMatchObject([
      {
        water: 'hot',
        points: [
          [493, layout.niche.heightMm],
          [493, 230],
        ],
      },
      {
        water: 'cold',
        points: [
          [171, 330],
          [403, 330],
          [403, layout.niche.heightMm],
        ],
      },
    ])
  })

  it('takes filters out to the column’s side, with the pipe through their heads', () => {
    const items = ['fine_filter', 'cartridge_filter:bb20_steel']
    const layout = floorLayout(cabinetWith(items, { waters: ['cold'] }), TEES)
    expect(columnsOf(layout)).toEqual([279])
    // 80 above, 319 and 605 for the filters with 20 between them, 170 below: rounded up from 1194.
    expect(layout.niche.heightMm).toBe(1200)
    // The head is 104 wide, so its centre is 52 from its near edge, which is 34 from the pipe.
    expect(partOf(layout, 'cold:fine_filter').x).toBe(279 - 34 - 52)
    // This run stops at the head's outer edge, 193 - 52 = 141; the next one starts on the other
    // side of the head.
    expect(layout.pipes[0]?.points).toEqual([
      [279, 1200],
      [279, 1120],
      [101, 1120],
      [101, 1059],
      [141, 1059],
    ])
  })

  // The niche is 500 by 900 here, so the hidden hatch takes its whole width and 900 - 200 of its
  // height.
  it.each([
    ['hatch', 'Люк 300×300', [300, 300]],
    ['hatch_large', 'Люк 400×600', [400, 600]],
    ['hidden_hatch', 'Невидимый люк 500×700 под плитку', [500, 700]],
    ['door', 'Дверь на всю высоту шкафа', [500, 900]],
  ])('opens by %s', (variant, label, size) => {
    const { access } = floorLayout(cabinetWith([...PLAIN_ITEMS, `access:${variant}`]), TEES)
    const { x0, y0, x1, y1 } = access!.box
    expect([access!.label, x1 - x0, y1 - y0]).toEqual([label, ...size])
  })

  it('holds the pipes by clamps, or everything by rails', () => {
    const frameOf = (variant: string) =>
      floorLayout(cabinetWith([...PLAIN_ITEMS, `node_frame:${variant}`]), TEES).frame
    expect(frameOf('clamps')).toMatchObject({ variant: 'clamps', rails: [] })
    // The chains end about 683 below the top; the lower clamps sit 18 under that, the upper ones
    // 40 below the top.
    expect(frameOf('clamps')?.clamps.map(([x, y]) => [x, Math.round(y)])).toEqual([
      [171, 860],
      [171, 199],
      [307, 860],
      [307, 199],
    ])
    // A chain of 683 is too short for a middle rail, which needs more than 900.
    expect(frameOf('panel')?.rails.map(Math.round)).toEqual([850, 197])
  })
})
