// Entry of everything that the app and the service share besides the room and its drawings.

export * from './estimate/formula-guess.ts'
export * from './estimate/money.ts'
export * from './estimate/name-matching.ts'
export * from './estimate/room-kind.ts'
export * from './estimate/segment-presets.ts'
export * from './estimate/segments.ts'
export * from './estimate/text.ts'
export * from './estimate/tiles.ts'
export * from './estimate/units.ts'
