/*
 * Runs the whole making of circuit groups, from rooms to numbered groups and warnings, and
 * compares the outcome with figures worked out by hand. Most cases go through one helper that
 * fills in what a case leaves out, so each shows only the input that matters to it. The suites
 * follow the order of the work: grouping by rule, ratings and protection, the crew's moves, then
 * cable length. Warnings are compared as whole lists, so an extra one fails a case just as a
 * lacking one does.
 */
import { describe, expect, it } from 'vitest'
import type { DedicatedLine } from '../../records/room.ts'
import type { Segment } from '../../records/segments.ts'
import type { ProjectTechPlan } from '../../records/tech-plan.ts'
import { FLOW_HEATER_RATINGS, lineBreakerCable } from './breakers.ts'
import { buildGroups } from './build-groups.ts'
import type { GroupRoom } from './group-room.ts'
import type { RoutedLengths } from './lengths.ts'
import { groupRoom, roomWithSockets } from './test-groups.ts'

interface Given {
  segment?: Segment
  doc?: Partial<ProjectTechPlan>
  routes?: RoutedLengths
  drivers?: { roomId: string; watts: number }[]
}

/**
 * A case without drivers or crew decisions passes null for them, as a flat without a plan would.
 * Ratings can't be given here; the case that needs them calls `buildGroups` itself.
 */
function build(rooms: GroupRoom[], { segment = 'standard', doc, routes, drivers }: Given = {}) {
  return buildGroups(
    rooms,
    segment,
    drivers ? { drivers } : null,
    doc ? { version: 1, ...doc } : null,
    routes,
  )
}

/**
 * Each line gets a formula route of the same length, since `route.lines` runs parallel to `lines`.
 */
const withLines = (lines: DedicatedLine[], lengthM = 10) =>
  groupRoom({ lines, route: { sockets: 0, lights: 0, lines: lines.map(() => lengthM) } })

