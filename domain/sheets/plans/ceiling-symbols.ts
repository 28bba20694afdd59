// Symbols of ceiling lights and junction boxes from above. Sheet millimetres around the symbol's own
// point. Each returns how far it reaches.

import type { CeilingLightKind } from '../../records/room.ts'
import { boundsOf, boxAround, inflate, type SheetBox, type SheetPoint } from '../base/boxes.ts'
import { INK, LW, PAPER } from '../base/inks.ts'
import type { Sheet } from '../base/sheet.ts'
import {
  circle,
  dot,
  drawMarks,
  line,
  type Mark,
  box as square,
  THIN,
  WHITE,
} from '../base/symbol-marks.ts'
import { esc } from '../base/text.ts'
import type { BlockRoom } from './block.ts'
import type { SheetLight } from './ceiling-lights.ts'
import type { DrawContext } from './theme.ts'

/** Radius; for a track half its width, for a panel half its side. */
export const CEILING_SYMBOL_R: Record<CeilingLightKind, number> = {
  spot: 1.1,
  chandelier: 1.9,
  pendant: 1.5,
  track: 0.55,
  panel: 1.6,
}

export const CEILING_LEGEND_LABELS: Record<CeilingLightKind | 'spot_wet', string> = {
  spot: 'Светильник точечный встраиваемый (спот)',
  spot_wet: 'Светильник точечный влагозащищённый IP44 (санузел)',
  chandelier: 'Люстра или потолочный светильник',
  pendant: 'Светильник подвесной (над столом, островом)',
  track: 'Трековая система: шинопровод со светильниками, питание — в начале шины',
  panel: 'Светильник накладной, LED-панель',
}

/** Of the links from a switch to its lights, by key; the last one serves all further keys. */
export const KEY_INK = ['#1f4fd1', '#0f8a5f', '#b26a00', '#6b6b6b'] as const

/** Half the side of a junction box. */
export const BOX_SYMBOL = 1.1

export function ceilingInk(wet: boolean): string {
  return wet ? INK.wet : INK.socket
}

export function ceilingLegendKey(kind: CeilingLightKind, wet: boolean): string {
  return `ceil:${kind === 'spot' && wet ? 'spot_wet' : kind}`
}

/** The colour of a switch's key, counted from 1. */
export function keyInk(key: number): string {
  return KEY_INK[Math.min(KEY_INK.length, Math.max(1, key)) - 1]!
}

interface Symbol {
  marks: readonly Mark[]
  /** How far it reaches from its middle. */
  reach: number
}

const { spot, chandelier, pendant, panel } = CEILING_SYMBOL_R

const SYMBOLS: Record<Exclude<CeilingLightKind, 'track'>, Symbol> = {
  spot: {
    marks: [
      circle(0, 0, spot, WHITE),
      line(-spot - 0.45, 0, spot + 0.45, 0, THIN),
      line(0, -spot - 0.45, 0, spot + 0.45, THIN),
    ],
    reach: spot + 0.45,
  },
  chandelier: {
    marks: [circle(0, 0, chandelier, WHITE), ...diagonals(chandelier), ...rays(chandelier)],
    reach: chandelier + 0.75,
  },
  pendant: {
    marks: [circle(0, 0, pendant, WHITE), ...diagonals(pendant), dot(0, 0, 0.42)],
    reach: pendant,
  },
  panel: {
    marks: [
      square(-panel, -panel, 2 * panel, 2 * panel, WHITE),
      square(-0.55 * panel, -0.55 * panel, 1.1 * panel, 1.1 * panel, THIN),
    ],
    reach: panel,
  },
}

function diagonals(r: number): Mark[] {
  const d = r * Math.SQRT1_2
  return [line(-d, -d, d, d, THIN), line(-d, d, d, -d, THIN)]
}

function rays(r: number): Mark[] {
  return Array.from({ length: 8 }, (_, k) => {
    const angle = Math.PI / 8 + (k * Math.PI) / 4
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    const [from, to] = [r + 0.2, r + 0.75]
    return line(from * cos, from * sin, to * cos, to * sin, THIN)
  })
}

/** How far a light's symbol reaches from its middle; that of a track, to its sides. */
export function ceilingReach(kind: CeilingLightKind): number {
  return kind === 'track' ? CEILING_SYMBOL_R.track : SYMBOLS[kind].reach
}

export function drawCeilingSymbol(
  sheet: Sheet,
  kind: Exclude<CeilingLightKind, 'track'>,
  x: number,
  y: number,
  color: string,
): SheetBox {
  const { marks, reach } = SYMBOLS[kind]
  drawMarks(sheet, x, y, marks, color)
  return boxAround(x, y, reach)
}

/** A bar with its heads, and a dot where it is fed. */
export function drawTrackSymbol(
  sheet: Sheet,
  start: SheetPoint,
  end: SheetPoint,
  heads: readonly SheetPoint[],
  color: string,
): SheetBox {
  const [dx, dy] = [end[0] - start[0], end[1] - start[1]]
  const length = Math.hypot(dx, dy) || 1
  const [ax, ay] = [(-dy / length) * CEILING_SYMBOL_R.track, (dx / length) * CEILING_SYMBOL_R.track]
  const bar: SheetPoint[] = [
    [start[0] + ax, start[1] + ay],
    [end[0] + ax, end[1] + ay],
    [end[0] - ax, end[1] - ay],
    [start[0] - ax, start[1] - ay],
  ]
  sheet.polyline(bar, { color, w: LW.main, fill: PAPER, close: true })
  for (const [x, y] of heads) sheet.circle(x, y, 0.38, { color, fill: PAPER })
  sheet.circle(...start, 0.42, { w: 0, fill: color })
  return inflate(boundsOf(bar), 0.2)
}

/** Draws a room's lights and takes their places, which it returns. */
export function drawRoomLights(
  sheet: Sheet,
  { wet }: BlockRoom,
  lights: readonly SheetLight[],
  { S, used }: DrawContext,
  legendKey: (kind: CeilingLightKind, wet: boolean) => string = ceilingLegendKey,
): SheetBox[] {
  const color = ceilingInk(wet)
  return lights.map(({ light: { id, kind }, at, end, heads }) => {
    sheet.raw(`<g data-el="${esc(id)}" data-ceiling="${kind}">`)
    const box =
      kind === 'track'
        ? drawTrackSymbol(sheet, S(at), S(end ?? at), heads.map(S), color)
        : drawCeilingSymbol(sheet, kind, ...S(at), color)
    sheet.raw('</g>')
    sheet.occupy(box)
    used.add(legendKey(kind, wet))
    return box
  })
}

/** Takes no place on the sheet: callers do that. */
export function drawJunctionBox(
  sheet: Sheet,
  x: number,
  y: number,
  color: string = INK.black,
): SheetBox {
  const side = 2 * BOX_SYMBOL
  sheet.rect(x - BOX_SYMBOL, y - BOX_SYMBOL, side, side, { color, w: LW.main, fill: PAPER })
  sheet.circle(x, y, 0.35, { w: 0, fill: color })
  return boxAround(x, y, BOX_SYMBOL)
}
