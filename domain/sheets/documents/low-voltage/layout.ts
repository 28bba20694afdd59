// Where the rows of the low-voltage scheme stand: network points, TV points, the panel's own sockets and
// intercoms from top to bottom, spread over the room above the tables. Sheet millimetres.

import { clamp } from '../../../room/geometry.ts'
import type { LowVoltagePanelPlan } from '../../../techplan/low-voltage-panel.ts'
import { FRAME } from '../../base/frames.ts'
import type { LowVoltageRows } from './points.ts'

/** The first row stands here, or lower. */
const START = FRAME.y0 + 30

/** Above the TV points where there are network points too, and above the intercoms. */
const TV_GAP = 14
const INTERCOM_GAP = 10
/** The panel's own sockets: above them, and from their top to the next row. */
const SOCKETS = { gap: 6, height: 16 }

/** Rows move closer than `least` only where the tables would leave the sheet otherwise. */
const PITCH = { least: 6, most: 20, tightest: 1.5 }
const TABLES_GAP = 8
/** What a scheme at its ease leaves free besides, and once more for intercoms. */
const EASE = 8
const INTERCOM_EASE = 14

export interface RowLayout {
  /** Between neighbouring rows. */
  pitch: number
  rj45: readonly number[]
  tv: readonly number[]
  intercom: readonly number[]
  /** Top of the panel's sockets, or where they would stand. */
  socketsTop: number
  /** Below the last row. */
  end: number
  first: number
}

/** `tablesTop` is how high the tables below the scheme reach. */
export function rowLayout(
  rows: LowVoltageRows,
  { powerSockets }: Pick<LowVoltagePanelPlan, 'powerSockets'>,
  tablesTop: number,
): RowLayout {
  const { rj45, tv, intercom } = rows
  const count = Math.max(1, rj45.length + tv.length + intercom.length)
  const tvGap = rj45.length > 0 && tv.length > 0 ? TV_GAP : 0
  const socketsHeight = powerSockets > 0 ? SOCKETS.height : 0
  const intercomGap = intercom.length > 0 ? INTERCOM_GAP : 0
  const gaps = tvGap + SOCKETS.gap + socketsHeight + intercomGap

  const tight = tablesTop - TABLES_GAP - START - gaps
  const ease = intercom.length > 0 ? INTERCOM_EASE : 0
  const easy = tight - EASE - ease
  const pitch =
    easy / count >= PITCH.least
      ? Math.min(PITCH.most, easy / count)
      : clamp(tight / count, PITCH.tightest, PITCH.least)
  const spare = easy - pitch * (count - 1) - gaps - ease
  const first = START + 0.3 * Math.max(0, spare)

  let cursor = first
  const place = (points: readonly unknown[]) =>
    points.map(() => {
      const y = cursor
      cursor += pitch
      return y
    })
  const rj45Rows = place(rj45)
  cursor += tvGap
  const tvRows = place(tv)
  const socketsTop = cursor + SOCKETS.gap
  cursor = socketsTop + socketsHeight + intercomGap
  const intercomRows = place(intercom)
  return {
    pitch,
    rj45: rj45Rows,
    tv: tvRows,
    intercom: intercomRows,
    socketsTop,
    end: cursor,
    first,
  }
}
