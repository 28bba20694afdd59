// Draws a symbol that sits on a wall, wherever the wall stands and runs: the symbol speaks of `u` along
// the wall and `v` into the room, and a map turns that into sheet points. The pen remembers how far the
// symbol reaches.

import type { SheetBox, SheetPoint } from './boxes.ts'
import { LW } from './inks.ts'
import type { Sheet, StrokeOptions } from './sheet.ts'

/** From (u, v) to the sheet. */
export type WallMap = (u: number, v: number) => SheetPoint

/** For legends: the symbol stands on the line y and grows upward. */
export function legendMap(x: number, y: number): WallMap {
  return (u, v) => [x + u, y - v]
}

export class WallPen {
  /** Around the points of lines, and those that `reach` names: circles don't count by themselves. */
  readonly bounds: SheetBox = { x0: Infinity, y0: Infinity, x1: -Infinity, y1: -Infinity }
  readonly #sheet: Sheet
  readonly #map: WallMap
  readonly #color: string

  constructor(sheet: Sheet, map: WallMap, color: string) {
    this.#sheet = sheet
    this.#map = map
    this.#color = color
  }

  /** Counts a point among those that the symbol reaches. */
  reach(u: number, v: number): SheetPoint {
    const point = this.#map(u, v)
    const [x, y] = point
    const { bounds } = this
    bounds.x0 = Math.min(bounds.x0, x)
    bounds.y0 = Math.min(bounds.y0, y)
    bounds.x1 = Math.max(bounds.x1, x)
    bounds.y1 = Math.max(bounds.y1, y)
    return point
  }

  line(u1: number, v1: number, u2: number, v2: number, style: StrokeOptions = {}): void {
    this.#sheet.line(...this.reach(u1, v1), ...this.reach(u2, v2), this.#stroke(style))
  }

  polyline(points: readonly SheetPoint[], style: StrokeOptions = {}): void {
    const placed = points.map(([u, v]) => this.reach(u, v))
    this.#sheet.polyline(placed, this.#stroke(style))
  }

  /** A line that doesn't count for how far the symbol reaches. */
  innerLine(u1: number, v1: number, u2: number, v2: number, style: StrokeOptions = {}): void {
    this.#sheet.line(...this.#map(u1, v1), ...this.#map(u2, v2), this.#stroke(style))
  }

  innerPolyline(points: readonly SheetPoint[], style: StrokeOptions = {}): void {
    const placed = points.map(([u, v]) => this.#map(u, v))
    this.#sheet.polyline(placed, this.#stroke(style))
  }

  /** `r` is in sheet millimetres. */
  circle(u: number, v: number, r: number, style: StrokeOptions = {}): void {
    this.#sheet.circle(...this.#map(u, v), r, this.#stroke(style))
  }

  /** Letters centred on (u, v), their baseline `drop` mm further down the sheet; they take no place. */
  letters(u: number, v: number, drop: number, text: string, h: number): void {
    const [x, y] = this.#map(u, v)
    this.#sheet.text(x, y + drop, text, { h, color: this.#color, anchor: 'middle', free: true })
  }

  #stroke(style: StrokeOptions): StrokeOptions {
    return { color: this.#color, w: LW.main, ...style }
  }
}
