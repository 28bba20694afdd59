// The controller of the leak protection, dry beside the niche, and the cables that lead to it.
//
//   ┌──── trunk ────┐
//   │─valve   valve─│─[controller]     A level cable leads from each valve, meter and sensor to the
//   │               │ [battery]        trunk on its side; the trunk runs over the top.
//
// Millimetres from the left inner face of the niche and from its floor.

import { fittedItem, type WaterCabinet } from '../../cabinet-contents/cabinet.ts'
import { CABINET_DIMENSIONS } from '../dimensions.ts'
import type { CabinetCable, CabinetPart, LayoutBox } from '../layout.ts'

const CONTROLLER = CABINET_DIMENSIONS.leak_controller
const BATTERY = CABINET_DIMENSIONS.leak_ups

/** From the niche to the controller beside it, past the wall's edge. */
const CONTROLLER_GAP = 150
/** Where the controller hangs if the niche is high enough. */
const CONTROLLER_HEIGHT = 1500
const CONTROLLER_TOP_GAP = 40
const TRUNK_INSET = 22

/** The controller with its battery, and the cables of everything among `parts` that it watches. */
export function controllerAndCables(
  cabinet: Pick<WaterCabinet, 'items'>,
  parts: readonly CabinetPart[],
  width: number,
  height: number,
): { parts: CabinetPart[]; cables: CabinetCable[] } {
  const item = fittedItem(cabinet, 'leak_controller')
  if (!item) return { parts: [], cables: [] }

  const x = width + CONTROLLER_GAP + CONTROLLER.w / 2
  const y = Math.min(CONTROLLER_HEIGHT, height - CONTROLLER.h / 2 - CONTROLLER_TOP_GAP)
  const common = { water: null, x, axis: null, side: 1 } as const
  const controller: CabinetPart = {
    ...common,
    id: 'leak_controller',
    kind: 'leak_controller',
    spec: 'leak_controller',
    variant: item.variant,
    y,
    box: boxAround(x, y, CONTROLLER),
    dims: CONTROLLER,
  }
  const batteryY = y - CONTROLLER.h / 2 - CONTROLLER_TOP_GAP - BATTERY.h / 2
  const battery: CabinetPart = {
    ...common,
    id: 'leak_ups',
    kind: 'leak_ups',
    spec: 'leak_ups',
    variant: null,
    y: batteryY,
    box: boxAround(x, batteryY, BATTERY),
    dims: BATTERY,
  }
  return {
    parts: fittedItem(cabinet, 'leak_ups') ? [controller, battery] : [controller],
    cables: signalCables(parts, controller, width, height),
  }
}

function signalCables(
  parts: readonly CabinetPart[],
  controller: CabinetPart,
  width: number,
  height: number,
): CabinetCable[] {
  const left = TRUNK_INSET
  const right = width - TRUNK_INSET
  const wired = parts.flatMap((part) => {
    const kind = cableKind(part)
    if (!kind) return []
    const onLeft = part.kind === 'cabinet_sensor' ? part.x < width / 2 : part.side < 0
    return { kind, onLeft, y: part.y, from: onLeft ? part.box.x0 : part.box.x1 }
  })
  const cables = wired.map(({ kind, onLeft, y, from }): CabinetCable => {
    return {
      kind,
      points: [
        [from, y],
        [onLeft ? left : right, y],
      ],
    }
  })
  cables.push({
    kind: 'controller',
    points: [
      [controller.box.x0, controller.y],
      [right, controller.y],
    ],
  })
  if (wired.length === 0) return cables

  const leftYs = wired.filter(({ onLeft }) => onLeft).map(({ y }) => y)
  const rightYs = [controller.y, ...wired.filter(({ onLeft }) => !onLeft).map(({ y }) => y)]
  const top = height - TRUNK_INSET
  cables.push({
    kind: 'trunk',
    points:
      leftYs.length > 0
        ? [
            [right, Math.min(...rightYs)],
            [right, top],
            [left, top],
            [left, Math.min(...leftYs)],
          ]
        : [
            [right, Math.min(...rightYs)],
            [right, Math.max(...rightYs)],
          ],
  })
  return cables
}

/** Null for what the leak protection has nothing to do with. */
function cableKind({ kind, variant }: CabinetPart): CabinetCable['kind'] | null {
  if (kind === 'leak_valve') return 'valve'
  if (kind === 'water_meter' && variant === 'pulse') return 'pulse'
  return kind === 'cabinet_sensor' ? 'sensor' : null
}

function boxAround(x: number, y: number, { w, h }: { w: number; h: number }): LayoutBox {
  return { x0: x - w / 2, y0: y - h / 2, x1: x + w / 2, y1: y + h / 2 }
}
