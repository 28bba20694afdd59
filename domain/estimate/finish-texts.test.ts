import { describe, expect, it } from 'vitest'
import type { RoomFinish } from '../records/finishes.ts'
import type { TileSpec } from '../records/segments.ts'
import { cornerWallPair, cornerWalls, finishSummary, qualitySnapshot } from './finish-texts.ts'
import { APRON_ZONE, LOW_TILE_ZONE } from './finishes.ts'
import { SEGMENT_PRESETS } from './segment-presets.ts'
import { segmentIncludes } from './segment-texts.ts'

const tile: TileSpec = { material: 'ceramic', widthMm: 200, heightMm: 300, layout: 'straight' }

const painted: RoomFinish = {
  walls: { kind: 'paint' },
  floor: { kind: 'laminate', base: 'auto', warm: 'auto' },
  ceiling: { kind: 'stretch' },
  corners90: 'auto',
  waterproofing: 'auto',
}

const apron = { kind: 'paint', tile, tileZone: APRON_ZONE } as const
const lowTiles = { kind: 'paint', tile, tileZone: LOW_TILE_ZONE } as const

describe('finishSummary', () => {
  it.each<[string, Partial<RoomFinish>, string]>([
    ['plain walls', {}, 'Стены — покраска, пол — ламинат, потолок — натяжной'],
    [
      'an apron and a papered wall',
      { wallOverrides: { a: apron, b: { kind: 'wallpaper' } } },
      'Стены — покраска, фартук — плитка 20×30, одна стена — обои, пол — ламинат, потолок — натяжной',
    ],
    [
      'walls finished alike, told together',
      { wallOverrides: { a: lowTiles, b: { kind: 'none' }, c: lowTiles } },
      'Стены — покраска, 2 стены до 1,5 м — плитка 20×30, одна стена — без отделки, пол — ламинат, потолок — натяжной',
    ],
    [
      'a zone on a wall of another finish',
      { wallOverrides: { a: { ...apron, kind: 'wallpaper' } } },
      'Стены — покраска, одна стена — обои, фартук — плитка 20×30, пол — ламинат, потолок — натяжной',
    ],
    [
      'tiles everywhere',
      { walls: { kind: 'tile' }, floor: { ...painted.floor, kind: 'tile', tile } },
      'Стены — плитка, пол — плитка 20×30, потолок — натяжной',
    ],
    [
      'a zone on all walls',
      { walls: lowTiles },
      'Стены — покраска, до 1,5 м — плитка 20×30, пол — ламинат, потолок — натяжной',
    ],
  ])('tells %s', (_, change, summary) => {
    expect(finishSummary({ ...painted, ...change })).toBe(summary)
  })
})

describe('finish texts', () => {
  it('name a corner by its two walls', () => {
    expect(cornerWallPair(0, 4)).toBe('4–1')
    expect(cornerWallPair(0, 3)).toBe('3–1')
    expect(cornerWalls(2, 4)).toBe('стены 2–3')
  })

  it('sum up the project for its client', () => {
    const rooms = [{ id: 'r1', room: { id: 'r1', name: 'Спальня', walls: [] } }]
    const spec = { segment: 'economy', rooms: { r1: { ...painted, segment: 'elite' } } } as const
    expect(qualitySnapshot(spec, rooms, SEGMENT_PRESETS)).toEqual({
      segment: 'economy',
      label: 'Эконом',
      includes: segmentIncludes('economy', SEGMENT_PRESETS.economy),
      rooms: [{ roomId: 'r1', segment: 'elite', finishSummary: finishSummary(painted) }],
    })
  })
})
