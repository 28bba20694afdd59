// Where the rooms of a project lie on the plan of the flat: whole millimetres, and a turn in
// hundredths of a degree from 0 up to 360.

import type { Placement, Room } from '../records/room.ts'
import { normalizeDeg } from '../room/placement.ts'

export function normalizePlacement({ x, y, rotationDeg }: Placement): Placement {
  const turn = Math.round(normalizeDeg(rotationDeg) * 100) / 100

  return {
    x: wholeMm(x),
    y: wholeMm(y),
    rotationDeg: turn === 360 ? 0 : turn,
  }
}

/** Whether two places are the same once normalised; missing ones are the same. */
export function samePlacement(
  a: Placement | null | undefined,
  b: Placement | null | undefined,
): boolean {
  if (!a || !b) return !a && !b

  const one = normalizePlacement(a)
  const other = normalizePlacement(b)
  return one.x === other.x && one.y === other.y && one.rotationDeg === other.rotationDeg
}

/** The room record at a place, or off the plan. */
export function withPlacement<Item extends { room: Room }>(
  record: Item,
  placement: Placement | null | undefined,
): Item {
  const { placement: _, ...room } = record.room
  return { ...record, room: placement ? { ...room, placement } : room }
}

function wholeMm(value: number): number {
  return Math.round(value) + 0 // never a negative zero
}
