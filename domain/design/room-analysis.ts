// The analysis of each measured room, made once however many parts of a flat's engineering read it.
// A room is never changed in place, so a changed one is a new record and is analysed anew.

import type { Room } from '../records/room.ts'
import { analyzeRoom, type RoomAnalysis } from '../room/analysis.ts'

const analyses = new WeakMap<Room, RoomAnalysis>()

export function analysisOf(room: Room): RoomAnalysis {
  const known = analyses.get(room)
  if (known) return known

  const analysis = analyzeRoom(room)
  analyses.set(room, analysis)
  return analysis
}
