// One sheet with every symbol, to look at and to compare with its stored drawing.

import { PlumbingFixture, type RiserMedium } from '../../records/room.ts'
import { dimChain } from './dimensions.ts'
import { drawFixtureOutline } from './fixture-outlines.ts'
import { A3, drawFrame } from './frames.ts'
import { INK } from './inks.ts'
import { levelMark } from './level-marks.ts'
import { drawTitle } from './notes.ts'
import { PIPE_SYSTEM_COLOR, PIPE_SYSTEM_LABEL, pipeLine } from './pipe-systems.ts'
import { drawCeilingNorm, drawLvSquare, drawOutlet, drawPanel, drawSwitch } from './plan-symbols.ts'
import { drawPlanSymbol, type PlanSymbolKind, SYMBOL_LABELS } from './point-symbols.ts'
import { drawRiserLegend, RISER_LEGEND } from './risers.ts'
import {
  type ArmatureKind,
  armatureSymbol,
  arrowHead,
  breakerSymbol,
  hammerSymbol,
  junction,
  rcboSymbol,
  rcdSymbol,
  relaySymbol,
  safetyValveSymbol,
  spdSymbol,
} from './schematic-symbols.ts'
import { Sheet } from './sheet.ts'
import { legendMap } from './wall-pen.ts'

/**
 * The index in this list sets the place along a pipe: signs stand 10 mm apart from x + 6, so the
 * tenth comes at x + 96 and the hammer sign follows at x + 108. An eleventh would land at x + 106
 * and run into it. The type checks the names but not that the list is complete, so a new kind has
 * to be added by hand.
 */
const ARMATURE: ArmatureKind[] = [
  'ball_valve',
  'leak_valve',
  'coarse_filter',
  'water_meter',
  'check_valve',
  'pressure_reducer',
  'pressure_gauge',
  'fine_filter',
  'cartridge_filter',
  'hammer_arrestor',
]

export function symbolSheet(): Sheet {
  const sheet = new Sheet(A3.width, A3.height)
  // Fixed values, the date too: a date taken from the clock would make the drawing differ from its
  // stored copy from day to day.
  drawFrame(sheet, {
    object: 'Все знаки',
    brigade: 'Бригада',
    date: '12.05.2026',
    title: 'Условные обозначения',
    scale: '—',
    sheetNo: 1,
    sheets: 1,
  })
  drawTitle(sheet, 26, 15, 'Условные обозначения')
  drawPoints(sheet, 40, 30)
  drawSwitchesAndPanels(sheet, 200, 30)
  drawFixtures(sheet, 40, 175)
  drawDevices(sheet, 40, 235)
  drawPipes(sheet, 280, 170)
  drawChains(sheet, 280, 60)
  return sheet
}

/**
 * One row for each key of SYMBOL_LABELS, in the record's order, so reordering the labels moves the
 * rows. Row 15 would stand at y = 170, right above the wall line of the fixtures at 175.
 */
function drawPoints(sheet: Sheet, x: number, top: number): void {
  Object.keys(SYMBOL_LABELS).forEach((kind, i) => {
    const y = top + 10 * i
    for (const gangs of [1, 2, 3]) {
      drawPlanSymbol(sheet, kind as PlanSymbolKind, legendMap(x + 15 * (gangs - 1), y), gangs)
    }
    sheet.text(x + 42, y - 0.5, SYMBOL_LABELS[kind as PlanSymbolKind], { h: 2.2 })
  })
}

function drawSwitchesAndPanels(sheet: Sheet, x: number, top: number): void {
  for (const [i, kind] of [undefined, 'two_way', 'cross'].entries()) {
    for (const keys of [1, 2, 3]) {
      // The array widens its entries to plain strings, so the cast is there for the compiler
      // alone; 'two_way' is passed on unchanged.
      drawSwitch(sheet, legendMap(x + 12 * keys, top + 10 * i), keys, kind as 'cross' | undefined)
    }
  }
  drawLvSquare(sheet, legendMap(x + 12, top + 30), 'TV', 2)
  drawLvSquare(sheet, legendMap(x + 24, top + 30), 'КЗП')
  drawPanel(sheet, legendMap(x + 12, top + 40), false)
  drawPanel(sheet, legendMap(x + 24, top + 40), true)
  drawCeilingNorm(sheet, x + 12, top + 48)
  for (const [i, role] of (['cold', 'hot', 'sewer'] as const).entries()) {
    drawOutlet(sheet, x + 20 + 5 * i, top + 48, role)
  }
  Object.keys(RISER_LEGEND).forEach((medium, i) => {
    drawRiserLegend(sheet, x + 12, top + 58 + 8 * i, medium as RiserMedium)
    sheet.text(x + 20, top + 59 + 8 * i, RISER_LEGEND[medium as RiserMedium], { h: 1.8 })
  })
}

