// Four small rooms that are known in full: a plain rectangle, a wet room, an L-shaped room with an
// inner corner, and one with gaps and an unconfirmed reading from a photo.

import { MODEL_VERSION, type Plan, type Room } from '../records/room.ts'

/**
 * The walls close exactly, 3200 against 3200 and 2800 against 2800. The vent ends at 2300 + 500 =
 * 2800, right in the far corner of its wall, and the radiator's top at 620 stays below the
 * window's 850. Moving or resizing one of these changes that fit.
 */
export const sampleKitchen: Room = {
  id: 'kitchen',
  name: 'Кухня',
  kind: 'kitchen',
  ceilingHeight: 2700,
  walls: [
    { id: 'k1', length: 3200 },
    { id: 'k2', length: 2800 },
    { id: 'k3', length: 3200 },
    { id: 'k4', length: 2800 },
  ],
  elements: [
    {
      id: 'k-window',
      type: 'window',
      wallId: 'k1',
      offset: 900,
      width: 1400,
      height: 1450,
      elevation: 850,
      depth: 300,
    },
    {
      id: 'k-radiator',
      type: 'radiator',
      wallId: 'k1',
      offset: 1000,
      width: 1200,
      height: 500,
      elevation: 120,
      depth: 100,
    },
    { id: 'k-riser', type: 'riser', wallId: 'k2', offset: 100, depth: 110 },
    { id: 'k-vent', type: 'vent', wallId: 'k2', offset: 2300, width: 500, depth: 400 },
    { id: 'k-door', type: 'door', wallId: 'k3', offset: 2200, width: 800, height: 2000 },
  ],
}

/**
 * The box begins at offset 0, so it stands in the corner shared with b4 and has one free side on
 * b1. It has no height of its own.
 */
export const sampleBathroom: Room = {
  id: 'bathroom',
  name: 'Санузел',
  kind: 'bathroom',
  ceilingHeight: 2500,
  walls: [
    { id: 'b1', length: 1700 },
    { id: 'b2', length: 1500 },
    { id: 'b3', length: 1700 },
    { id: 'b4', length: 1500 },
  ],
  elements: [
    { id: 'b-box', type: 'box', wallId: 'b1', offset: 0, width: 300, depth: 250 },
    { id: 'b-door', type: 'door', wallId: 'b3', offset: 900, width: 700, height: 2000 },
  ],
}

/**
 * The 270 after l3 is the inner corner; the others are left to be taken as right angles. The
 * outline closes because 1500 + 2500 = 4000 and 2000 + 1000 = 3000, so a change to one wall needs
 * a matching change in another.
 */
export const sampleLivingRoom: Room = {
  id: 'living',
  name: 'Гостиная',
  kind: 'living',
  ceilingHeight: 2700,
  walls: [
    { id: 'l1', length: 4000 },
    { id: 'l2', length: 2000 },
    { id: 'l3', length: 1500, angleToNext: 270 },
    { id: 'l4', length: 1000 },
    { id: 'l5', length: 2500 },
    { id: 'l6', length: 3000 },
  ],
  elements: [
    {
      id: 'l-window',
      type: 'window',
      wallId: 'l1',
      offset: 1200,
      width: 1500,
      height: 1500,
      elevation: 800,
      depth: 350,
    },
    {
      id: 'l-radiator',
      type: 'radiator',
      wallId: 'l1',
      offset: 1300,
      width: 1300,
      height: 550,
      elevation: 100,
      depth: 100,
    },
    {
      id: 'l-pipe',
      type: 'heating_pipe',
      wallId: 'l1',
      offset: 0,
      width: 1300,
      height: 25,
      elevation: 150,
    },
    { id: 'l-door', type: 'door', wallId: 'l5', offset: 300, width: 900, height: 2050 },
  ],
}

/**
 * The length of s3 can still be derived from the other three walls, but without a ceiling height
 * the wall areas have no value. The radiator lacks an offset.
 */
export const sampleBedroomIncomplete: Room = {
  id: 'bedroom',
  name: 'Спальня',
  kind: 'bedroom',
  walls: [
    { id: 's1', length: 3600 },
    { id: 's2', length: 3100 },
    { id: 's3' },
    { id: 's4', length: 3100 },
  ],
  elements: [
    { id: 's-window', type: 'window', wallId: 's1', offset: 1000, width: 1500, height: 1500 },
    { id: 's-radiator', type: 'radiator', wallId: 's1', width: 1000, height: 500 },
    {
      id: 's-box',
      type: 'box',
      wallId: 's2',
      offset: 0,
      width: 350,
      depth: 300,
      confirmed: false,
      source: { kind: 'photo_ai', confidence: 0.7 },
    },
  ],
}

/**
 * Holds the same room objects as the exports above, so changing one in place changes the plan too.
 */
export const samplePlan: Plan = {
  modelVersion: MODEL_VERSION,
  rooms: [sampleKitchen, sampleBathroom, sampleLivingRoom, sampleBedroomIncomplete],
}
