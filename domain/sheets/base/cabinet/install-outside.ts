// Signs for what belongs to a cabinet over an installation but hangs elsewhere in the flat: beside the
// view, with a leader to the pipe that goes there.

import type { SheetBox, SheetPoint } from '../boxes.ts'
import { INK, LW, PAPER } from '../inks.ts'
import { textWidth } from '../text.ts'
import { type InstallScene, isClear, writeLabel } from './install-scene.ts'
import type { OutsideTag } from './install-view.ts'
import { SMALL_H } from './letters.ts'

const TAG = { width: 12, height: 7 }
/** With the caption under it. */
const TAG_HEIGHT = 10.2

interface Place {
  top: number
  /** The end of the leader. */
  target: SheetPoint | undefined
}

/** Returns how far the view with its signs reaches to the right. */
export function drawOutsideTags(scene: InstallScene, boxes: Map<string, SheetBox>): number {
  const { view, layout, room, rightEdge } = scene
  let right = Math.max(rightEdge, ...layout.parts.map(({ box }) => room.X(box.x1)))
  for (const item of view.outside) {
    const caption = outsideCaption(item)
    const width = outsideWidth(item)
    const place = placeTag(scene, width)
    if (!place) continue

    boxes.set(item.key, drawTag(scene, item.tag, caption, place))
    right = Math.max(right, tagX(scene) + width)
  }
  return right
}

function outsideCaption({ where }: Pick<OutsideTag, 'where'>): string {
  return where ? `вне шкафа: «${where}»` : 'вне шкафа'
}

/** The room that a sign takes, with its caption and its position number beside it. */
export function outsideWidth(item: Pick<OutsideTag, 'where'>): number {
  return Math.max(TAG.width + 8, textWidth(outsideCaption(item), SMALL_H))
}

function tagX({ rightEdge }: InstallScene): number {
  return rightEdge + 4
}

/** Beside the gap over the niche when a pipe goes up there, otherwise beside the niche. */
function placeTag(scene: InstallScene, width: number): Place | null {
  const { sheet, layout, niche, stubEnds, ceilingY, nicheTopY, floorY } = scene
  const x0 = tagX(scene)
  const fits = (top: number) => {
    const box = { x0, x1: x0 + width, y0: top, y1: top + TAG_HEIGHT }
    return sheet.isFree(box, 0.6) && isClear(scene, box)
  }
  const ports = layout.ports.filter(({ label }) => label.includes('бойлер'))

  const upward = ports.find(({ dir }) => dir === 'up')
  if (upward && nicheTopY - ceilingY >= 3) {
    const middle = (ceilingY + nicheTopY) / 2
    const top = [middle - 3.5, middle - 6, middle - 1].find(fits)
    if (top !== undefined) return { top, target: [niche.X(upward.x), top + TAG.height / 2] }
  }

  let top = nicheTopY + 2
  while (top < floorY - 11 && !fits(top)) top += 1.5
  if (top >= floorY - 11) return null
  const start: SheetPoint = [x0, top + TAG.height / 2]
  const ends = ports.map((port) => stubEnds.get(port)!)
  return { top, target: nearest(start, ends) }
}

function nearest([x, y]: SheetPoint, points: readonly SheetPoint[]): SheetPoint | undefined {
  const distanceTo = ([px, py]: SheetPoint) => Math.hypot(px - x, py - y)
  return points.toSorted((a, b) => distanceTo(a) - distanceTo(b))[0]
}

function drawTag(
  scene: InstallScene,
  tag: string,
  caption: string,
  { top, target }: Place,
): SheetBox {
  const { sheet } = scene
  const x0 = tagX(scene)
  const { width, height } = TAG
  sheet.rect(x0, top, width, height, { w: LW.main, fill: PAPER, dash: '1.6 0.6' })
  sheet.text(x0 + width / 2, top + 4.3, tag, { h: 2, anchor: 'middle', free: true })
  writeLabel(scene, x0, top + height + 2.4, caption, { color: INK.gray })
  const box = { x0, x1: x0 + width, y0: top, y1: top + height }
  sheet.occupy(box)
  if (target) {
    sheet.line(x0, top + height / 2, ...target, { w: LW.hair, color: INK.gray, dash: '1.2 0.8' })
    sheet.circle(...target, 0.35, { fill: INK.gray, w: 0 })
  }
  return box
}
