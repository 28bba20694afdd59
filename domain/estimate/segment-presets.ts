// What each quality class includes unless a brigade decides otherwise.

import type { Segment, SegmentPreset, TileMaterial, TileSpec } from '../records/segments.ts'

export const SEGMENT_PRESETS: Record<Segment, SegmentPreset> = {
  economy: {
    priceFactor: 1,
    outputFactor: 1.15,
    plaster: { kind: 'rule', thicknessMm: 8 },
    paintPrep: 'Q2',
    wallpaperPrep: 'Q2',
    reinforce: false,
    paintCoats: 2,
    corners90: 'none',
    tileAdhesive: { wall: 'C0', floor: 'C1' },
    levelingSystem: false,
    floorBase: 'local',
    floorBaseFinish: false,
    warmFloor: 'none',
    electrical: { density: 0.55 },
    defaultWallFinish: { dry: 'wallpaper' },
    defaultFloor: { dry: 'linoleum', wet: 'tile' },
    defaultTile: { wall: tile('ceramic', 200, 300), floor: tile('ceramic', 300, 300) },
  },
  standard: {
    priceFactor: 1,
    outputFactor: 1,
    plaster: { kind: 'beacons', thicknessMm: 15 },
    paintPrep: 'Q3',
    wallpaperPrep: 'Q2',
    reinforce: false,
    paintCoats: 2,
    corners90: 'wet_kitchen',
    tileAdhesive: { wall: 'C1T', floor: 'C2' },
    levelingSystem: false,
    floorBase: 'self_level',
    floorBaseFinish: false,
    warmFloor: 'none',
    electrical: { density: 0.9 },
    defaultWallFinish: { dry: 'wallpaper' },
    defaultFloor: { dry: 'laminate', wet: 'tile' },
    defaultTile: { wall: tile('ceramic', 300, 600), floor: tile('porcelain', 600, 600) },
  },
  comfort: {
    priceFactor: 1,
    outputFactor: 0.8,
    plaster: { kind: 'beacons_geometry', thicknessMm: 18 },
    paintPrep: 'Q3',
    wallpaperPrep: 'Q3',
    reinforce: true,
    paintCoats: 2,
    corners90: 'all',
    tileAdhesive: { wall: 'C2TE', floor: 'C2TE' },
    levelingSystem: false,
    floorBase: 'self_level',
    floorBaseFinish: false,
    warmFloor: 'wet_kitchen',
    electrical: { density: 1.35 },
    defaultWallFinish: { dry: 'paint' },
    defaultFloor: { dry: 'spc', wet: 'tile' },
    defaultTile: { wall: tile('porcelain', 600, 600), floor: tile('porcelain', 600, 1200) },
  },
  elite: {
    priceFactor: 1,
    outputFactor: 0.6,
    plaster: { kind: 'high', thicknessMm: 22 },
    paintPrep: 'Q4',
    wallpaperPrep: 'Q3',
    reinforce: true,
    paintCoats: 3,
    corners90: 'all',
    tileAdhesive: { wall: 'C2TE_S1', floor: 'C2TE_S1' },
    levelingSystem: true,
    floorBase: 'screed',
    floorBaseFinish: true,
    warmFloor: 'multi',
    electrical: { density: 2.1 },
    defaultWallFinish: { dry: 'paint' },
    defaultFloor: { dry: 'engineered', wet: 'tile' },
    defaultTile: { wall: tile('porcelain', 600, 1200), floor: tile('porcelain', 1200, 1200) },
  },
}

/** The power of an LED strip. */
export const LED_WATTS_PER_M: Record<Segment, number> = {
  economy: 4.8,
  standard: 9.6,
  comfort: 14.4,
  elite: 14.4,
}

function tile(material: TileMaterial, widthMm: number, heightMm: number): TileSpec {
  return { material, widthMm, heightMm, layout: 'straight' }
}
