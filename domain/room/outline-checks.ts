// Questions about a room's walls: what the outline lacks, and which measurement to take again
// when they contradict each other. Millimetres; angles in degrees.

import { pluralRu } from '../language/words.ts'
import type { Room } from '../records/room.ts'
import { type RoomIssue, wallPrefix } from './issues.ts'
import { wallHeight } from './kinds.ts'
import { leastBy } from './lists.ts'
import type { SolvedRoom, SolvedWall } from './solver.ts'

/**
 * Opposite walls are equally wrong but for the noise of the fit: misses closer than this are equal,
 * and the crew is sent to the first of them.
 */
const SAME_MISS_MM = 0.001

export function outlineIssues(room: Room, solved: SolvedRoom): RoomIssue[] {
  const count = room.walls.length
  if (count < 3) return [tooFewWalls(room), ...diagonalIssues(room)]

  return [
    ...diagonalIssues(room),
    ...statusIssues(room, solved),
    ...(room.walls.some((wall) => wallHeight(room, wall) === undefined)
      ? [ceilingHeightMissing(room)]
      : []),
  ]
}

function tooFewWalls(room: Room): RoomIssue {
  const walls = room.walls.length
  return {
    code: 'room_too_few_walls',
    severity: 'error',
    roomId: room.id,
    data: { walls },
    message: `${room.name}: нужно хотя бы 3 стены, сейчас ${walls}.`,
  }
}

function ceilingHeightMissing(room: Room): RoomIssue {
  return {
    code: 'ceiling_height_missing',
    severity: 'error',
    roomId: room.id,
    field: 'ceilingHeight',
    message: `${room.name}: нет высоты потолка.`,
  }
}

function diagonalIssues(room: Room): RoomIssue[] {
  const count = room.walls.length
  return (room.diagonals ?? [])
    .filter(
      ({ fromCorner, toCorner }) =>
        Math.max(fromCorner, toCorner) >= count || fromCorner === toCorner,
    )
    .map(({ fromCorner, toCorner }) => ({
      code: 'diagonal_invalid',
      severity: 'error',
      roomId: room.id,
      field: 'diagonal',
      message:
        `${room.name}: диагональ указана между углами ${fromCorner + 1} и ${toCorner + 1}, ` +
        'а таких углов нет. Перемерь диагональ.',
    }))
}

function statusIssues(room: Room, solved: SolvedRoom): RoomIssue[] {
  switch (solved.status) {
    case 'ok':
      return derivedLengths(room, solved)
    case 'underdetermined':
      return missingLengths(room)
    case 'approximate':
      return [notClosed(room, solved)]
    case 'inconsistent': {
      if (solved.angleSumMismatch !== undefined) {
        return [anglesMissSum(room, solved.angleSumMismatch)]
      }
      const pair = contradictingPair(solved)
      return [pair ? oppositeWallsDiffer(room, pair) : worstMeasurement(room, solved)]
    }
    case 'invalid':
      return [
        {
          code: 'contour_self_intersecting',
          severity: 'error',
          roomId: room.id,
          message: `${room.name}: контур пересекает сам себя — проверь порядок стен и углы.`,
        },
      ]
  }
}

function derivedLengths(room: Room, solved: SolvedRoom): RoomIssue[] {
  return solved.walls
    .filter(({ lengthDerived }) => lengthDerived)
    .map(({ wallId, length }) => ({
      code: 'wall_length_derived',
      severity: 'warning',
      roomId: room.id,
      wallId,
      field: 'length',
      data: { derivedLengthMm: length },
      message:
        `${wallPrefix(room, wallId)}длина не измерена, по остальным стенам ≈${length} мм. ` +
        'Лучше измерить.',
    }))
}

function missingLengths(room: Room): RoomIssue[] {
  return room.walls
    .filter(({ length }) => length === undefined)
    .map(({ id }) => ({
      code: 'wall_length_missing',
      severity: 'error',
      roomId: room.id,
      wallId: id,
      field: 'length',
      message: `${wallPrefix(room, id)}нет длины.`,
    }))
}

function notClosed(room: Room, solved: SolvedRoom): RoomIssue {
  const gap = Math.round(solved.closureError ?? 0)
  const bareRectangle = room.walls.length === 4 && !room.diagonals?.length
  return {
    code: 'room_not_closed',
    severity: 'error',
    roomId: room.id,
    field: 'diagonal',
    data: { closureErrorMm: gap },
    message: bareRectangle
      ? `${room.name}: стены не сходятся на ${gap} мм — похоже, углы не прямые. ` +
        'Измерь диагональ из угла 1 в угол 3.'
      : `${room.name}: контур не сходится на ${gap} мм. Проверь длины стен или измерь диагональ.`,
  }
}