describe('groups by rule', () => {
  it('come in the order of the panel: sockets by zone, light, lines, LED', () => {
    const rooms = [
      groupRoom({ sockets: 4, lights: 2, lines: ['aircon'], switchElements: ['sw'] }),
      groupRoom({ roomId: 'k', name: 'Кухня', zone: 'kitchen', sockets: 13, lines: ['stove'] }),
      groupRoom({ roomId: 'b', name: 'Ванная', zone: 'wet', sockets: 2, lights: 1 }),
    ]
    const { groups } = build(rooms, { drivers: [{ roomId: 'k', watts: 60 }] })
    // Thirteen kitchen sockets are split evenly into 7 and 6, and the two groups, which would
    // share a label, get numbers. Light joins the rooms of all zones: 2 + 1 = 3 points, to which
    // the switch adds none. Lines precede LED although the rooms were given in another order.
    expect(groups.map(({ number, key, label, points }) => [number, key, label, points])).toEqual([
      [1, 'sockets:kitchen:1', 'Розетки: Кухня — 1', 7],
      [2, 'sockets:kitchen:2', 'Розетки: Кухня — 2', 6],
      [3, 'sockets:wet:1', 'Розетки: Ванная', 2],
      [4, 'sockets:rest:1', 'Розетки: Зал', 4],
      [5, 'light:1', 'Свет: Зал, Ванная', 3],
      [6, 'line:r:aircon', 'Кондиционер (Зал)', 1],
      [7, 'line:k:stove', 'Электроплита или варочная панель (Кухня)', 1],
      [8, 'led:1', 'LED-подсветка: Кухня', 1],
    ])
  })

  it('hold placed lights with their watts, the rest as a count, and the switches of their rooms', () => {
    const room = groupRoom({
      lights: 4,
      lightElements: ['wall'],
      ceilingElements: [{ id: 'lamp', watts: 100 }],
      switchElements: ['sw'],
      route: { sockets: 0, lights: 20, lines: [] },
    })
    const [group] = build([room]).groups
    // Two of the four lights are placed, so the other two form an item without an element, which
    // `elementIds` passes over. The lamp brings its own 100 W; the three other lights count 60 W
    // each, 180 W in all.
    expect(group).toMatchObject({
      elementIds: ['wall', 'lamp', 'sw'],
      points: 4,
      watts: 120 + 60 + 100,
      lengthM: 20,
      lengthBy: 'formula',
    })
    // A switch has no points to feed, so a room with nothing but a switch must not open a light
    // group.
    expect(build([groupRoom({ switchElements: ['sw'] })]).groups).toEqual([])
  })

  it('keep the lights of a room on one breaker, unless it has more than a group takes', () => {
    // `placed` says how many of the lights have an element of their own; by default all do, and
    // any remainder is known only by count.
    const lit = (roomId: string, lights: number, placed = lights) =>
      groupRoom({
        roomId,
        lights,
        ceilingElements: Array.from({ length: placed }, (_, i) => ({
          id: `${roomId}${i}`,
          watts: 7,
        })),
        switchElements: [`${roomId}-switch`],
      })
    // Gives a row for each group and in it an entry for each room, "points of items". Points and
    // items differ because a switch is an item of 0 points, while lights known by count are one
    // item of many points.
    const lightsIn = (...rooms: GroupRoom[]) =>
      build(rooms).groups.map(({ items }) =>
        rooms
          .map(({ roomId }) => items.filter((item) => item.roomId === roomId))
          .map((own) => `${own.reduce((sum, { points }) => sum + points, 0)} of ${own.length}`),
      )
    // The last item of each room is its switch.
    expect(lightsIn(lit('a', 9), lit('b', 12), lit('c', 9, 2))).toEqual([
      ['9 of 10', '0 of 0', '0 of 0'],
      ['0 of 0', '12 of 13', '9 of 4'],
    ])
    expect(lightsIn(lit('a', 9, 0), lit('b', 12, 0))).toEqual([
      ['9 of 2', '0 of 0'],
      ['0 of 0', '12 of 2'],
    ])
    // Room `b` with 21 lights is divided, and the 30 points come out as 15 and 15. Seven items
    // with 6 points show that its switch went with the first part.
    expect(lightsIn(lit('a', 9), lit('b', 21))).toEqual([
      ['9 of 10', '6 of 7'],
      ['0 of 0', '15 of 15'],
    ])
  })

  it('bind each line to its own placed socket', () => {
    const room = groupRoom({
      lines: ['washer', 'washer', 'dryer'],
      lineElements: [
        { id: 'd', line: 'dryer' },
        { id: 'w', line: 'washer' },
      ],
    })
    // Sockets are matched by appliance, not by position: the dryer's stands first in the list. The
    // only washer socket goes to the first washer, and the second line stays without an element
    // but keeps a key of its own.
    expect(build([room]).groups.map(({ key, elementIds }) => [key, elementIds])).toEqual([
      ['line:r:washer', ['w']],
      ['line:r:washer:2', []],
      ['line:r:dryer', ['d']],
    ])
  })

  it('divide LED drivers by their watts, with cable from the panel to the first in a room', () => {
    const drivers = Array.from({ length: 12 }, () => ({ roomId: 'r', watts: 200 }))
    const { groups } = build([groupRoom()], { drivers })
    // The 2400 W make two groups of six drivers. Nine metres for six drivers is 1.5 m each; the
    // first group has 6.5 m more for the way from the panel, which is counted once for the room.
    expect(groups.map(({ key, watts, lengthM }) => [key, watts, lengthM])).toEqual([
      ['led:1', 1200, 15.5],
      ['led:2', 1200, 9],
    ])
  })
})

