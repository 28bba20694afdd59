/*
 * Checks the pipe lengths from riser or flat inlet to each fixture, for both plumbing systems, and
 * their text form. Most cases go through a helper that builds a one-room project and keeps only
 * the lengths and the common main. Each list of lengths holds the two water outlets first and the
 * sewer last.
 */
import { describe, expect, it } from 'vitest'
import type { Room, WallElement } from '../../records/room.ts'
import { hall } from '../../room/test-rooms.ts'
import { outletPipeText, roomBranches } from './branches.ts'
import type { PlumbingSystem } from './fixtures.ts'

/** Its middle stands at 250 mm. */
const riser = { type: 'riser', offset: 200, width: 100 } as const

function branchesOf(
  elements: Parameters<typeof hall>[0],
  system: PlumbingSystem = 'tee',
  fields: Partial<Room> = {},
) {
  const { branches, main } = roomBranches({ id: 'p', room: hall(elements, fields) }, system)
  return { lengths: branches.map(({ outlets }) => outlets.map(({ lengthM }) => lengthM)), main }
}

describe('roomBranches', () => {
  it('measures from the riser along the walls', () => {
    const elements = [riser, { type: 'plumbing', offset: 1750 } as const]
    // With tees the room shares a main and the branches are short; with manifolds there is no
    // main, so each water pipe grows from 0.8 to 2.4 m. The sewer stays at 2 m.
    expect(branchesOf(elements)).toEqual({
      lengths: [[0.8, 0.8, 2]],
      main: { roomId: 'p', coldM: 1.8, hotM: 1.8 },
    })
    expect(branchesOf(elements, 'collector')).toEqual({ lengths: [[2.4, 2.4, 2]], main: null })
  })

  // Taken as it stands, an offset of 15000 mm would put the fixture more than 14 m from the riser;
  // 4.1 m shows that it is held to the wall.
  it.each<[string, Partial<WallElement>, number]>([
    ['the shorter way round', { wallId: 'w3', offset: 2000 }, 1.6],
    ['no farther than its wall reaches', { offset: 15000 }, 4.1],
  ])('goes %s', (_, place, mainM) => {
    const { main } = branchesOf([riser, { type: 'plumbing', ...place }])
    expect(main?.coldM).toBe(mainM)
  })

  it.each([
    ['a dry room', 'living', 'tee', [5, 5, 4]],
    ['a dry room with manifolds', 'living', 'collector', [6.5, 6.5, 4]],
    ['a bathroom with manifolds', 'bathroom', 'collector', [3.3, 3.3, 1.5]],
  ] as const)('takes typical lengths without a riser in %s', (_, kind, system, lengths) => {
    // Neither riser can be measured from: one carries gas, the other has no offset. That leaves
    // typical lengths and no main.
    const gas = { type: 'riser', medium: 'gas', offset: 0 } as const
    const unmeasured = { type: 'riser' } as const
    const found = branchesOf([gas, unmeasured, { type: 'plumbing' }], system, { kind })
    expect(found).toEqual({ lengths: [lengths], main: null })
  })

  it('leads water from manifolds by the routes of the marked inlet, the sewer to the riser', () => {
    const elements = [riser, { type: 'plumbing', offset: 1750 } as const]
    const project = { id: 'p', room: hall(elements) }
    // The way from the inlet is looked up by element id, here that of the fixture, which is last
    // in the list. Only manifolds use it, as 21.84 rounded to 21.8; the lengths with tees stay as
    // they are without it.
    const inletMetres = new Map([[project.room.elements!.at(-1)!.id, 21.84]])
    const lengths = (system: PlumbingSystem) =>
      roomBranches(project, system, inletMetres).branches[0]!.outlets.map(({ lengthM }) => lengthM)
    expect(lengths('collector')).toEqual([21.8, 21.8, 2])
    expect(lengths('tee')).toEqual([0.8, 0.8, 2])
  })

  // Unlike the electrical points, which count even when unconfirmed, such a fixture yields no
  // branch, and no main either, although the riser is there.
  it('leaves out what was only read from a photo', () => {
    const photo = { type: 'plumbing', source: { kind: 'photo_ai' } } as const
    expect(branchesOf([riser, photo])).toEqual({ lengths: [], main: null })
  })
})

it('writes a branch as its pipe and length', () => {
  // The label comes from the pipe, not from the outlet's diameter, and the decimal sign is a
  // comma.
  const outlet = { role: 'cold', diameter: 20, pipe: 'ppr20', lengthM: 0.8 } as const
  expect(outletPipeText(outlet)).toBe('ППР 20 — 0,8 м')
})
