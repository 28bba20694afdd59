// How many lights a room needs for the illuminance that СП 52.13330 asks of its kind.

import type { CeilingLightKind, RoomKind } from '../../records/room.ts'

/** Lux on the floor. */
export const CEILING_LUX: Readonly<Record<RoomKind, number>> = {
  kitchen: 150,
  living: 150,
  bedroom: 150,
  other: 150,
  hall: 50,
  corridor: 50,
  bathroom: 50,
  toilet: 50,
  balcony: 50,
}

/** Lumens of one light. */
export const CEILING_LUMENS: Readonly<Record<CeilingLightKind, number>> = {
  spot: 600,
  chandelier: 3000,
  pendant: 3000,
  track: 600,
  panel: 3000,
}

/** The share of the light that reaches the floor. */
export const LIGHT_UTILIZATION = 0.5
/** The share that is left when lamps have aged and gathered dust. */
export const LIGHT_MAINTENANCE = 0.8

/** Lumens that lamps must give for this illuminance. */
export function lumensByLux(lux: number, areaM2: number): number {
  return (lux * areaM2) / (LIGHT_UTILIZATION * LIGHT_MAINTENANCE)
}

/** Lights of `lumens` each for an illuminance: 10 m² at 150 lux take 7 spots of 600 lm. */
export function lightsByLux(lux: number, areaM2: number, lumens: number): number {
  return areaM2 > 0 && lumens > 0 ? lightsFor(lumensByLux(lux, areaM2), lumens) : 0
}

/** Whole lights; the noise of floating-point numbers adds none. */
export function lightsFor(neededLumens: number, lumens: number): number {
  return Math.max(0, Math.ceil(neededLumens / lumens - 1e-9))
}