describe('breaker, cable and protection', () => {
  it.each<[DedicatedLine, Segment, string, string]>([
    ['stove', 'standard', '32 A 3x6', 'none'],
    ['stove', 'comfort', '32 A 3x6', 'rcbo 30'],
    ['washer', 'economy', '16 A 3x2.5', 'none'],
    ['washer', 'standard', '16 A 3x2.5', 'rcbo 10'],
    ['aircon', 'elite', '16 A 3x2.5', 'none'],
    ['warm_floor', 'economy', '16 A 3x2.5', 'rcbo 30'],
    ['flow_heater', 'standard', '32 A 3x4', 'rcbo 30'],
    ['gas_boiler', 'economy', '10 A 3x1.5', 'rcbo 30'],
  ])('of a %s line in %s', (line, segment, power, protection) => {
    const [group] = build([withLines([line])], { segment }).groups
    expect(`${group!.breaker.amps} A ${group!.cable}`).toBe(power)
    // `filter(Boolean)` drops the null current of a line without protection, leaving just "none".
    expect([group!.protection, group!.rcdMa].filter(Boolean).join(' ')).toBe(protection)
  })

  it('of a heater whose power is known', () => {
    const ratings = { flow_heater: FLOW_HEATER_RATINGS[8] }
    const rooms = [withLines(['flow_heater'])]
    // The rating must change three things together: the breaker, the cable and the load, 8 kW
    // becoming 8000 W.
    const [group] = buildGroups(rooms, 'standard', null, null, undefined, ratings).groups
    expect(group).toMatchObject({ breaker: { amps: 40 }, cable: '3x6', watts: 8000, wet: true })
    expect(lineBreakerCable('flow_heater', ratings)).toEqual({ amps: 40, cable: '3x6' })
  })

  it('as the crew sets them; a group without protection has no residual current', () => {
    const doc: Partial<ProjectTechPlan> = {
      groups: {
        'sockets:rest:1': { breakerA: 25, label: 'Зал', curve: 'B', protection: 'none', rcdMa: 10 },
        'light:1': { protection: 'rcd' },
      },
    }
    const { groups, warnings } = build([groupRoom({ sockets: 2, lights: 1 })], { doc })
    // The residual current of 10 mA is ignored because protection is "none". The light group sets
    // only its protection, and the current is filled in with 30 mA.
    expect(groups).toMatchObject([
      { label: 'Зал', breaker: { amps: 25, curve: 'B' }, rcdMa: null, edited: true },
      { protection: 'rcd', rcdMa: 30, rcdId: null },
    ])
    // The crew's 25 A stays as set although the cable takes 16 A: such a choice is reported, not
    // corrected.
    expect(warnings).toEqual([
      'Группа 1 «Зал»: на кабель 3×2,5 мм² — автомат не больше 16 А (ПУЭ табл. 1.3.4)',
      'Группа 1 «Зал»: розетки без УЗО — нужно УЗО или дифавтомат 30 мА (ПУЭ 7.1.79)',
    ])
  })

  it('warns of wet lines without protection, not of dry ones', () => {
    const { warnings } = build([withLines(['washer', 'dishwasher'])], { segment: 'economy' })
    // The dishwasher is not among the wet lines, so in a dry room only the washer is reported.
    expect(warnings).toEqual([
      'Группа 1 «Стиральная машина (Зал)»: мокрая зона без УЗО — нужно УЗО или дифавтомат (ПУЭ 7.1.88)',
    ])
  })
})