/** Each inner corner that nobody marked leaves the sum of the angles 180° short. */
function anglesMissSum(room: Room, mismatchDeg: number): RoomIssue {
  const innerCorners = Math.round(-mismatchDeg / 180)
  const cornersMissing = innerCorners >= 1 && Math.abs(mismatchDeg + 180 * innerCorners) < 1
  const few = `нужны ${innerCorners} внутренних угла`
  const many = `нужно ${innerCorners} внутренних углов`
  const wanted =
    innerCorners === 1 ? 'нужен внутренний угол' : pluralRu(innerCorners, many, few, many)
  const walls = room.walls.length
  return {
    code: 'angles_inconsistent',
    severity: 'error',
    roomId: room.id,
    data: { angleSumMismatchDeg: mismatchDeg },
    message: cornersMissing
      ? `${room.name}: у комнаты ${walls} ${pluralRu(walls, 'стена', 'стены', 'стен')}, но углы не сходятся — ${wanted} (270°). ` +
        'Укажи, где комната «загибается» внутрь.'
      : `${room.name}: углы не сходятся на ${Math.abs(Math.round(mismatchDeg))}°. Проверь углы.`,
  }
}

interface MeasuredWall extends SolvedWall {
  measuredLength: number
}

type Pair = readonly [MeasuredWall, MeasuredWall]

/**
 * The opposite walls that differ most. Only where four walls are all that was measured: the fit then
 * slants the other two and can't tell which of the pair is wrong.
 */
function contradictingPair({ walls, diagonalResiduals }: SolvedRoom): Pair | null {
  const isBare = diagonalResiduals.length === 0 && walls.every(({ angleAssumed }) => angleAssumed)
  if (walls.length !== 4 || !isBare) return null

  const pairs = [0, 1].flatMap((i): Pair[] => {
    const pair = [walls[i]!, walls[i + 2]!] as const
    return isMeasured(pair[0]) && isMeasured(pair[1]) ? [[pair[0], pair[1]]] : []
  })
  return leastBy(pairs, ([a, b]) => -Math.abs(a.measuredLength - b.measuredLength))
}

function isMeasured(wall: SolvedWall): wall is MeasuredWall {
  return wall.measuredLength !== undefined
}

function oppositeWallsDiffer(room: Room, pair: Pair): RoomIssue {
  const [a, b] = pair
  return lengthContradicts(
    room,
    worst(pair, missOfWall).item ?? a,
    `${room.name}: стены ${a.index + 1} и ${b.index + 1} напротив друг друга, ` +
      `а по замерам ${a.measuredLength} и ${b.measuredLength} мм. Перемерь обе.`,
  )
}

function lengthContradicts(
  room: Room,
  { wallId, measuredLength = 0, fittedLength }: SolvedWall,
  message: string,
): RoomIssue {
  return {
    code: 'measurements_inconsistent',
    severity: 'error',
    roomId: room.id,
    wallId,
    field: 'length',
    data: { measuredMm: measuredLength, fittedMm: Math.round(fittedLength) },
    message,
  }
}

/** The one wall or diagonal that fits the others least; between equals a wall, the earliest. */
function worstMeasurement(room: Room, solved: SolvedRoom): RoomIssue {
  const wall = worst(solved.walls, missOfWall)
  const diagonal = worst(solved.diagonalResiduals, ({ residual }) => Math.abs(residual))

  if (wall.item && wall.miss >= diagonal.miss - SAME_MISS_MM) {
    const { index, measuredLength = 0, fittedLength } = wall.item
    const number = index + 1
    return lengthContradicts(
      room,
      wall.item,
      `${room.name}: замеры не сходятся. Стена ${number} по замеру ${measuredLength} мм, ` +
        `а по остальным выходит ≈${Math.round(fittedLength)} мм. Перемерь стену ${number}.`,
    )
  }
  const measured = room.diagonals?.find(({ id }) => id === diagonal.item?.diagonalId)
  const corners = measured
    ? ` из угла ${measured.fromCorner + 1} в угол ${measured.toCorner + 1}`
    : ''
  return {
    code: 'measurements_inconsistent',
    severity: 'error',
    roomId: room.id,
    field: 'diagonal',
    data: { residualMm: Math.round(diagonal.item?.residual ?? 0) },
    message:
      `${room.name}: диагональ${corners} не сходится со стенами на ${Math.round(diagonal.miss)} мм. ` +
      'Перемерь диагональ.',
  }
}

function missOfWall({ lengthResidual = 0 }: SolvedWall): number {
  return Math.abs(lengthResidual)
}

function worst<T>(items: readonly T[], missOf: (item: T) => number): { item?: T; miss: number } {
  const largest = Math.max(0, ...items.map(missOf))
  const item = items.find((candidate) => missOf(candidate) >= largest - SAME_MISS_MM)
  return { ...(item !== undefined && { item }), miss: largest }
}
