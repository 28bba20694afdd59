// All finishing works of one room as estimate lines, in the order of the work.
// Nothing stops for missing measurements: areas are then left to the estimate's formulas, and a
// warning says what could not be counted.

import {
  cornersNeeded,
  floorBaseOf,
  warmFloorNeeded,
  waterproofingNeeded,
} from '../../estimate/finishes.ts'
import type { TechLine } from '../../estimate/tech-lines.ts'
import { formatNumberRu } from '../../language/words.ts'
import type { RoomFinish } from '../../records/finishes.ts'
import type { ProjectRoom } from '../../records/projects.ts'
import type { Segment, SegmentPreset } from '../../records/segments.ts'
import { ceilingPrimer, drywallCeilingOp, stretchCeilingOp } from './ceiling-operations.ts'
import { cornerLine } from './corner-line.ts'
import {
  type FinishedRoom,
  finishedRoom,
  finishingLine,
  hasFinishedWalls,
  measured,
  type RoomTechLines,
} from './finished-room.ts'
import {
  coveringOp,
  floorLocalOp,
  plinthOp,
  screedOp,
  selfLevelOp,
  warmFloorOp,
} from './floor-operations.ts'
import type { OperationResult } from './operation.ts'
import { puttyOps, puttyPlan } from './putty.ts'
import { groutOp, tileOp, waterproofOp } from './tile-operations.ts'
import { wallLines } from './wall-lines.ts'
import { paintOp } from './wall-operations.ts'

const SELF_LEVEL_MM = 10
/** The self-levelling layer over a screed. */
const FINISH_LEVEL_MM = 3

/** Walls are waterproofed this far up from the floor. */
const WATERPROOF_BAND_M = 0.2
/** Tape up the wall in each corner of the floor. */
const CORNER_TAPE_M = 0.4

/** Keys of operations in the order in which a room's lines stand. */
const TECH_OP_ORDER = [
  ...['primer', 'plaster', 'corner90', 'reinforce', 'putty_start', 'putty_finish', 'sanding'],
  ...['paint', 'wallpaper', 'decor', 'waterproof_wall', 'tile_wall', 'grout_wall'],
  ...['floor_local', 'screed', 'self_level', 'self_level_finish', 'waterproof_floor'],
  ...['warm_floor', 'tile_floor', 'grout_floor'],
  ...['laminate', 'spc', 'engineered', 'parquet', 'linoleum', 'plinth'],
  ...['drywall_ceiling', 'ceiling_primer', 'ceiling_putty_start', 'ceiling_putty_finish'],
  ...['ceiling_sanding', 'ceiling_paint', 'stretch_ceiling'],
]
const PLACE_IN_ORDER = new Map(TECH_OP_ORDER.map((key, place) => [key, place]))

const NOTHING: RoomTechLines = { lines: [], warnings: [] }

/** The preset carries all that the room's class decides. */
export function techLinesForRoom(
  projectRoom: Pick<ProjectRoom, 'id' | 'room'>,
  finish: RoomFinish,
  _segment: Segment,
  preset: SegmentPreset,
): RoomTechLines {
  const room = finishedRoom(projectRoom, finish, preset)
  const parts = [wallLines(room), cornerLines(room), wallWaterproofing(room)]
  const lines = [...parts.flatMap((part) => part.lines), ...floorLines(room), ...ceilingLines(room)]
  return {
    lines: lines.sort((a, b) => placeOf(a) - placeOf(b)),
    warnings: [...outlineWarnings(room), ...parts.flatMap((part) => part.warnings)],
  }
}

function outlineWarnings({ room, analysis }: FinishedRoom): string[] {
  const { status } = analysis.solved
  if (status !== 'invalid' && status !== 'underdetermined') return []
  return [`${room.name}: контур не построен — объёмы посчитаются, когда хватит замеров`]
}

function placeOf({ op }: TechLine): number {
  return PLACE_IN_ORDER.get(op.key) ?? TECH_OP_ORDER.length
}

function cornerLines(room: FinishedRoom): RoomTechLines {
  const { finish, preset, wet } = room
  if (!hasFinishedWalls(room) || !cornersNeeded(finish, room.room, preset)) return NOTHING

  const cement = wet && finish.walls.kind === 'tile'
  const warnings: string[] = []
  const line = cornerLine(room.room, finish, cement, warnings)
  const lines = line ? [finishingLine(room, line, line.basis, { quantity: line.quantity })] : []
  return { lines, warnings }
}

