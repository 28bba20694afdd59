/*
 * Checks how a tile read from a design is compared with other pages and with the current tile,
 * merged across pages and completed where the design shows only a part. Tiles from shown are
 * guesses that name only the fields given, and one current tile, ceramic 300×600 mm, serves as the
 * base.
 */
import { describe, expect, it } from 'vitest'
import type { DesignTile } from '../records/design-readings.ts'
import type { TileSpec } from '../records/segments.ts'
import { completeTile, mergeDesignTiles, tileMatches, tilesAgree } from './tiles.ts'

const shown = (fields: Omit<DesignTile, 'confidence'>): DesignTile => ({
  ...fields,
  confidence: 'guess',
})

const current: TileSpec = {
  material: 'ceramic',
  widthMm: 300,
  heightMm: 600,
  layout: 'straight',
  jointMm: 2,
}

describe('tiles of a design', () => {
  // A field that isn't shown contradicts nothing, and 600×300 is the same size as 300×600. The
  // diagonal layout tells the two checks apart: the other page shows no layout, so they agree, but
  // the current tile is laid straight.
  it.each([
    [undefined, true, true],
    [shown({ material: 'ceramic' }), true, true],
    [shown({ widthMm: 600, heightMm: 300 }), true, true],
    [shown({ widthMm: 600, heightMm: 600 }), false, false],
    [shown({ material: 'stone', widthMm: 300, heightMm: 600 }), false, false],
    [shown({ layout: 'diagonal' }), true, false],
  ])(
    '%j agrees with a page that shows ceramic 30×60: %s, is the current tile: %s',
    (tile, agrees, matches) => {
      expect(tilesAgree(tile, shown({ material: 'ceramic', widthMm: 300, heightMm: 600 }))).toBe(
        agrees,
      )
      expect(tileMatches(tile, current)).toBe(matches)
      expect(tileMatches(tile, undefined)).toBe(tile === undefined)
    },
  )

  it('are put together from what several pages show', () => {
    const first = shown({ layout: 'offset' })
    const second: DesignTile = {
      material: 'stone',
      widthMm: 600,
      heightMm: 300,
      confidence: 'sure',
    }
    // The sure tile keeps its fields, and only the layout it lacks comes from the first page.
    expect(mergeDesignTiles(first, second)).toEqual({ ...second, layout: 'offset' })
    expect(mergeDesignTiles(undefined, first)).toBe(first)
  })

  it('are completed from the current tile, with its joint while the material stays', () => {
    const size = { widthMm: 600, heightMm: 1200 }
    // The size is new but the material stays ceramic, so the joint of 2 mm is kept.
    expect(completeTile(shown(size), current, current)).toEqual({
      tile: { ...current, ...size },
      note: 'материал не виден — керамическая плитка, как сейчас',
    })
    // With stone the size and layout are carried over, but the joint isn't.
    expect(completeTile(shown({ material: 'stone' }), current, current)).toEqual({
      tile: { material: 'stone', widthMm: 300, heightMm: 600, layout: 'straight' },
      note: 'формат не виден — 30×60, как сейчас',
    })
  })
})