describe('groups and moves of the crew', () => {
  const custom = { key: 'custom:tv', kind: 'sockets', label: 'ТВ-зона' } as const

  it('stay while empty, after all others; a key that is taken is passed over', () => {
    const taken = { ...custom, label: 'Ещё раз' }
    const doc: Partial<ProjectTechPlan> = { extraGroups: [custom, taken] }
    const { groups } = build([withLines(['stove'])], { doc })
    expect(groups.map(({ number, label }) => [number, label])).toEqual([
      [1, 'Электроплита или варочная панель (Зал)'],
      [2, 'ТВ-зона'],
    ])
    // Being added by the crew does not count as edited; that takes changed settings or a moved
    // point.
    expect(groups[1]).toMatchObject({ points: 0, lengthM: 0, lengthBy: 'formula', edited: false })
  })

  it('a group that loses its last point goes, and the numbers close up', () => {
    // Moving `s0` empties the socket group, which is dropped before numbering, while the light
    // group is untouched.
    const doc: Partial<ProjectTechPlan> = { extraGroups: [custom], moves: { s0: 'custom:tv' } }
    const { groups } = build([roomWithSockets([2], { lights: 1 })], { doc })
    expect(groups.map(({ key, edited }) => [key, edited])).toEqual([
      ['light:1', false],
      ['custom:tv', true],
    ])
  })

  it('a socket may get a line of its own and a light may not become a socket', () => {
    const room = roomWithSockets([1, 1], { lines: ['hood'], lights: 1, lightElements: ['lamp'] })
    // One move of each sort: an element that no longer exists, a socket to a line, a light to
    // sockets, and a group that doesn't exist. The first is passed over without a warning.
    const moves = { gone: 'light:1', s0: 'line:r:hood', lamp: 'sockets:rest:1', s1: 'custom:no' }
    const { groups, warnings } = build([room], { doc: { moves } })
    // The socket group counts as edited because `s0` left it, not because of the failed move of
    // `s1`. The refused move of the lamp leaves the light group unedited.
    expect(groups.map(({ key, elementIds, edited }) => [key, elementIds, edited])).toEqual([
      ['sockets:rest:1', ['s1'], true],
      ['light:1', ['lamp'], false],
      ['line:r:hood', ['s0'], true],
    ])
    expect(warnings).toEqual([
      'Точку из группы света, розеток и LED переносят только в группу того же вида',
      'Группа «custom:no» не найдена — точка осталась в группе «sockets:rest:1»',
    ])
  })

  // The Russian noun changes with the number: 21 takes the singular, but 11 does not, although
  // both end in 1.
  it.each([
    [11, '11 гнёзд'],
    [21, '21 гнездо'],
    [22, '22 гнезда'],
  ])('%d sockets in one group are told as "%s"', (count, sockets) => {
    const room = roomWithSockets(Array.from({ length: count }, () => 1))
    // All sockets go to one group of the crew's, which is not divided as groups made by rule are.
    // The emptied groups vanish, so it is number 1.
    const moves = Object.fromEntries(room.socketElements.map(({ id }) => [id, custom.key]))
    expect(build([room], { doc: { extraGroups: [custom], moves } }).warnings).toEqual([
      `Группа 1 «ТВ-зона»: ${sockets} — обычно не больше 10 на группу`,
    ])
  })
})

describe('cable length', () => {
  // Four sockets with 5 gangs share 10 m by formula, 2 m a gang. The route of `s3` is not a
  // number, so its two gangs count by formula, 4 m.
  const room = roomWithSockets([1, 1, 1, 2], { route: { sockets: 10, lights: 0, lines: [] } })
  const points = new Map([
    ['s0', 9],
    ['s1', 12],
    ['s2', 10],
    ['s3', Number.NaN],
  ])

  // In a chain the farthest point gives 12 m, two more points 3 m each, and `s3` its 4 m: 22. With
  // separate cables it is 9 + 12 + 10 + 4 = 35. A total for the whole group overrides the points:
  // 17.26 becomes 17.3.
  it.each<[string, Segment, RoutedLengths, number, string]>([
    ['by the formula without routes', 'standard', {}, 10, 'formula'],
    ['on from the farthest point, 3 m to each next one', 'standard', { points }, 22, 'route'],
    ['from the panel to each point in elite', 'elite', { points }, 35, 'route'],
    [
      'of the whole group once it is routed',
      'elite',
      { points, groups: new Map([['sockets:rest:1', 17.26]]) },
      17.3,
      'route',
    ],
  ])('%s', (_, segment, routes, lengthM, lengthBy) => {
    expect(build([room], { segment, routes }).groups).toMatchObject([{ lengthM, lengthBy }])
  })

  it('warns where voltage would drop: by the farthest point where that is known', () => {
    const long = { lines: ['oven'], route: { sockets: 120, lights: 0, lines: [52] } } as const
    const { warnings } = build([groupRoom({ ...long, sockets: 2 })])
    const advice = 'проверьте потерю напряжения или возьмите сечение больше'
    expect(warnings).toEqual([
      `Группа 1 «Розетки: Зал»: линия около 120 м — ${advice}`,
      `Группа 2 «Духовой шкаф (Зал)»: линия около 52 м — ${advice}`,
    ])
    // A known reach replaces the cable length in this check: the oven's 52 m by formula no longer
    // warn, as its farthest point is 49 m away.
    const reach = new Map([
      ['sockets:rest:1', 101.26],
      ['line:r:oven', 49],
    ])
    expect(build([groupRoom({ ...long, sockets: 2 })], { routes: { reach } }).warnings).toEqual([
      `Группа 1 «Розетки: Зал»: до дальней точки около 101,3 м по трассе — ${advice}`,
    ])
  })
})
