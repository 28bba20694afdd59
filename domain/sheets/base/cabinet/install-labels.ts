// Labels of the front view over a toilet's installation: risers, pipes through walls and ceiling, the
// toilet's frame and the drywall box. Each takes the first free place of its own list.

import { boxesOverlap } from '../boxes.ts'
import { INK } from '../inks.ts'
import { PIPE_SYSTEM_CODE } from '../pipe-systems.ts'
import { textWidth } from '../text.ts'
import { WATER_INK } from './front-pen.ts'
import {
  coverLines,
  type InstallScene,
  isClear,
  isOnLine,
  levelBox,
  TURNED,
  turnedBox,
  writeLabel,
} from './install-scene.ts'
import { FLUSH_PLATE, TOILET_BOWL } from './install-toilet.ts'
import { SMALL_H, TEXT_H } from './letters.ts'
import { portText } from './port-labels.ts'

/** Beside each riser, over the floor. */
export function labelRisers(scene: InstallScene): void {
  const { sheet, layout, room, floorY, keepOut } = scene
  for (const { water, drop, feedOnly } of layout.rows) {
    if (!drop || feedOnly) continue
    const text = `стояк ${PIPE_SYSTEM_CODE[water]}`
    const y = floorY - 1.2 - textWidth(text, SMALL_H)
    const boxes = [1.9, -0.6]
      .map((aside) => turnedBox(room.X(drop.x) + aside, y, text, 0.5))
      .filter(
        (box) => !keepOut.some((taken) => boxesOverlap(taken, box, 0.3)) && sheet.isFree(box, 0.3),
      )
    const free = boxes.find((box) => !isOnLine(scene, box)) ?? boxes[0]
    if (!free) continue
    if (isOnLine(scene, free)) coverLines(scene, free)
    const color = WATER_INK[water]
    keepOut.push(sheet.text(free.x0 + SMALL_H, y, text, { h: SMALL_H, color, ...TURNED }))
  }
}

/** Beyond the wall or the ceiling that the pipe goes through. */
export function labelPorts(scene: InstallScene): void {
  const { layout, niche, room, geometry, leftEdge, stubEnds } = scene
  const slabTop = room.Y(geometry.ceil + geometry.slab)
  for (const port of layout.ports) {
    const text = portText(port)
    const style = { h: TEXT_H, color: WATER_INK[port.water] }
    if (port.dir === 'left') {
      const x = leftEdge - 1
      const isFree = (y: number) => isClear(scene, levelBox(x, y, text, 'end', TEXT_H))
      const y = firstFree(niche.Y(port.y) + 0.9, -2.8, 6, isFree)
      writeLabel(scene, x, y, text, { ...style, anchor: 'end' })
    } else if (port.dir === 'up') {
      const [x, stubEnd] = stubEnds.get(port)!
      const isFree = (y: number) => isClear(scene, levelBox(x, y, text, 'middle', TEXT_H))
      const y = firstFree(Math.min(stubEnd, slabTop) - 1, -3, 4, isFree)
      writeLabel(scene, x, y, text, { ...style, anchor: 'middle' })
    }
  }
}

/** The first free place after at most so many steps; the last one is taken as it is. */
function firstFree(
  start: number,
  step: number,
  steps: number,
  isFree: (y: number) => boolean,
): number {
  let y = start
  for (let i = 0; i < steps && !isFree(y); i++) y += step
  return y
}

/** The height of the toilet's frame, between the flush plate and the seat. */
export function labelFrame(scene: InstallScene): void {
  const { room, geometry } = scene
  const { F, axis } = geometry
  const x = room.X(axis)
  const plateBottom = F - FLUSH_PLATE.drop - FLUSH_PLATE.h / 2
  const y = room.Y((plateBottom + TOILET_BOWL.top) / 2)
  const candidates = [y + 0.9, y + 3.5, y - 2].map((y) => [x, y] as const)
  if (!tryText(scene, `рама инсталляции ${F}`, candidates)) {
    tryText(scene, `рама ${F}`, candidates.slice(0, 1))
  }
}

/** Under the shelf over the toilet, from the left. */
export function labelDrywallBox(scene: InstallScene): void {
  const { leftFace, nicheBottomY } = scene
  const y = nicheBottomY + 3.6
  const candidates = Array.from({ length: 9 }, (_, i) => leftFace + 14 + 6 * i).flatMap(
    (x) =>
      [
        [x, y],
        [x, y + 3],
      ] as const,
  )
  tryText(scene, 'короб ГКЛ', candidates)
}

/** Writes a gray text at the first free place between the walls. */
function tryText(
  scene: InstallScene,
  text: string,
  candidates: readonly (readonly [x: number, y: number])[],
): boolean {
  const { sheet, leftFace, rightFace } = scene
  const free = candidates.find(([x, y]) => {
    const box = levelBox(x, y, text, 'middle', SMALL_H, 0.4)
    const isInside = box.x0 >= leftFace + 0.5 && box.x1 <= rightFace - 0.5
    return isInside && !isOnLine(scene, box) && isClear(scene, box) && sheet.isFree(box, 0.3)
  })
  if (!free) return false
  writeLabel(scene, ...free, text, { anchor: 'middle', color: INK.gray })
  return true
}
