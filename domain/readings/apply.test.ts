/*
 * Runs picked options through `applyDesignChanges` and compares the resulting finish. The helper
 * `applied` derives the changes from a partial finish and a reading, then lays the case's own
 * picks over the default ones, so a case names only what matters to it. Changes take effect by
 * field, not in the order of the picks: class first, then the room's walls, accents and aprons
 * last. The cases about bands and aprons show what each step keeps from the one before.
 */
import { describe, expect, it } from 'vitest'
import { defaultRoomFinish } from '../estimate/finishes.ts'
import type { DesignAccent, DesignRoomReading } from '../records/design-readings.ts'
import type { RoomFinish, WallFinish } from '../records/finishes.ts'
import { applyDesignChanges, type DesignPicks, defaultDesignPicks } from './apply.ts'
import {
  accent,
  band,
  changesOf,
  guess,
  PRESETS,
  paintedFinish,
  smallTile,
  sure,
} from './test-designs.ts'

const tile = PRESETS.standard.defaultTile.wall
/**
 * Both zones repeat the numbers given to `band` in the cases below; change them together.
 */
const APRON = { bottomMm: 850, topMm: 1450 }
const LOW = { bottomMm: 0, topMm: 1500 }

/** The finish after a reading whose new and sure options are picked, and `picks` besides. */
function applied(
  finish: Partial<RoomFinish>,
  reading: Partial<DesignRoomReading>,
  picks: DesignPicks = {},
): RoomFinish {
  const changes = changesOf(finish, reading)
  const before = { ...paintedFinish, ...finish }
  // The spread works by change id, so a case's pick replaces the default one whole, its walls
  // included.
  return applyDesignChanges(before, changes, { ...defaultDesignPicks(changes), ...picks })
}