/**
 * Here `v` grows down the sheet, away from the wall line, unlike in legendMap, where it grows
 * upward. At 1:50 the value 450 falls 9 mm from the fixture's origin, which is where its name is
 * centred, and 900 makes 18 mm, within the step of 20.
 */
function drawFixtures(sheet: Sheet, x: number, wallY: number): void {
  const scale = 50
  sheet.line(x - 5, wallY, x + 220, wallY, { w: 0.5 })
  PlumbingFixture.options.forEach((fixture, i) => {
    const map = (u: number, v: number) => [x + 20 * i + u / scale, wallY + v / scale] as const
    drawFixtureOutline(sheet, fixture, 450, 900, map)
    sheet.text(x + 20 * i + 9, wallY + 23, fixture, { h: 1.5, anchor: 'middle' })
  })
  // x + 200 is the place that index 10 would take in the loop above, so with more than ten fixture
  // options this extra toilet would be drawn over one of them.
  const map = (u: number, v: number) => [x + 200 + u / scale, wallY + v / scale] as const
  drawFixtureOutline(sheet, 'toilet', 450, 900, map, { installation: true })
}

function drawDevices(sheet: Sheet, x: number, y: number): void {
  breakerSymbol(sheet, x, y, y + 25)
  rcdSymbol(sheet, x + 15, y, y + 25)
  rcboSymbol(sheet, x + 30, y, y + 25)
  relaySymbol(sheet, x + 45, y)
  spdSymbol(sheet, x + 60, y + 8)
  for (const [i, direction] of (['down', 'up', 'left', 'right'] as const).entries()) {
    arrowHead(sheet, x + 75 + 8 * i, y + 8, direction)
  }
}

function drawPipes(sheet: Sheet, x: number, top: number): void {
  for (const [i, system] of (['cold', 'hot', 'sewer'] as const).entries()) {
    const y = top + 16 * i
    pipeLine(sheet, system, x, y, x + 125, y)
    sheet.text(x, y + 9, PIPE_SYSTEM_LABEL[system], { h: 1.8, color: PIPE_SYSTEM_COLOR[system] })
    if (system === 'sewer') junction(sheet, x + 10, y, INK.sewer)
    else {
      ARMATURE.forEach((kind, k) => {
        armatureSymbol(sheet, kind, x + 6 + 10 * k, y, PIPE_SYSTEM_COLOR[system])
      })
      // The two water pipes take opposite values, 1 for cold and -1 for hot, so that both forms of
      // the sign are on the sheet.
      hammerSymbol(sheet, x + 108, y, i === 0 ? 1 : -1, PIPE_SYSTEM_COLOR[system])
      safetyValveSymbol(sheet, x + 115, y, PIPE_SYSTEM_COLOR[system])
    }
  }
}

function drawChains(sheet: Sheet, x: number, y: number): void {
  // The gaps are 3, 2, 15, 42 and 8, so very narrow steps stand next to wide ones.
  const ticks = [0, 3, 5, 20, 62, 70].map((t) => ({ t }))
  dimChain(sheet, { origin: [x, y], dir: [1, 0], side: [0, 1], ticks, offset: 8, scale: 25, h: 2 })
  // Divided by 1.5 the gaps shrink further, 3 and 2 to 2 and about 1.33, for the chain that runs
  // up the sheet with `slide` set.
  const upward = ticks.map(({ t }) => ({ t: t / 1.5 }))
  dimChain(sheet, {
    ...{ origin: [x, y], dir: [0, -1], side: [-1, 0], ticks: upward, offset: 8 },
    ...{ scale: 25, h: 2, slide: true },
  })
  // Zero, a positive and a negative level, so that each sign of the number is drawn once.
  levelMark(sheet, x + 85, y, 0)
  levelMark(sheet, x + 85, y - 30, 2700, { parens: true })
  levelMark(sheet, x + 105, y - 30, -150, { toLeft: true, note: 'низ' })
}
