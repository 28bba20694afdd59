/*
 * Tests the wall geometry behind dragging: conversion between wall and elevation frames, the box
 * an element would take at a handle point, the obstacles of a wall and the element a touch means.
 * Each case builds a room with `hall`, solves it and feeds both to the functions. Elements get the
 * ids e0, e1 and so on by their place in the list, which the expectations rely on.
 */
import { describe, expect, it } from 'vitest'
import type { Room } from '../../records/room.ts'
import { solveRoom } from '../../room/solver.ts'
import { hall } from '../../room/test-rooms.ts'
import {
  elementBox,
  elevationToWall,
  hitElevation,
  wallObstacles,
  wallSize,
  wallToElevation,
} from './wall-coordinates.ts'

describe('frames of a wall', () => {
  const room = hall()
  const solved = solveRoom(room)

  it('measures the wall, 2700 high when nobody measured the height', () => {
    const { ceilingHeight: _, ...unmeasured } = room
    expect(wallSize(unmeasured, solved, 'w0')).toEqual({ length: 4000, height: 2700 })
    expect(wallSize(room, solved, 'x')).toBeNull()
  })

  it('goes to the elevation and back', () => {
    const size = { length: 4000, height: 2500 }
    expect(wallToElevation(size, { u: 700, z: 0 })).toEqual({ x: 700, y: 2500 })
    expect(elevationToWall(size, { x: 700, y: 2500 })).toEqual({ u: 700, z: 0 })
  })
})

describe('elementBox', () => {
  it('never starts below the floor nor before the wall', () => {
    const room = hall([{ type: 'socket' }])
    // The clamp holds the handle, not the box: u −50 becomes 0, and an 80 mm socket centred there
    // spans −40 to 40. The low z of 10 is raised so that the box rests on the floor.
    const box = elementBox(room, solveRoom(room), room.elements![0]!, { u: -50, z: 10 })
    expect(box).toEqual({ u0: -40, u1: 40, z0: 0, z1: 80 })
  })
})

describe('wallObstacles', () => {
  it('counts what stands on the wall, but not what only a photo shows', () => {
    const window = { type: 'window', source: { kind: 'photo_ai' } } as const
    // The door drops out because it stands on w1, the first window because its photo source is
    // unconfirmed. Pipe and socket are no obstacles.
    const room = hall([
      { type: 'vent' },
      { type: 'riser' },
      { type: 'heating_pipe' },
      { type: 'socket' },
      { type: 'door', wallId: 'w1' },
      window,
      { ...window, confirmed: true },
    ])
    expect(wallObstacles(room, solveRoom(room), 'w0').map(({ id, kind }) => [id, kind])).toEqual([
      ['e0', 'box'],
      ['e1', 'box'],
      ['e6', 'window'],
    ])
  })
})

describe('hitElevation', () => {
  const hit = (room: Room, u: number, z: number, reach: number) =>
    hitElevation(room, solveRoom(room), 'w0', { u, z }, reach)

  it('prefers points to fixtures, small to large, earlier to later', () => {
    const room = hall([
      { type: 'plumbing', offset: 1000, elevation: 550 },
      { type: 'socket', offset: 1000, elevation: 550, gang: 3 },
      { type: 'socket', offset: 1000, elevation: 550 },
      { type: 'socket', offset: 1000, elevation: 550 },
    ])
    // e2 and e3 tie in rank and area, so the earlier stays; e1 loses by its larger area.
    expect(hit(room, 1000, 550, 0)?.elementId).toBe('e2')
    // A single socket ends at 1040, so with no reach only the triple one is touched.
    expect(hit(room, 1100, 550, 0)?.elementId).toBe('e1')
    expect(hit(room, 1000, 700, 50)).toBeNull()
  })

  it('hits a thin strip within 40 mm of its middle line, and its ends', () => {
    // The strip is 20 high, so its middle is at 2010 and the hit zone ends at 2050.
    const strip = (width: number) => hall([{ type: 'led', offset: 500, width, elevation: 2000 }])
    expect(hit(strip(300), 650, 2050, 0)).toEqual({ elementId: 'e0', part: 'body' })
    expect(hit(strip(300), 650, 2051, 0)).toBeNull()
    expect(hit(strip(300), 525, 2010, 10)?.part).toBe('start')
    expect(hit(strip(300), 790, 2010, 10)?.part).toBe('end')
    // The end zone is capped at a third of the width, here 20, so 25 from the start is already the
    // body.
    expect(hit(strip(60), 525, 2010, 10)?.part).toBe('body')
  })
})