describe('applying a design', () => {
  it('changes nothing without picks, and passes over those that name nothing', () => {
    const changes = changesOf({}, { ceiling: { kind: sure('drywall') } })
    const none = applyDesignChanges(paintedFinish, changes, {})
    expect(none).toEqual(paintedFinish)
    // Even with nothing to apply the caller gets a new object, though its nested parts are shared
    // with the old finish.
    expect(none).not.toBe(paintedFinish)
    // The ceiling has one option, so "ceiling#2" finds none. Picks are looked up from the changes,
    // so an id without a change is never read.
    const wrong = { ceiling: { option: 'ceiling#2' }, walls: { option: 'walls#1' } }
    expect(applyDesignChanges(paintedFinish, changes, wrong)).toEqual(paintedFinish)
  })

  // A new kind without tiles keeps the old tile only together with its zone; a wall tiled in full
  // has no zone and loses the tile. A new zone keeps the wall's kind, except that full tiling
  // turns into paint above the band. With wallpaper and a zone at once, the kind is set first and
  // the band is then added to it.
  it.each<[string, WallFinish, Partial<DesignRoomReading['walls']>, WallFinish]>([
    [
      'tiles in full',
      { kind: 'paint', tile: smallTile, tileZone: LOW },
      { kind: sure('tile') },
      { kind: 'tile', tile: smallTile },
    ],
    [
      'paint above a band that stays',
      { kind: 'decor', tile, tileZone: LOW },
      { kind: sure('paint') },
      { kind: 'paint', tile, tileZone: LOW },
    ],
    ['paint instead of tiles', { kind: 'tile', tile }, { kind: sure('paint') }, { kind: 'paint' }],
    [
      'a band with paint above it',
      { kind: 'tile', tile },
      { zone: band('all', 0, 1500) },
      { kind: 'paint', tile, tileZone: LOW },
    ],
    [
      'a band under new wallpaper',
      { kind: 'tile', tile },
      { kind: sure('wallpaper'), zone: band('all', 0, 1500) },
      { kind: 'wallpaper', tile, tileZone: LOW },
    ],
  ])('gives the walls %s', (_, walls, reading, expected) => {
    expect(applied({ walls }, { walls: { accents: [], ...reading } }).walls).toEqual(expected)
  })

  // The old tile must go with the old floor kind, while `base` and `warm` are carried over.
  it('lays another floor on the same base', () => {
    const floor = { kind: 'tile', tile, base: 'screed', warm: 'on' } as const
    const reading = { floor: { kind: sure('parquet') } }
    expect(applied({ floor }, reading).floor).toEqual({
      kind: 'parquet',
      base: 'screed',
      warm: 'on',
    })
  })

  it('waits until walls are chosen for an accent or an apron', () => {
    const reading = { walls: { accents: [accent({})] } }
    expect(applied({}, reading)).toEqual(paintedFinish)
    // The repeated "a" is dropped by a set. "constructor" is also a name that plain objects
    // inherit; overrides are looked up in a `Map`, so it finds no earlier finish there.
    const picks = { 'accent:1': { option: 'accent:1#1', walls: ['a', 'b', 'a', 'constructor'] } }
    const { wallOverrides } = applied({}, reading, picks)
    const decor = { kind: 'decor' }
    expect(wallOverrides).toEqual({ a: decor, b: decor, constructor: decor })
  })

  // Wall "a" is already decor when the apron reads its kind. Wall "b" has no finish of its own, so
  // the apron takes the kind of the room's walls, paint.
  it('puts an apron onto the accent that the wall has just got', () => {
    const walls = { zone: band('apron', 850, 1450), accents: [accent({})] }
    const { wallOverrides } = applied(
      {},
      { walls },
      {
        apron: { option: 'apron#1', walls: ['a', 'b'] },
        'accent:1': { option: 'accent:1#1', walls: ['a'] },
      },
    )
    expect(wallOverrides).toEqual({
      a: { kind: 'decor', tile, tileZone: APRON },
      b: { kind: 'paint', tile, tileZone: APRON },
    })
  })

  // Wall "a" has both a tile and a zone, which pass to an accent without tiles. Wall "b" has no
  // zone, so its tile goes. A tiled accent replaces either wall whole.
  it('keeps an apron on a wall that becomes an accent, unless the accent is tiled', () => {
    const wallOverrides: Record<string, WallFinish> = {
      a: { kind: 'paint', tile: smallTile, tileZone: APRON },
      b: { kind: 'tile', tile: smallTile },
    }
    const picks = { 'accent:1': { option: 'accent:1#1', walls: ['a', 'b'] } }
    // Each call can start from the same `wallOverrides`, since applying builds a new record and
    // leaves this one as it was.
    const overridesWith = (fields: Partial<DesignAccent>) =>
      applied({ wallOverrides }, { walls: { accents: [accent(fields)] } }, picks).wallOverrides

    expect(overridesWith({ kind: 'decor' })).toEqual({
      a: { kind: 'decor', tile: smallTile, tileZone: APRON },
      b: { kind: 'decor' },
    })
    const stone = { material: 'stone', confidence: 'sure' } as const
    // Apart from the material, the expected tile is the standard preset's, not the `smallTile`
    // that was on these walls.
    const stoneWall = { kind: 'tile', tile: { ...tile, material: 'stone' } }
    expect(overridesWith({ kind: 'tile', tile: stone })).toEqual({ a: stoneWall, b: stoneWall })
  })

  it('takes the whole finish of another class, with what the design confirms and the room needs', () => {
    // The null finish stands for a room where nobody has chosen one, so the class option brings a
    // whole base finish. A guess gets no default pick when it is new; the laminate is set again
    // because it matches the finish before the change of class.
    const changes = changesOf(null, {
      segment: { ...sure('elite'), reason: '' },
      floor: { kind: guess('laminate') },
    })
    const room: RoomFinish = {
      ...paintedFinish,
      wallOverrides: { a: { kind: 'decor' } },
      electrical: { sockets: 9 },
      corners90At: ['a'],
    }
    const elite = defaultRoomFinish({ id: 'r', name: 'Комната', walls: [] }, 'elite', PRESETS.elite)
    // If elite rooms had laminate by default, the next expectation would pass without showing that
    // the floor was set again.
    expect(elite.floor.kind).not.toBe('laminate')
    // The accent on wall "a" is not carried into the new class, but the sockets and marked corners
    // are.
    expect(applyDesignChanges(room, changes, defaultDesignPicks(changes))).toEqual({
      ...elite,
      segment: 'elite',
      floor: { ...elite.floor, kind: 'laminate' },
      electrical: { sockets: 9 },
      corners90At: ['a'],
    })
  })

  // Here the class option has no base finish, so nothing is forced: the floor and the other parts
  // stay as they were, without elite defaults.
  it('changes only the class of a room whose finish was chosen', () => {
    const reading = {
      segment: { ...sure('elite'), reason: '' },
      floor: { kind: sure('laminate') },
    }
    expect(applied({}, reading)).toEqual({ ...paintedFinish, segment: 'elite' })
  })
})
