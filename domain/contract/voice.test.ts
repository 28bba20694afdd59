import { expect, it } from 'vitest'
import { voiceContentType, voiceFileExtension } from './voice.ts'

it.each([
  ['AUDIO/X-M4A; codecs=mp4a.40.2', 'audio/mp4', 'm4a'],
  ['audio/opus', 'audio/ogg', 'ogg'],
  [' audio/3gpp ', 'audio/3gpp', '3gp'],
  ['audio/flac', null, null],
  ['', null, null],
  [undefined, null, null],
])('takes %j as %s', (type, accepted, extension) => {
  expect(voiceContentType(type)).toBe(accepted)
  expect(voiceFileExtension(accepted ?? 'constructor')).toBe(extension)
})
