/*
 * Checks the worktop layout and the gas alarm's spot on one test room, whose first wall w0 is 4000
 * long. Each case puts its own elements into that room, has it analysed and wraps it in a fresh
 * RoomPlacer, so cases share no proposals. The layout cases also pass a finish, since tiles on a
 * wall can decide where the worktop runs. Expected numbers follow from the clearances and search
 * orders of the tested functions, so a changed constant there shows up here.
 */
import { describe, expect, it } from 'vitest'
import { defaultRoomFinish } from '../../estimate/finishes.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { RoomFinish, TileZone } from '../../records/finishes.ts'
import type { WallElement } from '../../records/room.ts'
import { PROPOSAL_CATEGORIES } from '../../records/tech-plan-exchange.ts'
import { analyzeRoom } from '../../room/analysis.ts'
import { hall } from '../../room/test-rooms.ts'
import { gasAlarmSpot } from './gas-alarm.ts'
import { kitchenLayout } from './kitchen-layout.ts'
import { RoomPlacer } from './placer.ts'
import { plainSocket } from './points.ts'

const plain = defaultRoomFinish(hall(), 'standard', SEGMENT_PRESETS.standard)
const tile = SEGMENT_PRESETS.standard.defaultTile.wall

/** Tiles in this band of the second wall. */
const withTiles = (tileZone: TileZone): RoomFinish => ({
  ...plain,
  wallOverrides: { w1: { kind: 'paint', tile, tileZone } },
})

/**
 * Allows proposals of every category, so a refusal can come only from the geometry.
 */
function placerOf(...things: (Partial<WallElement> & Pick<WallElement, 'type'>)[]): RoomPlacer {
  return new RoomPlacer('r', analyzeRoom(hall(things)), new Set(PROPOSAL_CATEGORIES))
}

/**
 * The literal types kept by "as const" let the object be passed as a wall element.
 */
const sink = { type: 'plumbing', fixture: 'kitchen_sink', offset: 2500 } as const
const box = { type: 'box', offset: 3600, width: 400 } as const

describe('kitchenLayout', () => {
  // The free span is 0–3600. The sink has 2500 on its left and 1100 on its right, so the fridge
  // takes the left end and the stove stands 1000 to the left of the sink. The dishwasher would
  // first go to 1900, but that is only 400 from the stove, so it gets 3100.
  it('puts the fridge far from the sink and the stove between them', () => {
    expect(kitchenLayout(placerOf(sink, box), plain, true)).toMatchObject({
      wall: { id: 'w0' },
      counterZ: 1100,
      apronTop: 1450,
      sinkU: 2500,
      fridgeU: 300,
      stoveU: 1500,
      dishwasherU: 3100,
      ca: 600,
      cb: 3600,
    })
    expect(kitchenLayout(placerOf(sink, box), plain, false)?.dishwasherU).toBeNull()
  })

  // The riser ends the span at 3890, so the search starts at 1945 and moves in steps of 50. At
  // 1395 the stove is the first to clear the dishwasher at 2000 by 600.
  it('starts from the middle of a wall without a sink, beside what stands there', () => {
    const dishwasher = { type: 'plumbing', fixture: 'dishwasher', offset: 2000 } as const
    const riser = { type: 'riser', offset: 3890 } as const
    const layout = kitchenLayout(placerOf(riser, dishwasher), plain, true)
    expect(layout).toMatchObject({ sinkU: null, stoveU: 1395, dishwasherU: 2000 })
  })

  // Tiles from 500 are no apron, so the sink's wall w0 wins. The others move the worktop to w1,
  // with sockets 250 above the tiles' lower edge, held within 1000–1200: 950 becomes 1000 and 1250
  // becomes 1200.
  it.each([
    [500, 'w0', 1100],
    [700, 'w1', 1000],
    [850, 'w1', 1100],
    [1000, 'w1', 1200],
  ])('takes tiles from %s mm for an apron, or not', (bottomMm, wallId, counterZ) => {
    const layout = kitchenLayout(placerOf(sink), withTiles({ bottomMm, topMm: 1500 }), false)
    expect(layout).toMatchObject({ wall: { id: wallId }, counterZ })
  })

  it('needs 1200 mm of free wall', () => {
    const upTo = (offset: number) => placerOf(sink, { type: 'door', offset, width: 4000 - offset })
    expect(kitchenLayout(upTo(1199), plain, false)).toBeNull()
    expect(kitchenLayout(upTo(1200), plain, false)).not.toBeNull()
  })
})

describe('gasAlarmSpot', () => {
  const stove = { type: 'socket', dedicatedLine: 'stove', offset: 1500, elevation: 600 } as const
  // The elements go in twice, because the spot is worked out from both the placer and the room's
  // own record.
  const spotOf = (...things: Parameters<typeof placerOf>) =>
    gasAlarmSpot(placerOf(...things), plainSocket(1), { avoid: [] }, hall(things))

  // The height is 2700 less 300. Without a sink, 500 is exactly 1000 from the stove; a sink at 700
  // is too near to it, so 2500 is next. The window then bars 2100–4000, and the alarm moves to
  // another wall.
  it('is high on the wall, off the stove, the sink and windows', () => {
    expect(spotOf(stove)).toEqual({ wallId: 'w0', u: 500, z: 2400 })
    expect(spotOf(stove, { ...sink, offset: 700 })).toEqual({ wallId: 'w0', u: 2500, z: 2400 })
    const window = { type: 'window', offset: 2600, width: 900 } as const
    expect(spotOf(stove, { ...sink, offset: 700 }, window)?.wallId).toBe('w3')
  })

  it('is near the middle of a quiet wall without gas appliances', () => {
    expect(spotOf()).toEqual({ wallId: 'w0', u: 2000, z: 2400 })
  })
})
