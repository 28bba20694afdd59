// What a room still lacks while its points are being placed. Every proposal of the steps that follow
// the norms goes through here, so that none of them exceeds the norm.

import type { DedicatedLine, RoomKind, WallElement } from '../../records/room.ts'
import { type LedAnchors, ledByHints } from './led-hints.ts'
import { lineReason } from './line-outlets.ts'
import type { RoomPlacer } from './placer.ts'
import { lineSocket, type Place, plainSocket } from './points.ts'

interface Needs {
  /** A double socket counts twice. */
  sockets: number
  switches: number
  lines: readonly DedicatedLine[]
  /** What a designer wrote about the room. */
  hints: readonly string[]
}

const isPlainSocket = ({ type, dedicatedLine }: WallElement): boolean =>
  type === 'socket' && !dedicatedLine

export class RoomNeeds {
  sockets: number
  switches: number
  lines: readonly DedicatedLine[]
  readonly #placer: RoomPlacer
  #hints: readonly string[]

  constructor(placer: RoomPlacer, { sockets, switches, lines, hints }: Needs) {
    this.#placer = placer
    this.sockets = sockets
    this.switches = switches
    this.lines = lines
    this.#hints = [...new Set(hints)]
  }

  /** As many sockets as are due, in one frame at the first place that is free and has no socket yet. */
  putSocket(gangs: number, places: readonly Place[], reason: string): void {
    const gang = Math.min(gangs, this.sockets)
    if (gang <= 0) return

    const isPlaced = places.some(
      (place) =>
        !this.#placer.near(isPlainSocket, place) &&
        this.#placer.place(plainSocket(gang), place, reason) !== null,
    )
    if (isPlaced) this.sockets -= gang
  }

  /** The outlet of a line that is due, at the first place that is free; tells whether one was. */
  putLine(line: DedicatedLine, places: readonly Place[], reason = lineReason(line)): boolean {
    if (!this.lines.includes(line)) return false
    const spec = lineSocket(line)
    const isPlaced = places.some((place) => this.#placer.place(spec, place, reason) !== null)
    if (isPlaced) this.closeLine(line)
    return isPlaced
  }

  openLine(line: DedicatedLine): void {
    if (!this.lines.includes(line)) this.lines = [...this.lines, line]
  }

  closeLine(line: DedicatedLine): void {
    this.lines = withoutOne(this.lines, line)
  }

  /** Without anchors, the strips that run around the room; what is left then gets a warning. */
  putLed(kind: RoomKind, anchors?: LedAnchors): void {
    this.#hints = ledByHints(this.#placer, this.#hints, kind, anchors)
  }
}

export function withoutOne<Item>(items: readonly Item[], item: Item): Item[] {
  const index = items.indexOf(item)
  return items.filter((_, i) => i !== index)
}
