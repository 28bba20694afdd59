/*
 * Checks `cabinetLayout` at both mounts: whether the floor layout fits, and how rows, pipes,
 * ports, heaters, manifolds and the hatch are placed over an installation. Cabinets come from
 * `cabinetWith`, spaces from `box`, and `over` joins them for the second mount. Many expectations
 * are exact millimetres, so a changed size in dimensions.ts can shift them. Coordinates start at
 * the niche's lower left corner, and y grows upwards.
 */
import { describe, expect, it } from 'vitest'
import { cabinetLayout } from './cabinet-layout.ts'
import type { CabinetLayout, RowsVariant } from './layout.ts'
import type { LayoutScheme } from './layout-needs.ts'
import type { CabinetSpace } from './space.ts'
import { cabinetWith, PLAIN_ITEMS, TEES } from './test-cabinets.ts'

/**
 * Width and height stay null, meaning unknown, so they never count as short unless a test sets
 * them. `sizes` is spread last and can override anything, the depth included.
 */
const box = (depthMm: number, sizes: Partial<CabinetSpace> = {}): CabinetSpace => ({
  mount: 'over_installation',
  bottomMm: 1200,
  widthMm: null,
  heightMm: null,
  depthMm,
  ...sizes,
})

/**
 * With `rowsVariant` null, `cabinetLayout` chooses between the two variants itself; a given one
 * skips that choice.
 */
function over(
  items: readonly string[],
  rowsVariant: RowsVariant | null = null,
  space: CabinetSpace | null = null,
  scheme: LayoutScheme = TEES,
) {
  return cabinetLayout(cabinetWith(items), scheme, {
    mount: 'over_installation',
    space,
    rowsVariant,
  })
}

const nicheOf = ({ niche }: CabinetLayout) => [niche.widthMm, niche.heightMm, niche.depthMm]
const portsOf = ({ ports }: CabinetLayout) => ports.map(({ dir, x, y }) => [dir, x, y])

describe('cabinetLayout on the floor', () => {
  it('tells whether it fits when the space is known', () => {
    const cabinet = cabinetWith(PLAIN_ITEMS)
    expect(cabinetLayout(cabinet, TEES)).toMatchObject({ mount: 'floor', fit: null })
    // Only the height is known here, so only it can be reported as short.
    const space: CabinetSpace = { ...box(0), mount: 'floor', heightMm: 850, depthMm: null }
    expect(cabinetLayout(cabinet, TEES, { mount: 'floor', space }).fit?.short).toEqual(['height'])
  })
})

