// Entry of the measured room: its record, everything computed from it, and its drawings.

export * from './records/room.ts'
export * from './room/elements.ts'
export * from './room/fittings.ts'
export * from './room/geometry.ts'
export * from './room/issues.ts'
export * from './room/kinds.ts'
export * from './room/plumbing.ts'
export * from './room/solver.ts'
