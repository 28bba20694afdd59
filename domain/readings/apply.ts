// A room's finish after a design: the options that the user picked, applied in a fixed order, so that an
// apron stands on the wall as an accent or the room's walls leave it.

import type { DesignField } from '../records/design-outcomes.ts'
import type { RoomFinish, WallFinish } from '../records/finishes.ts'
import type { DesignChange, DesignOption, DesignPatch } from './change-options.ts'

/** By the id of the change. */
export type DesignPicks = Record<string, DesignPick>

export interface DesignPick {
  /** The option's id. */
  option: string
  /** The walls on which an accent or an apron goes. */
  walls?: string[]
}

export const DESIGN_APPLY_ORDER: Record<DesignField, number> = {
  segment: 0,
  walls: 1,
  wallsZone: 2,
  floor: 3,
  ceiling: 4,
  accent: 5,
  apron: 6,
}

/** What is picked before the user looks. */
export function defaultDesignPicks(changes: readonly DesignChange[]): DesignPicks {
  const picks = changes.flatMap(({ id, defaultOption, needsWall, defaultWalls }) => {
    if (defaultOption === null) return []
    const pick: DesignPick = {
      option: defaultOption,
      ...(needsWall && { walls: [...defaultWalls] }),
    }
    return [[id, pick] as const]
  })
  return Object.fromEntries(picks)
}

/**
 * The option of a change that applies, and its walls. What the room has already is passed over, unless
 * `force` is on: after a change of class, the finish that the design confirmed must be set again.
 */
export function picked(
  change: DesignChange,
  picks: DesignPicks,
  force = false,
): { option: DesignOption; walls: string[] } | null {
  const { id, options, same, needsWall } = change
  const [first] = options
  if (force && same && !needsWall && first) return { option: first, walls: [] }

  const pick = Object.hasOwn(picks, id) ? picks[id] : undefined
  if (!pick || same) return null

  const option = options.find((candidate) => candidate.id === pick.option)
  const walls = [...new Set(pick.walls)]
  if (!option || (option.same && !force) || (needsWall && walls.length === 0)) return null
  return { option, walls }
}

export function applyDesignChanges(
  finish: RoomFinish,
  changes: readonly DesignChange[],
  picks: DesignPicks,
): RoomFinish {
  const ordered = changes.toSorted(
    (a, b) => DESIGN_APPLY_ORDER[a.field] - DESIGN_APPLY_ORDER[b.field],
  )
  let applied: RoomFinish = { ...finish }
  let force = false
  for (const change of ordered) {
    const choice = picked(change, picks, force)
    if (!choice) continue

    const { patch } = choice.option
    if (patch.field === 'segment') force = patch.base !== null
    applied = patched(applied, patch, choice.walls)
  }
  return applied
}

function patched(finish: RoomFinish, patch: DesignPatch, wallIds: readonly string[]): RoomFinish {
  const { walls, floor } = finish
  switch (patch.field) {
    case 'segment':
      return { ...(patch.base ? renewed(finish, patch.base) : finish), segment: patch.segment }
    case 'walls': {
      const { kind, tile } = patch
      return { ...finish, walls: tile ? { kind, tile } : { kind, ...tiledBand(walls) } }
    }
    case 'wallsZone': {
      const kind = walls.kind === 'tile' ? 'paint' : walls.kind
      return { ...finish, walls: { kind, tile: patch.tile, tileZone: patch.zone } }
    }
    case 'floor': {
      const { tile: _, ...rest } = floor
      const { kind, tile } = patch
      return { ...finish, floor: { ...rest, kind, ...(tile && { tile }) } }
    }
    case 'ceiling':
      return { ...finish, ceiling: { kind: patch.kind } }
    case 'accent': {
      // An accent without tiles of its own leaves an apron where it is.
      const { wall } = patch
      return withWalls(finish, wallIds, (now) =>
        wall.tile ? wall : { ...wall, ...tiledBand(now) },
      )
    }
    case 'apron': {
      const { tile, zone } = patch
      return withWalls(finish, wallIds, (now) => ({
        kind: (now ?? walls).kind,
        tile,
        tileZone: zone,
      }))
    }
  }
}

/** The whole finish of another class. What was counted and marked in the room stays. */
function renewed({ electrical, corners90At }: RoomFinish, base: RoomFinish): RoomFinish {
  return {
    ...base,
    ...(electrical && { electrical }),
    ...(corners90At && { corners90At }),
  }
}

function tiledBand(wall: WallFinish | undefined): Pick<WallFinish, 'tile' | 'tileZone'> {
  const { tile, tileZone } = wall ?? {}
  return tile && tileZone ? { tile, tileZone } : {}
}

/** `finishOf` gets the wall's own finish, if it has one. */
function withWalls(
  finish: RoomFinish,
  wallIds: readonly string[],
  finishOf: (now: WallFinish | undefined) => WallFinish,
): RoomFinish {
  const overrides = new Map(Object.entries(finish.wallOverrides ?? {}))
  for (const wallId of wallIds) overrides.set(wallId, finishOf(overrides.get(wallId)))
  return { ...finish, wallOverrides: Object.fromEntries(overrides) }
}