function isWaterproofed({ finish, room }: FinishedRoom): boolean {
  return finish.floor.kind !== 'none' && waterproofingNeeded(finish, room)
}

function wallWaterproofing(room: FinishedRoom): RoomTechLines {
  if (!isWaterproofed(room) || !hasFinishedWalls(room)) return NOTHING

  const { value: length, approximate } = measured(room, 'plinth_length')
  if (length === null) {
    const warning = `${room.room.name}: гидроизоляция стен не посчитана — нет периметра`
    return { lines: [], warnings: [warning] }
  }
  const band = formatNumberRu(WATERPROOF_BAND_M)
  const basis = `Периметр без дверей ${formatNumberRu(length)} м × ${band} м`
  const amount = { quantity: length * WATERPROOF_BAND_M, approximate }
  return { lines: [finishingLine(room, waterproofOp('wall', 0), basis, amount)], warnings: [] }
}

function floorLines(room: FinishedRoom): TechLine[] {
  const { finish, preset } = room
  if (finish.floor.kind === 'none') return []

  const warm = warmFloorNeeded(finish, room.room, preset)
  const area = measured(room, 'floor_area').value
  const operations = [
    ...baseOps(finish, preset),
    ...(isWaterproofed(room) ? [waterproofOp('floor', edgeTapeM(room, area))] : []),
    ...(warm ? [warmFloorOp(area, finish.floor.kind === 'tile')] : []),
    ...surfaceOps(room, warm),
  ]
  const lines = operations.map((operation) =>
    finishingLine(room, operation, 'Площадь пола — по плану', { formula: 'floor_area' }),
  )
  return hasPlinth(finish) ? [...lines, plinthLine(room)] : lines
}

function baseOps(finish: RoomFinish, preset: SegmentPreset): OperationResult[] {
  const { base, finish: levelled } = floorBaseOf(finish, preset)
  switch (base) {
    case 'local':
      return [floorLocalOp()]
    case 'self_level':
      return [selfLevelOp(SELF_LEVEL_MM, false)]
    case 'screed':
      return levelled ? [screedOp(), selfLevelOp(FINISH_LEVEL_MM, true)] : [screedOp()]
  }
}

/** Tape along the walls and in the corners, for each square metre of the floor. */
function edgeTapeM(room: FinishedRoom, areaM2: number | null): number {
  const { value: perimeter } = measured(room, 'perimeter')
  if (perimeter === null || !areaM2) return 0
  return (perimeter + CORNER_TAPE_M * room.room.walls.length) / areaM2
}

function surfaceOps(
  { finish, preset, wet, small }: FinishedRoom,
  warm: boolean,
): OperationResult[] {
  const { kind, tile } = finish.floor
  if (kind !== 'tile') return [coveringOp(kind) ?? []].flat()
  if (!tile) return []
  return [tileOp('floor', tile, preset, { wet, warm, small, apron: false }), groutOp('floor', tile)]
}

/** Tiled walls reach the floor, and bare ones wait for their finish. */
function hasPlinth({ walls }: RoomFinish): boolean {
  return walls.kind !== 'tile' && walls.kind !== 'none'
}

function plinthLine(room: FinishedRoom): TechLine {
  return finishingLine(room, plinthOp(), 'Периметр без дверей — по плану', {
    formula: 'plinth_length',
  })
}

function ceilingLines(room: FinishedRoom): TechLine[] {
  return ceilingOps(room).map((operation) =>
    finishingLine(room, operation, 'Площадь потолка — по плану', { formula: 'ceiling_area' }),
  )
}

function ceilingOps({ finish, preset }: FinishedRoom): OperationResult[] {
  const { paintPrep, paintCoats } = preset
  const plan = puttyPlan(paintPrep, 'paint')
  const primer = 2 + (plan.startKg ? 1 : 0) + (paintPrep === 'Q4' ? 1 : 0)
  const painted = [
    ceilingPrimer(primer),
    ...puttyOps('ceiling', 'paint', paintPrep, plan),
    paintOp('ceiling', paintCoats),
  ]
  switch (finish.ceiling.kind) {
    case 'stretch':
      return [stretchCeilingOp()]
    case 'drywall':
      return [drywallCeilingOp(), ...painted]
    case 'paint':
      return painted
    case 'none':
      return []
  }
}
