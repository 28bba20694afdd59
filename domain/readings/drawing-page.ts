// Turns what the AI answered about a page of engineering drawings into a reading that can be trusted.
// Unlike a design page, a room stays when it holds nothing, and what is over a limit counts once.

import {
  MEP_MAX_COUNT,
  MEP_MAX_LEGEND,
  MEP_MAX_ROOMS,
  type MepLegendItem,
  MepPageKind,
  MepPointKind,
  type MepReading,
  type MepRoom,
} from '../records/drawing-readings.ts'
import { RoomKind } from '../records/room.ts'
import { type CheckedAnswer, checkAnswer } from './answer.ts'
import { checkPoints, intIn } from './drawing-points.ts'
import { checkKnown, checkList, type Drop, isObj, knownValue, text } from './raw-values.ts'

/** The longest texts that are kept. */
const TEXT_MAX = { roomName: 100, symbol: 120, meaning: 200, summary: 600 }

/** Never throws. `dropped` counts what was left out, by field: { 'points.count': 2 }. */
export function checkMepOutput(raw: unknown): CheckedAnswer<MepReading> {
  return checkAnswer(raw, { checkRoom, readPage })
}

function checkRoom(raw: Record<string, unknown>, drop: Drop): MepRoom {
  const roomKind = checkKnown(raw.roomKind, RoomKind.options, 'roomKind', drop)
  return {
    roomName: text(raw.roomName, TEXT_MAX.roomName),
    roomKind,
    points: checkPoints(raw.points, 'points', drop),
  }
}

function readPage(raw: Record<string, unknown>, rooms: MepRoom[], drop: Drop): MepReading {
  if (rooms.length > MEP_MAX_ROOMS) drop('rooms')
  const legend = checkList(raw.legend, 'legend', drop).flatMap(
    (entry) => checkLegendItem(entry, drop) ?? [],
  )
  return {
    pageKind: checkKnown(raw.pageKind, MepPageKind.options, 'pageKind', drop) ?? 'other',
    legend: legend.slice(0, MEP_MAX_LEGEND),
    rooms: rooms.slice(0, MEP_MAX_ROOMS),
    unassigned: checkPoints(raw.unassigned, 'unassigned', drop),
    summary: text(raw.summary, TEXT_MAX.summary) ?? '',
  }
}

function checkLegendItem(raw: unknown, drop: Drop): MepLegendItem | null {
  const symbol = isObj(raw) ? text(raw.symbol, TEXT_MAX.symbol) : null
  const meaning = isObj(raw) ? text(raw.meaning, TEXT_MAX.meaning) : null
  if (!isObj(raw) || (symbol === null && meaning === null)) {
    drop('legend')
    return null
  }
  const count = intIn(raw.count, 1, MEP_MAX_COUNT, 'legend.count', drop)
  return {
    symbol: symbol ?? '',
    meaning: meaning ?? '',
    kind: knownValue(raw.kind, MepPointKind.options),
    ...(count !== null && { count }),
  }
}
