// Sockets, switches, outlets and lights proposed for a flat of ten rooms that has only its doors,
// windows, radiators and plumbing, in the finest class: nothing has more to place.

import { resolvePresets } from '../domain/estimate/own-presets.ts'
import { autoPlaceProject } from '../domain/techplan/placement/project.ts'
import { flat } from './flat.ts'
import type { Case } from './measure.ts'

const presets = resolvePresets(null)
const ELECTRICAL = ['socket', 'switch', 'light', 'lowvoltage', 'led']

/** New records, as an edit leaves them: what was worked out for the last ones serves them no more. */
function bareFlat() {
  return flat.map((projectRoom) => {
    const { ceiling, elements = [], ...room } = projectRoom.room
    const bare = elements.filter(({ type }) => !ELECTRICAL.includes(type))
    return { ...projectRoom, room: { ...room, elements: bare } }
  })
}

/** One room, in which a wall of 3.4 m got two zeros too many. */
function mistyped() {
  return bareFlat()
    .slice(3, 4)
    .map(({ id, room }) => {
      const walls = room.walls.map((wall, i) => (i === 0 ? { ...wall, length: 340_000 } : wall))
      return { id, room: { ...room, walls } }
    })
}

const options = { spec: { segment: 'elite', rooms: {} }, presets, techPlan: null } as const

export const cases: Case[] = [
  {
    name: 'propose the points and lights of a flat of ten rooms',
    run: () => autoPlaceProject(bareFlat(), options),
    goal: { ms: 15 },
  },
  {
    name: 'propose them for a room with a wall of 340 m, a slip of the finger',
    run: () => autoPlaceProject(mistyped(), options),
    goal: { ms: 150 },
  },
]
