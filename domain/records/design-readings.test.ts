/*
 * Parses small hand-built values to pin down the limits of the design reading schemas: half a tile
 * size, a band without height, malformed colour codes and lists one entry too long. Some cases
 * compare the exact text of the first issue, so rewording a message in a schema breaks them. The
 * last case covers a default that parsing fills in.
 */
import * as v from 'valibot'
import { describe, expect, it } from 'vitest'
import { DesignRefView } from './design-files.ts'
import { DesignColor, DesignRoomReading, DesignTile, DesignTileZone } from './design-readings.ts'

/**
 * Must stay valid by itself, since the refusal cases below change one field of it at a time.
 */
const room = {
  roomName: null,
  roomKind: null,
  walls: { accents: [] },
  floor: {},
  ceiling: {},
  colors: [],
  extras: [],
  notes: [],
}

describe('design readings', () => {
  it('take a tile with any part of its description, but not with half a size', () => {
    // A successful parse has no issues, so undefined means that the tile was taken.
    const refusal = (tile: object) =>
      v.safeParse(DesignTile, { ...tile, confidence: 'sure' }).issues?.[0].message
    expect(refusal({ material: 'stone' })).toBeUndefined()
    expect(refusal({ widthMm: 600, heightMm: 50 })).toBeUndefined()
    expect(refusal({ widthMm: 600 })).toBe('Формат плитки — обе стороны.')
    // 49 is just below DESIGN_TILE_MIN_MM, while the 50 above sits on the bound.
    expect(refusal({ widthMm: 600, heightMm: 49 })).toBeDefined()
  })

  it('take a tiled band only with its top above its bottom', () => {
    const band = { place: 'all', fromDrawing: true, confidence: 'guess' }
    const refusal = (bottomMm: number, topMm: number) =>
      v.safeParse(DesignTileZone, { ...band, bottomMm, topMm }).issues?.[0].message
    expect(refusal(0, 1)).toBeUndefined()
    // Both heights are in range, so only the strict comparison of the two can refuse them.
    expect(refusal(900, 900)).toBe('Верх зоны плитки выше низа.')
  })

  it.each([
    ['#A1B2C3', true],
    [null, true],
    ['#a1b2c3', false],
    ['A1B2C3', false],
  ])('take the colour %s: %s', (hex, taken) => {
    expect(v.is(DesignColor, { name: 'серый', hex, where: null })).toBe(taken)
  })

  it.each([
    ['an empty extra', { extras: [''] }],
    ['13 extras', { extras: Array(13).fill('ниша') }],
    ['9 notes', { notes: Array(9).fill('ниша') }],
    ['7 colours', { colors: Array(7).fill({ name: 'серый', hex: null, where: null }) }],
    [
      '5 accent walls',
      { walls: { accents: Array(5).fill({ kind: 'paint', where: '', confidence: 'sure' }) } },
    ],
  ])('refuse a room with %s', (_, fields) => {
    // Proves that the refusal on the next line comes from the replaced field.
    expect(v.is(DesignRoomReading, room)).toBe(true)
    expect(v.is(DesignRoomReading, { ...room, ...fields })).toBe(false)
  })

  it('read a file that names no changed rooms as one that changed none', () => {
    const file = {
      id: 'file',
      roomId: null,
      fileName: 'проект.pdf',
      contentType: 'application/pdf',
      bytes: 1,
      pageCount: null,
      pdfPages: null,
      status: 'pending',
      error: null,
      notice: null,
      model: null,
      pages: [],
      createdAt: '2026-03-01T10:00:00Z',
      updatedAt: '2026-03-01T10:00:00Z',
      appliedAt: null,
    }
    // Uses parse because v.is would only answer true or false, without the filled-in list.
    expect(v.parse(DesignRefView, file).appliedRooms).toEqual([])
  })
})
