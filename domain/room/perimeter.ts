// A room's walls as one closed line. Places on it are millimetres from corner 0, wall after wall.

interface LineWall {
  wallId: string
  length: number
}

export class Perimeter {
  readonly total: number
  readonly #starts = new Map<string, number>()

  constructor(walls: readonly LineWall[]) {
    let total = 0
    for (const { wallId, length } of walls) {
      this.#starts.set(wallId, total)
      total += length
    }
    this.total = total
  }

  /** A wall that the room does not have counts as its first one. */
  placeOf(wallId: string, offset: number): number {
    return (this.#starts.get(wallId) ?? 0) + offset
  }

  /** How far it is from one place to another in the order of the walls, less than the whole line. */
  ahead(from: number, to: number): number {
    if (this.total === 0) return 0
    return (((to - from) % this.total) + this.total) % this.total
  }

  /** The shorter way round. */
  apart(a: number, b: number): number {
    const ahead = this.ahead(a, b)
    return Math.min(ahead, this.total - ahead)
  }

  /** The shorter way round to a stretch of the line; 0 on it. */
  toStretch(place: number, from: number, to: number): number {
    if (place >= from && place <= to) return 0
    return Math.min(this.apart(place, from), this.apart(place, to))
  }
}
