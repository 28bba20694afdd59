// The middle of the water scheme: the bus of each section (a manifold, a main with tees, or the sewer
// along the floor), and what feeds it from the inlet.

import type { SheetPoint } from '../../base/boxes.ts'
import { FRAME } from '../../base/frames.ts'
import { LW } from '../../base/inks.ts'
import { PIPE_SYSTEM_CODE, PIPE_SYSTEM_COLOR, pipeLine } from '../../base/pipe-systems.ts'
import { arrowHead, junction } from '../../base/schematic-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { type InletEnds, occupyLine } from './inlet-row.ts'
import type { DrawnScheme, PlacedSection } from './sections.ts'

export const BUS_Y = 88
/** Half the height of a manifold's bar. */
export const BAR = 1.2
/** Where the ways from the inlet run level. */
const FEED_Y = { cold: 77, hot: 82 }

export function drawBuses(
  sheet: Sheet,
  { system }: DrawnScheme,
  sections: readonly PlacedSection[],
): void {
  for (const section of sections) {
    const { sys, x0, x1 } = section
    const from = x0 + 1
    let to = x1 - 1
    const color = PIPE_SYSTEM_COLOR[sys]
    if (sys === 'sewer') {
      const riserX = drawSewerRiser(sheet, x1 + 5.5)
      to = riserX - 6.5
      pipeLine(sheet, sys, from, BUS_Y, riserX - 2.5, BUS_Y, LW.thick)
      arrowHead(sheet, riserX - 2.5, BUS_Y, 'right', color)
    } else if (system === 'collector') {
      sheet.rect(from, BUS_Y - BAR, to - from, 2 * BAR, { w: LW.main, color, fill: color })
    } else {
      pipeLine(sheet, sys, from, BUS_Y, to, BUS_Y, LW.thick)
      drawRoomTicks(sheet, section)
    }
    sheet.occupy({ x0: from - 0.4, y0: BUS_Y - 1.8, x1: to + 4.4, y1: BUS_Y + 1.8 })
  }
}

/** Stands at `nearest`, or farther to the right where the ways from the inlet are there; returns its x. */
function drawSewerRiser(sheet: Sheet, nearest: number): number {
  const [top, bottom] = [BUS_Y - 16, BUS_Y + 14]
  const isFree = (x: number) => sheet.isFree({ x0: x - 3.5, y0: top - 4, x1: x + 3.5, y1: bottom })
  let x = nearest
  while (!isFree(x) && x < FRAME.x1 - 4) x++
  if (!isFree(x)) x = nearest

  pipeLine(sheet, 'sewer', x, top, x, bottom, LW.thick * 1.6)
  occupyLine(sheet, x, top, x, bottom)
  const style = { h: 2.2, anchor: 'middle', color: PIPE_SYSTEM_COLOR.sewer } as const
  sheet.text(x, top - 1.6, `Ст. ${PIPE_SYSTEM_CODE.sewer}`, style)
  return x
}

/** Between the outlets of one room and those of the next. */
function drawRoomTicks(sheet: Sheet, { cols, x0, pitch }: PlacedSection): void {
  cols.forEach(({ branch }, i) => {
    const before = cols[i - 1]
    if (!before || before.branch?.roomId === branch?.roomId) return
    sheet.line(x0 + pitch * i, BUS_Y - 2, x0 + pitch * i, BUS_Y + 2)
  })
}

/** From the inlet down to the water buses. */
export function drawFeeds(
  sheet: Sheet,
  { system }: DrawnScheme,
  sections: readonly PlacedSection[],
  ends: InletEnds,
): void {
  const busTop = system === 'collector' ? BUS_Y - BAR : BUS_Y
  const way = (sys: 'cold' | 'hot', ...points: readonly SheetPoint[]) => {
    points.slice(1).forEach(([x, y], i) => {
      const [fromX, fromY] = points[i]!
      pipeLine(sheet, sys, fromX, fromY, x, y)
      occupyLine(sheet, fromX, fromY, x, y)
    })
  }

  const cold = sections.find(({ sys }) => sys === 'cold')
  if (cold && ends.cold) {
    const { x, y } = ends.cold
    const far = cold.x1 - 3
    if (cold.x1 - 2 >= x) {
      way('cold', [x, y], [x, busTop])
      junction(sheet, x, BUS_Y, PIPE_SYSTEM_COLOR.cold, 0.7)
    } else {
      way('cold', [x, y], [x, FEED_Y.cold], [far, FEED_Y.cold], [far, busTop])
    }
  }

  const hot = sections.find(({ sys }) => sys === 'hot')
  if (!hot) return

  const near = hot.x0 + 3
  if (ends.hot) {
    const { x, y } = ends.hot
    way('hot', [x, y], [x, FEED_Y.hot], [near, FEED_Y.hot], [near, busTop])
  } else {
    way('hot', [near, FEED_Y.hot], [near, busTop])
    const style = { h: 1.9, color: PIPE_SYSTEM_COLOR.hot }
    sheet.text(near + 1.5, FEED_Y.hot + 0.6, 'от водонагревателя', style)
  }
}
