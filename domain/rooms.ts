// Entry of the measured room: its record, everything computed from it, and its drawings.

export * from './records/room.ts'
