import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { type ProjectSpec, RoomFinish, WallFinish } from '../records/finishes.ts'
import type { Room, RoomKind } from '../records/room.ts'
import {
  cornerPicked,
  cornersNeeded,
  defaultRoomFinish,
  effectiveRoomFinish,
  floorBaseOf,
  segmentOfRoom,
  warmFloorNeeded,
  waterproofingNeeded,
} from './finishes.ts'
import { SEGMENT_PRESETS } from './segment-presets.ts'

const { economy, standard, comfort, elite } = SEGMENT_PRESETS

function room(kind: RoomKind): Room {
  return { id: 'r1', name: 'Комната', kind, walls: [] }
}

const painted: RoomFinish = {
  walls: { kind: 'paint' },
  floor: { kind: 'laminate', base: 'auto', warm: 'auto' },
  ceiling: { kind: 'stretch' },
  corners90: 'auto',
  waterproofing: 'auto',
}

describe('defaultRoomFinish', () => {
  it.each([
    ['bathroom', 'economy', 'tile', 'tile', 'paint'],
    ['toilet', 'elite', 'tile', 'tile', 'stretch'],
    ['kitchen', 'economy', 'wallpaper', 'tile', 'paint'],
    ['kitchen', 'comfort', 'paint', 'tile', 'drywall'],
    ['hall', 'standard', 'wallpaper', 'tile', 'stretch'],
    ['balcony', 'elite', 'paint', 'tile', 'paint'],
    ['bedroom', 'comfort', 'paint', 'spc', 'drywall'],
  ] as const)('of a %s in %s', (kind, segment, walls, floor, ceiling) => {
    const finish = defaultRoomFinish(room(kind), segment, SEGMENT_PRESETS[segment])
    expect([finish.walls.kind, finish.floor.kind, finish.ceiling.kind]).toEqual([
      walls,
      floor,
      ceiling,
    ])
    expect(v.parse(RoomFinish, finish)).toEqual(finish)
  })
})

describe('effectiveRoomFinish', () => {
  const spec: ProjectSpec = {
    segment: 'comfort',
    rooms: { r1: { ...painted, segment: 'elite' }, r2: painted },
  }

  it('takes the stored finish and the class of the room, else of the project', () => {
    expect(effectiveRoomFinish(spec, { id: 'r1', room: room('bedroom') }, SEGMENT_PRESETS)).toEqual(
      {
        finish: { ...painted, segment: 'elite' },
        segment: 'elite',
        preset: elite,
        isDefault: false,
      },
    )
    expect(segmentOfRoom(spec, 'r2')).toBe('comfort')
    expect(segmentOfRoom(spec, null)).toBe('comfort')
    expect(segmentOfRoom(null, 'r1')).toBe('standard')
  })

  it('falls back to the default finish when the stored one is missing or damaged', () => {
    const damaged: unknown = { segment: 'comfort', rooms: { r1: { segment: 'luxury', walls: 7 } } }
    for (const id of ['r1', 'constructor', 'unknown']) {
      const projectRoom = { id, room: room('bedroom') }
      const found = effectiveRoomFinish(damaged as ProjectSpec, projectRoom, SEGMENT_PRESETS)
      expect(found).toEqual({
        finish: defaultRoomFinish(projectRoom.room, 'comfort', comfort),
        segment: 'comfort',
        preset: comfort,
        isDefault: true,
      })
    }
  })
})

describe('what a finish asks for', () => {
  it('trues corners by the class unless the room decides', () => {
    expect(cornersNeeded(painted, room('kitchen'), standard)).toBe(true)
    expect(cornersNeeded(painted, room('bedroom'), standard)).toBe(false)
    expect(cornersNeeded(painted, room('bedroom'), comfort)).toBe(true)
    expect(cornersNeeded(painted, room('balcony'), comfort)).toBe(false)
    expect(cornersNeeded({ ...painted, corners90: 'on' }, room('balcony'), economy)).toBe(true)
    expect(cornersNeeded({ ...painted, corners90: 'off' }, room('kitchen'), elite)).toBe(false)
  })

  it('trues every corner until some are picked', () => {
    expect(cornerPicked(painted, 'w1')).toBe(true)
    expect(cornerPicked({ ...painted, corners90At: ['w2'] }, 'w1')).toBe(false)
    expect(cornerPicked({ ...painted, corners90At: ['w2'] }, 'w2')).toBe(true)
  })

  it('heats floors by the class, and never a floor without covering', () => {
    const wet = { ...standard, warmFloor: 'wet' } as const
    const bare = { ...painted, floor: { kind: 'none', base: 'auto', warm: 'on' } } as const
    const chosen = { ...painted, floor: { ...painted.floor, warm: 'on' } } as const
    expect(warmFloorNeeded(painted, room('bathroom'), wet)).toBe(true)
    expect(warmFloorNeeded(painted, room('toilet'), wet)).toBe(false)
    expect(warmFloorNeeded(painted, room('bedroom'), elite)).toBe(true)
    expect(warmFloorNeeded(painted, room('balcony'), elite)).toBe(false)
    expect(warmFloorNeeded(chosen, room('balcony'), economy)).toBe(true)
    expect(warmFloorNeeded(bare, room('bathroom'), elite)).toBe(false)
  })

  it('adds a finishing layer to a screed only where the class has one', () => {
    const screed = { ...painted, floor: { ...painted.floor, base: 'screed' } } as const
    expect(floorBaseOf(painted, standard)).toEqual({ base: 'self_level', finish: false })
    expect(floorBaseOf(screed, standard)).toEqual({ base: 'screed', finish: false })
    expect(floorBaseOf(screed, elite)).toEqual({ base: 'screed', finish: true })
    const levelled = { ...painted, floor: { ...painted.floor, base: 'self_level' } } as const
    expect(floorBaseOf(levelled, elite)).toEqual({ base: 'self_level', finish: false })
  })

  it('waterproofs bathrooms and toilets unless told otherwise', () => {
    expect(waterproofingNeeded(painted, room('toilet'))).toBe(true)
    expect(waterproofingNeeded(painted, room('kitchen'))).toBe(false)
    expect(waterproofingNeeded({ ...painted, waterproofing: 'on' }, room('kitchen'))).toBe(true)
  })
})

describe('finish records', () => {
  const message = (schema: v.GenericSchema, value: unknown) =>
    v.safeParse(schema, value).issues?.[0]?.message

  it('refuse a tiled zone without a tile or upside down', () => {
    const zone = { bottomMm: 0, topMm: 1500 }
    expect(message(WallFinish, { kind: 'paint', tileZone: zone })).toBe(
      'Укажите плитку: материал, формат и раскладку.',
    )
    expect(message(WallFinish, { kind: 'paint', tileZone: { bottomMm: 900, topMm: 900 } })).toBe(
      'Верх зоны плитки должен быть выше низа.',
    )
  })

  it('refuse a tiled floor without a tile and more than 50 separate walls', () => {
    expect(message(RoomFinish, { ...painted, floor: { kind: 'tile' } })).toBe(
      'Укажите плитку для пола.',
    )
    const wallOverrides = Object.fromEntries(
      Array.from({ length: 51 }, (_, index) => [`w${index}`, painted.walls]),
    )
    expect(message(RoomFinish, { ...painted, wallOverrides })).toBe(
      'Не больше 50 стен с отдельной отделкой.',
    )
  })
})
