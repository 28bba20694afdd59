// Ids of records, made on the phone without the network: version-7 UUIDs (RFC 9562).
// They begin with the time in milliseconds, so later ids sort later as text. Ids of one millisecond
// have no order: whoever needs the order of edits compares the records' `updatedAt`.
//
//   byte   0 .. 5   6         7        8           9 .. 15
//          time     7 + rnd   random   10b + rnd   random

type RandomSource = (count: number) => Uint8Array

let randomSource: RandomSource = (count) => crypto.getRandomValues(new Uint8Array(count))

/** The phone's engine has no `crypto`: the app names its cryptographic source at start. */
export function setRandomSource(source: RandomSource): void {
  randomSource = source
}

/** Bytes from the platform's cryptographic random source. */
export function randomBytes(count: number): Uint8Array {
  return randomSource(count)
}

export function uuidv7(timeMs = Date.now(), random: Uint8Array = randomBytes(10)): string {
  const time = Math.max(0, Math.floor(timeMs))
  const bytes = new Uint8Array(16)
  const view = new DataView(bytes.buffer)
  view.setUint16(0, Math.floor(time / 2 ** 32)) // keeps the low 16 of the high bits
  view.setUint32(2, time % 2 ** 32)
  bytes.set(random.subarray(0, 10), 6)
  bytes[6] = 0x70 | (bytes[6]! & 0x0f)
  bytes[8] = 0x80 | (bytes[8]! & 0x3f)

  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return [
    hex.slice(0, 8),
    hex.slice(8, 12),
    hex.slice(12, 16),
    hex.slice(16, 20),
    hex.slice(20),
  ].join('-')
}

/** When the id was made, in milliseconds since 1970. */
export function uuidv7Time(id: string): number {
  return Number.parseInt(id.replaceAll('-', '').slice(0, 12), 16)
}
