// Entry of everything that the app and the service share besides the room and its drawings.

export * from './estimate/text.ts'
