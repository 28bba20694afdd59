// Turns what the AI answered about a page of a designer's project into a reading that can be trusted.

import {
  DESIGN_MAX_ROOMS,
  DESIGN_TEXT_MAX,
  DesignPageKind,
  type DesignReading,
  type DesignRoomReading,
} from '../records/design-readings.ts'
import { type CheckedAnswer, checkAnswer } from './answer.ts'
import { checkRoom } from './design-room.ts'
import { checkKnown, type Drop, firstOf, text } from './raw-values.ts'

/** Never throws. `dropped` counts what was left out, by field: { 'walls.tile.format': 2 }. */
export function checkDesignOutput(raw: unknown): CheckedAnswer<DesignReading> {
  return checkAnswer(raw, { checkRoom, readPage })
}

function readPage(
  raw: Record<string, unknown>,
  rooms: DesignRoomReading[],
  drop: Drop,
): DesignReading {
  const likelyKind = rooms.length > 0 ? 'visualization' : 'other'
  const pageKind = checkKnown(raw.pageKind, DesignPageKind.options, 'pageKind', drop) ?? likelyKind
  const kept = firstOf(rooms, DESIGN_MAX_ROOMS, 'rooms', drop)
  return {
    pageKind,
    rooms: pageKind === 'other' ? [] : kept,
    summary: text(raw.summary, DESIGN_TEXT_MAX.summary) ?? '',
  }
}
