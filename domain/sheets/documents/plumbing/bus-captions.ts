// What each bus of the water scheme is, written where the pipes from the inlet leave room: beside the bus,
// then higher and higher, then farther to the right.

import { toTenths } from '../../../design/along-walls.ts'
import { PIPE_LABELS } from '../../../design/plumbing/branches.ts'
import { outputsText } from '../../../design/plumbing/texts.ts'
import { formatNumberRu } from '../../../language/words.ts'
import { WATER_LABELS, type Water } from '../../../records/water-cabinet.ts'
import { boxesOverlap, type SheetBox } from '../../base/boxes.ts'
import { FRAME } from '../../base/frames.ts'
import { PIPE_SYSTEM_CODE, PIPE_SYSTEM_COLOR } from '../../base/pipe-systems.ts'
import type { Sheet } from '../../base/sheet.ts'
import { glyphSafe, textWidth } from '../../base/text.ts'
import type { SheetRoom } from '../../plans/flat-blocks.ts'
import type { DrawnScheme, PlacedSection } from './sections.ts'

const H = 2.2
const LINE_STEP = 1.55 * H
/** Two captions any closer would be read as one. */
const APART = 5

/** Baselines of a caption's last line, the best ones first. */
const BESIDE = [84.9, 73.5]
const HIGHER = [1, 2, 3].map((line) => 73.5 - line * LINE_STEP)

export function drawBusCaptions(
  sheet: Sheet,
  scheme: DrawnScheme,
  sections: readonly PlacedSection[],
  rooms: readonly SheetRoom[],
): void {
  const placed: SheetBox[] = []
  // A long caption of a short main reaches over the sewer, whose own one stands nearest to it.
  const sewerFirst = [...sections].reverse()
  for (const section of sewerFirst) {
    const layouts = captionLayouts(captionOf(scheme, section, rooms))
    const { lines, x, y } = freePlace(sheet, section, layouts, placed) ?? {
      lines: layouts.at(-1)!,
      x: section.x0 + 1,
      y: BESIDE[1]!,
    }
    lines.forEach((line, i) => {
      const baseline = y - (lines.length - 1 - i) * LINE_STEP
      placed.push(sheet.text(x, baseline, line, { h: H, color: PIPE_SYSTEM_COLOR[section.sys] }))
    })
  }
}

interface Caption {
  head: string
  tail: string
}

function captionOf(
  { system, manifolds, mains }: DrawnScheme,
  { sys, cols }: PlacedSection,
  rooms: readonly SheetRoom[],
): Caption {
  const code = PIPE_SYSTEM_CODE[sys]
  if (sys === 'sewer') return { head: `${code} — лежак к стояку канализации d110`, tail: '' }
  if (system === 'collector') {
    const size = manifolds.find(({ water }) => water === sys)?.size ?? cols.length
    const head = `${code} — гребёнка ${WATER_LABELS[sys]} на ${outputsText(size)}`
    return { head, tail: 'с кранами на выходах' }
  }
  const metres = mainsText(sys, cols, mains, rooms)
  return {
    head: `${code} — магистраль ${glyphSafe(PIPE_LABELS.ppr20)}, тройники`,
    tail: metres && `по помещениям: ${metres}`,
  }
}

/** «Кухня 2,5 м, Ванная 1 м» */
function mainsText(
  water: Water,
  cols: PlacedSection['cols'],
  mains: DrawnScheme['mains'],
  rooms: readonly SheetRoom[],
): string {
  const roomIds = new Set(cols.flatMap(({ branch }) => branch?.roomId ?? []))
  const parts = [...roomIds].flatMap((roomId) => {
    const main = mains.find((entry) => entry.roomId === roomId)
    const metres = main?.[water === 'cold' ? 'coldM' : 'hotM'] ?? 0
    const name = rooms.find(({ id }) => id === roomId)?.room.name ?? ''
    return metres > 0 ? [`${name} ${formatNumberRu(toTenths(metres))} м`] : []
  })
  return parts.join(', ')
}

/** In one line, or the head above the tail. */
function captionLayouts({ head, tail }: Caption): string[][] {
  return tail ? [[`${head}, ${tail}`], [head, tail]] : [[head]]
}

function freePlace(
  sheet: Sheet,
  { x0, x1 }: PlacedSection,
  layouts: readonly string[][],
  placed: readonly SheetBox[],
): { lines: string[]; x: number; y: number } | null {
  const searches = [
    { baselines: BESIDE, right: x1 + 2 },
    { baselines: HIGHER, right: x1 + 2 },
    { baselines: [...BESIDE, ...HIGHER], right: FRAME.x1 - 6 },
  ]
  for (const { baselines, right } of searches) {
    for (const lines of layouts) {
      const width = Math.max(...lines.map((line) => textWidth(line, H)))
      for (let x = x0 + 1; x <= Math.max(x0 + 1, right - width); x++) {
        const y = baselines.find((y) => {
          const top = y - (lines.length - 1) * LINE_STEP - H
          const box = { x0: x, y0: top, x1: x + width, y1: y + 0.3 * H }
          const wide = { ...box, x0: box.x0 - APART, x1: box.x1 + APART }
          return sheet.isFree(box, 0.5) && !placed.some((other) => boxesOverlap(other, wide))
        })
        if (y !== undefined) return { lines, x, y }
      }
    }
  }
  return null
}