describe('cabinetLayout over an installation', () => {
  // 'straight' has its first port on the left edge at height 66; 'riser_drop' has it on the top
  // edge, as y 200 equals the niche's height. The second port is at the bottom in both. `as const`
  // keeps the variant names literal, as the option's type demands.
  it.each([
    [
      'straight',
      [400, 150, 150],
      [
        ['left', 0, 66],
        ['down', 80, 0],
      ],
    ],
    [
      'riser_drop',
      [400, 200, 150],
      [
        ['up', 18, 200],
        ['down', 88, 0],
      ],
    ],
  ] as const)('leads water through an empty cabinet: %s', (rowsVariant, niche, ports) => {
    const cabinet = cabinetWith([], { waters: ['cold'] })
    const layout = cabinetLayout(cabinet, TEES, { mount: 'over_installation', rowsVariant })
    expect([nicheOf(layout), portsOf(layout)]).toEqual([niche, ports])
  })

  // The hot row lies 210 mm above the cold one, and its way down at x 779 is 110 mm past the cold
  // one's at 669, so the two pipes do not cross.
  it('runs hot water above cold and down behind its end', () => {
    const layout = over(PLAIN_ITEMS)
    expect(layout.rows.map(({ water, y }) => [water, y])).toEqual([
      ['cold', 109],
      ['hot', 319],
    ])
    expect(portsOf(layout)).toEqual([
      ['left', 0, 109],
      ['down', 669, 0],
      ['left', 0, 319],
      ['down', 779, 0],
    ])
    expect(nicheOf(layout).slice(0, 2)).toEqual([850, 500])
  })

  // With the same items the niche becomes 500 × 800 instead of 850 × 500. The first four fittings
  // stand on the vertical pipe (axis 'v'), and only the reducer and the gauge are left to lengthen
  // the row.
  it('hangs the first fittings on the pipes from the risers', () => {
    const layout = over(PLAIN_ITEMS, 'riser_drop')
    expect(layout.rows.map(({ drop, y }) => [drop?.x, y])).toEqual([
      [116, 72],
      [202, 220],
    ])
    expect(nicheOf(layout).slice(0, 2)).toEqual([500, 800])
    expect(
      layout.parts
        .filter(({ water }) => water === 'cold')
        .map(({ kind, axis }) => `${axis} ${kind}`),
    ).toEqual([
      'v ball_valve',
      'v coarse_filter',
      'v water_meter',
      'v check_valve',
      'h pressure_reducer',
      'h pressure_gauge',
    ])
  })

  // The straight niche is 850 wide and the other 500. A box of exactly 850 is enough, since only a
  // larger need counts as short. At 300 neither fits, and 500 < 850 decides.
  it.each([
    ['has no width to keep to', null, 'straight'],
    ['is wide enough', 850, 'straight'],
    ['is only wide enough for the other one', 500, 'riser_drop'],
    ['is too narrow for both, so the narrower one', 300, 'riser_drop'],
  ])('chooses its variant where the box %s', (_, widthMm, rowsVariant) => {
    expect(over(PLAIN_ITEMS, null, box(250, { widthMm })).rowsVariant).toBe(rowsVariant)
  })

  // Without the earlier choice, this same box of 500 gives 'riser_drop', as the case above shows.
  it('keeps to the variant that was chosen before', () => {
    expect(over(PLAIN_ITEMS, 'straight', box(250, { widthMm: 500 })).rowsVariant).toBe('straight')
  })

  // Storage heaters need a box of 400, so 250 and 300 both leave them outside, with different
  // reasons. The instantaneous one needs about 210 and misses by 10 in a box of 200.
  it.each([
    [
      'storage',
      250,
      'короб 250 мм, а самый плоский бойлер 50 л ≈ 250 мм — с трубами не влезает (в нишу — короб от 400 мм)',
    ],
    [
      'storage',
      300,
      'на пределе: короб 300 мм, самый плоский бойлер 50 л ≈ 250 мм — выносим (в нишу — короб от 400 мм)',
    ],
    ['instant6', 200, 'не влезает по глубине: нужно ~210 мм, короб 200 мм'],
  ])('leaves a heater (%s) outside a box of %s mm', (variant, depth, reason) => {
    const layout = over([...PLAIN_ITEMS, `backup_heater:${variant}`], null, box(depth))
    expect(layout.outside).toMatchObject([{ key: 'backup_heater', variant, reason }])
    // A safety valve goes along only with a storage heater. The cabinet keeps a cold port down and
    // a hot port up for the heater outside, whichever variant it is.
    expect(layout.outside[0]?.atHeater.includes('safety_valve')).toBe(variant === 'storage')
    expect(layout.ports.filter(({ label }) => label.includes('бойлер'))).toMatchObject([
      { water: 'cold', dir: 'down', label: 'к резервному бойлеру' },
      { water: 'hot', dir: 'up', label: 'от резервного бойлера' },
    ])
  })

  // 400 is exactly `HEATER_INSIDE_MIN_DEPTH`, so the limit itself still lets the storage heater
  // in.
  it.each([
    ['storage', 400, 1650],
    ['instant6', 250, 1100],
  ])('hangs a heater (%s) above the rows in a box of %s mm', (variant, depth, height) => {
    const layout = over([...PLAIN_ITEMS, `backup_heater:${variant}`], null, box(depth))
    expect(layout.outside).toEqual([])
    expect(layout.niche.heightMm).toBe(height)
    const heater = layout.parts.find(({ kind }) => kind === 'backup_heater')!
    const below = layout.parts.filter(
      ({ id, kind }) => id.startsWith('bypass:') && kind !== 'backup_heater',
    )
    // A part's `y1` is its top and the heater's `y0` its underside. The first bypass pipe ends at
    // that underside and the second starts there.
    expect(below.every(({ box }) => box.y1 <= heater.box.y0)).toBe(true)
    const ends = layout.pipes.filter(({ role }) => role === 'bypass').map(({ points }) => points)
    expect(ends[0]?.at(-1)?.[1]).toBe(heater.box.y0)
    expect(ends[1]?.[0]?.[1]).toBe(heater.box.y0)
  })

  it('sets the hot manifold in front of the cold one', () => {
    const scheme: LayoutScheme = {
      system: 'collector',
      manifolds: [
        { water: 'cold', outputs: 5, size: 5 },
        { water: 'hot', outputs: 3, size: 3 },
      ],
      branches: [],
    }
    const layout = over([...PLAIN_ITEMS, 'hammer_arrestor'], null, null, scheme)
    const [cold, hot] = layout.manifolds
    // `front` is left undefined on the cold manifold, not false. The hot one's depth of 150
    // matches the 120 in `CABINET_DIMENSIONS` plus its `front` of 30.
    expect([cold?.front, hot?.front]).toEqual([undefined, true])
    expect(hot?.x0).toBeGreaterThanOrEqual(cold?.x0 ?? 0)
    expect(cold?.y).toBe(180)
    expect(layout.parts.find(({ id }) => id === 'manifold:hot')).toMatchObject({
      dims: { depth: 150, front: 30, size: 3 },
    })
    expect(layout.niche.depthMm).toBe(250)
  })

  it('loops the pipe up through a filter that hangs above it', () => {
    const layout = over(['fine_filter'])
    const filter = layout.parts[0]!
    // 12.5 is half of a 25 mm pipe: the filter's box starts level with the pipe's lower edge, so
    // its inlet is higher and the pipe must climb from 66 to `filter.y`.
    expect(filter.box.y0).toBe(layout.rows[0]!.y - 12.5)
    expect(layout.pipes[0]?.points).toEqual([
      [0, 66],
      [53, 66],
      [53, filter.y],
      [78, filter.y],
    ])
  })

  // 250 is still on the limit, 200 is under the 240 needed, and 300 is deep enough. The last case
  // has that depth too, but its height of 700 brings a warning of its own.
  it.each([
    [250, {}, 'Колба 20″ в коробе глубиной 250 мм — на пределе — возьмите 10″'],
    [200, {}, 'Колба 20″ не влезает в короб глубиной 200 мм (нужно ~240 мм) — возьмите 10″'],
    [300, {}, undefined],
    [
      300,
      { heightMm: 700 },
      'Колба 20″: ниша над инсталляцией выше на ~500 мм — возьмите 10″ (ниша ~950 мм по высоте)',
    ],
  ])('warns of a 20″ bowl in a box of %s mm, %o', (depth, sizes, warning) => {
    const layout = over(['cartridge_filter:bb20_steel'], null, box(depth, sizes))
    expect(layout.warnings).toEqual(warning ? [warning] : [])
  })

  // The hatch is the 500 × 700 size turned on its side. In a niche 850 wide it leaves (850 − 700)
  // / 2 = 75 on each side, hence x from 75 to 775.
  it('opens by a hidden hatch in its middle, whatever the class gives', () => {
    const { access, niche } = over([...PLAIN_ITEMS, 'access:door'])
    expect(access).toEqual({
      variant: 'door',
      box: { x0: 75, y0: 0, x1: 775, y1: 500 },
      label: 'Невидимый люк над инсталляцией 700×500 под плитку',
    })
    expect(niche.heightMm).toBe(500)
  })
})
