/*
 * Checks the low-voltage sheet and the web diagram by building small flats, passing them through
 * the real `lowVoltagePanel`, and reading the result. The helpers form a chain: `flatWith` makes
 * rooms from lists of point kinds, `panelOf` plans a panel for them, and `drawn` gives both to the
 * sheet. Most expectations look at texts, while the parameterised cases look at the space the
 * tables occupy as the number of points grows. Nothing is shared between tests except constants.
 */
import { describe, expect, it } from 'vitest'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import type { LowVoltageKind } from '../../../records/room.ts'
import { lowVoltagePanel } from '../../../techplan/low-voltage-panel.ts'
import { FRAME, STAMP } from '../../base/frames.ts'
import { LW } from '../../base/inks.ts'
import { legibilityFaults } from '../../base/test-legibility.ts'
import { TEST_FRAME, textsOf } from '../test-sheets.ts'
import { lowVoltageSvg } from './diagram.ts'
import { drawLowVoltageSheet } from './sheet.ts'

/**
 * Five kinds that need the panel. Intercoms and leak sensors are left out, as their cables go
 * elsewhere.
 */
const ALL: LowVoltageKind[] = ['internet', 'tv', 'wifi', 'camera', 'other']

/** Rooms with these points each, on walls 1, 2, 3 and 4 in turn. */
function flatWith(...rooms: readonly LowVoltageKind[][]) {
  return rooms.map((kinds, i) => {
    // The wall repeats after four points: the fifth, with `k` = 4, is on `w0` again. Labels count
    // walls from 1, so `w0` reads as «стена 1».
    const elements = kinds.map((lowVoltage, k) => ({
      id: `${i}-${k}`,
      type: 'lowvoltage' as const,
      wallId: `w${k % 4}`,
      lowVoltage,
    }))
    return roomAt(`r${i}`, [0, 0, 3000, 3000], { name: `Комната ${i + 1}`, elements })
  })
}

function panelOf(rooms: ReturnType<typeof flatWith>) {
  const place = { roomId: 'r0', wallId: 'w0', offset: 500 }
  // The plan may be null, and `!` asserts that it is not, so callers must pass rooms that give a
  // plan. The place refers to `r0`, which exists as soon as one room is given.
  return lowVoltagePanel(rooms, 'standard', 6, place, true, null)!
}

function drawn(...kinds: readonly LowVoltageKind[][]) {
  // The plan and the sheet get the same rooms, because the sheet finds names by the room ids in
  // the plan.
  const rooms = flatWith(...kinds)
  return drawLowVoltageSheet({ lv: panelOf(rooms), rooms }, TEST_FRAME)
}

describe('drawLowVoltageSheet', () => {
  it('leads a cable to every point, and lists the panel with its contents', () => {
    const texts = textsOf(
      drawn(['internet', 'wifi', 'tv', 'tv'], ['tv', 'intercom', 'leak_sensor']),
    )
    expect(texts).toEqual(
      expect.arrayContaining([
        'Розетка RJ45 — Комната 1, стена 1',
        'Точка доступа Wi-Fi (PoE) — Комната 1, стена 2',
        'Розетка ТВ — Комната 2, стена 1',
        'Трубка домофона — Комната 2, стена 2',
        'UTP Cat5e, ≈3 м — не через щит',
        'место: Комната 1 — по правилу рядом с ЩР, уточните',
        'Делитель ТВ на 3 выхода',
        'питание роутера и коммутатора',
      ]),
    )
    // The leak sensor has no line of its own on the scheme; it shows up only as a count in the
    // notes.
    expect(texts.join(' ')).toContain('Датчики протечки (1 шт.)')
  })

  it('leads a single TV cable through the panel, and joins other points on a plain strip', () => {
    const texts = textsOf(drawn(['tv', 'other']))
    expect(texts).toEqual(expect.arrayContaining(['транзитом, F-разъём', 'Кросс RJ45']))
    // Compares whole texts, so it covers both the splitter's tag on the scheme and its row in the
    // list of elements.
    expect(texts).not.toContain('A3')
  })

  it('agrees words with their counts', () => {
    // Seventeen points lead to 24 ports, a number that takes «порта». The bare «порта» expected
    // below is the switch's subtitle when there is no PoE.
    const kinds = Array.from({ length: 17 }, () => 'internet' as const)
    const texts = textsOf(drawn(kinds))
    expect(texts).toEqual(
      expect.arrayContaining(['Коммутатор на 24 порта', 'Патч-панель на 24 порта RJ45', 'порта']),
    )
  })

  it('draws no panel for intercoms alone', () => {
    const texts = textsOf(drawn(['intercom']))
    expect(texts).toContain('Трубка домофона — Комната 1, стена 1')
    // «не через щит» on the intercom's line does not match «от щита», so this pattern catches only
    // traces of a panel.
    expect(texts.filter((text) => /корпус|модул|место|от щита/.test(text))).toEqual([])
  })

  it.each([
    ['one point', [['internet']]],
    [
      '6 points',
      [
        ['internet', 'tv'],
        ['internet', 'wifi', 'tv', 'intercom'],
      ],
    ],
    ['20 points', Array.from({ length: 4 }, () => ALL)],
    ['30 points', Array.from({ length: 6 }, () => ALL)],
    ['44 points', Array.from({ length: 11 }, () => ALL.slice(0, 4))],
  ] satisfies [string, LowVoltageKind[][]][])(
    'keeps a scheme of %s above the title block',
    (_, kinds) => {
      const sheet = drawn(...kinds)
      expect(legibilityFaults(sheet, LW.thin)).toEqual([])
      // Picks the two tables by size and place: they are 120 and 128 mm wide, while the notes
      // start further right than 200.
      const tables = sheet.occupied.filter(({ x0, x1 }) => x1 - x0 > 100 && x0 < 200)
      expect(tables).toHaveLength(2)
      // Relies on the journal being drawn before the list of elements.
      const [journal, elements] = tables
      // The journal may go down beside the title block, but the list of elements has to end above
      // it.
      expect(journal!.y1).toBeLessThan(FRAME.y1)
      expect(elements!.y1).toBeLessThan(FRAME.y1 - STAMP.height)
    },
  )
})

describe('lowVoltageSvg', () => {
  // Only the first room has a name, so the second one tests the fallback «Комната».
  const names = new Map([['r0', 'Зал']])

  it('shows the panel, its devices and the cables to the rooms', () => {
    const { svg, width } = lowVoltageSvg(
      panelOf(flatWith(['internet', 'wifi', 'tv'], ['tv'])),
      names,
    )
    for (const text of [
      'корпус на 36 модулей',
      'Коммутатор 5',
      'Делитель на 2',
      'Зал: 3 точки, UTP',
      'Комната: 1 точка, RG-6',
    ]) {
      expect(svg).toContain(text)
    }
    expect(width).toBeGreaterThan(420)
  })

  it('shows no panel for intercoms alone', () => {
    const { svg } = lowVoltageSvg(panelOf(flatWith(['intercom'])), names)
    expect(svg).toContain('Зал: 1 точка, UTP 3 м')
    expect(svg).not.toMatch(/корпус|Розетки питания|class="frame"/)
  })
})
