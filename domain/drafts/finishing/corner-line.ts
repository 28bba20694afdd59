// Truing a room's corners to 90°: metres of corner, and the plaster that the measured angles ask for.
// Corner i is where wall i starts.

import { cornerWallPair } from '../../estimate/finish-texts.ts'
import { cornerPicked } from '../../estimate/finishes.ts'
import { roundQuantity, roundTo } from '../../estimate/money.ts'
import { formatNumberRu, pluralRu } from '../../language/words.ts'
import type { RoomFinish } from '../../records/finishes.ts'
import type { Room } from '../../records/room.ts'
import { analysisOf } from '../../room/analysis.ts'
import { type CornerDeviation, cornerDeviations } from '../../room/corners.ts'
import { sum } from '../../room/lists.ts'
import type { OperationResult } from './operation.ts'
import { cornerOp } from './wall-operations.ts'

/** Gypsum plaster for a metre of a corner that nobody measured. */
export const CORNER_DEFAULT_KG_PER_M = 25
/** Cement plaster is twice as heavy. */
const CEMENT_FACTOR = 2

/** A thicker layer needs a mesh and two goes. */
const CORNER_LAYER_MAX_MM = 30

type PickedCorner = CornerDeviation & { heightMm: number }

export interface CornerLine extends OperationResult {
  quantity: number
  basis: string
}

/**
 * Nothing when no corner is to be trued, or when a height is missing. What the crew should know is
 * added to `warnings`.
 */
export function cornerLine(
  room: Room,
  finish: RoomFinish,
  cement: boolean,
  warnings: string[],
): CornerLine | null {
  const near90 = cornerDeviations(room, analysisOf(room).solved).filter((corner) => corner.near90)
  const chosen = near90.filter(({ corner }) => cornerPicked(finish, room.walls[corner]?.id ?? ''))
  if (chosen.length === 0) return null

  const picked = chosen.filter((corner): corner is PickedCorner => corner.heightMm !== null)
  if (picked.length < chosen.length) {
    warnings.push(`${room.name}: нет высоты потолка — углы 90° не посчитаны`)
    return null
  }
  for (const { corner, maxLayerMm } of picked) {
    if (maxLayerMm === null || maxLayerMm <= CORNER_LAYER_MAX_MM) continue
    const layer = `слой у края до ${maxLayerMm} мм`
    warnings.push(
      `${room.name}, угол ${corner + 1}: ${layer} — понадобится сетка и работа в 2 этапа`,
    )
  }
  const heightM = sum(picked.map(({ heightMm }) => heightMm)) / 1000
  const kgPerM = heightM === 0 ? 0 : roundTo(plasterKg(picked, cement) / heightM, 1)
  return {
    op: cornerOp(kgPerM, cement),
    quantity: roundQuantity(heightM),
    basis: basisOf(picked, near90.length, room.walls.length, heightM),
    note: noteOf(picked, kgPerM, cement),
  }
}

function plasterKg(corners: readonly PickedCorner[], cement: boolean): number {
  const gypsumKg = corners.map(({ measured, plasterKg, heightMm }) =>
    measured && plasterKg !== null ? plasterKg : (CORNER_DEFAULT_KG_PER_M * heightMm) / 1000,
  )
  return sum(gypsumKg) * (cement ? CEMENT_FACTOR : 1)
}

function basisOf(
  picked: readonly PickedCorner[],
  near90Count: number,
  wallCount: number,
  heightM: number,
): string {
  const count = `${picked.length} ${pluralRu(picked.length, 'угол', 'угла', 'углов')}`
  const height = `по высоте: ${formatNumberRu(heightM)} м`
  if (picked.length === near90Count) return `${count} ${height}`

  const walls = picked.map(({ corner }) => cornerWallPair(corner, wallCount)).join(', ')
  return `${count} из ${near90Count} (стены ${walls}) ${height}`
}

function noteOf(picked: readonly PickedCorner[], kgPerM: number, cement: boolean): string {
  const mix = cement ? 'цементной штукатурки' : 'гипса'
  if (!picked.some(({ measured, plasterKg }) => measured && plasterKg !== null)) {
    const usualKg = CORNER_DEFAULT_KG_PER_M * (cement ? CEMENT_FACTOR : 1)
    return `Углы не измерены — ${usualKg} кг ${mix} на п.м`
  }
  if (kgPerM === 0) return 'Углы по замерам прямые — смеси сверх штукатурки не нужно'
  return `По замерам: ${anglesText(picked)}; ${formatNumberRu(kgPerM)} кг ${mix} на п.м`
}

/** "угол 1 — 88° (слой до 98 мм)", "углы прямые", "угол 2 прямой, углы 1, 3 не измерены" */
function anglesText(picked: readonly PickedCorner[]): string {
  const oblique = picked
    .filter(({ measured, deviationDeg }) => measured && deviationDeg > 0)
    .map(({ corner, angleDeg, maxLayerMm }) => {
      const layer = maxLayerMm === null ? '' : ` (слой до ${maxLayerMm} мм)`
      return `угол ${corner + 1} — ${formatNumberRu(angleDeg)}°${layer}`
    })
  if (oblique.length > 0) return oblique.join(', ')

  const right = picked.filter(({ measured }) => measured)
  const unmeasured = picked.filter(({ measured }) => !measured)
  if (unmeasured.length === 0) return 'углы прямые'
  return [
    `${numbered(right)} ${right.length === 1 ? 'прямой' : 'прямые'}`,
    `${numbered(unmeasured)} не ${unmeasured.length === 1 ? 'измерен' : 'измерены'}`,
  ].join(', ')
}

/** "угол 2", "углы 2, 3" */
function numbered(corners: readonly PickedCorner[]): string {
  const numbers = corners.map(({ corner }) => corner + 1).join(', ')
  return `${corners.length === 1 ? 'угол' : 'углы'} ${numbers}`
}
