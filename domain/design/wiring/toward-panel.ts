// Through which rooms one walks from a room to that of the power panel. Rooms go by their measured ids.

import type { DoorLink } from '../../room/door-links.ts'
import { leastBy } from '../../room/lists.ts'

/** The next room on the way of each room: by the fewest doors, then by the widest one. */
export function roomsTowardPanel(
  doors: readonly DoorLink[],
  panelRoomId: string,
): Map<string, string> {
  const steps = doorSteps(doors, panelRoomId)
  const next = new Map<string, string>()
  for (const [roomId, step] of steps) {
    const nearer = doors.flatMap(({ roomIds, width }) => {
      const behind = otherRoom(roomIds, roomId)
      return behind !== null && steps.get(behind) === step - 1 ? [{ behind, width }] : []
    })
    const door = leastBy(nearer, ({ width }) => -width)
    if (door) next.set(roomId, door.behind)
  }
  return next
}

/** How many doors lie between the panel's room and each room that doors join to it. */
function doorSteps(doors: readonly DoorLink[], panelRoomId: string): Map<string, number> {
  const steps = new Map([[panelRoomId, 0]])
  // Rooms found on the way join the walk.
  for (const [roomId, step] of steps) {
    for (const { roomIds } of doors) {
      const behind = otherRoom(roomIds, roomId)
      if (behind !== null && !steps.has(behind)) steps.set(behind, step + 1)
    }
  }
  return steps
}

function otherRoom([a, b]: DoorLink['roomIds'], roomId: string): string | null {
  if (a === roomId) return b
  return b === roomId ? a : null
}

/** The rooms on the way to the panel's, the next one first. */
export function chainUp(towardPanel: ReadonlyMap<string, string>, roomId: string): string[] {
  const chain: string[] = []
  let next = towardPanel.get(roomId)
  while (next !== undefined) {
    chain.push(next)
    next = towardPanel.get(next)
  }
  return chain
}
