// The toilet under a water cabinet: the frame of its installation, the bowl and the flush plate.
// Millimetres above the clean floor and from the left inner face of the cabinet's niche.

import { INSTALLATION_FRAME_WIDTH } from '../../../room/plumbing.ts'
import { INK, LW, PAPER } from '../inks.ts'
import { boxOnSheet, drawBox, drawLine, pathPoint, sidesOf } from './front-pen.ts'
import type { InstallScene } from './install-scene.ts'

/** Narrower at the bottom; `rim` is where the seat begins. */
export const TOILET_BOWL = { w: 370, top: 430, rim: 400, bottom: 230, bottomW: 190 }
/** `drop` is from the top of the frame to the plate's middle. */
export const FLUSH_PLATE = { w: 246, h: 164, drop: 100 }
const CROSSBARS = [180, 400]

export function drawInstallationFrame({ room, geometry, dashes }: InstallScene): void {
  const { axis, F } = geometry
  const [x0, x1] = [axis - INSTALLATION_FRAME_WIDTH / 2, axis + INSTALLATION_FRAME_WIDTH / 2]
  const dashed = { color: INK.gray, dash: '2 1' }
  const frame = drawBox(room, { x0, x1, y0: 0, y1: F }, { ...dashed, fill: 'none', w: LW.thin })
  dashes.push(...sidesOf(frame))
  for (const y of CROSSBARS) {
    drawLine(room, [x0, y], [x1, y], dashed)
    dashes.push(boxOnSheet(room, { x0, x1, y0: y, y1: y }))
  }
}

export function drawBowl({ sheet, room, geometry: { axis }, keepOut }: InstallScene): void {
  const { w, top, rim, bottom, bottomW } = TOILET_BOWL
  const [half, foot] = [w / 2, bottomW / 2]
  const at = (dx: number, y: number) => pathPoint(room, axis + dx, y)
  const white = { color: INK.gray, w: LW.thin, fill: PAPER }
  const right = `M${at(8 - half, rim)}L${at(half - 8, rim)}Q${at(half - 14, 270)} ${at(foot, bottom)}`
  const left = `L${at(-foot, bottom)}Q${at(14 - half, 270)} ${at(8 - half, rim)}Z`
  sheet.path(right + left, white)
  drawBox(room, { x0: axis - half, x1: axis + half, y0: rim, y1: top }, white)

  const place = boxOnSheet(room, { x0: axis - half, x1: axis + half, y0: bottom, y1: top })
  keepOut.push(place)
  sheet.occupy(place)
}

/** Two buttons side by side. */
export function drawFlushPlate({ sheet, room, geometry, keepOut }: InstallScene): void {
  const { w, h, drop } = FLUSH_PLATE
  const { axis, F } = geometry
  const middle = F - drop
  const plate = { x0: axis - w / 2, x1: axis + w / 2, y0: middle - h / 2, y1: middle + h / 2 }
  const place = drawBox(room, plate, { w: LW.thin })
  const between = room.X(axis - 0.12 * w)
  sheet.line(between, place.y0 + 0.4, between, place.y1 - 0.4, { w: LW.hair })
  keepOut.push(place)
  sheet.occupy(place)
}
