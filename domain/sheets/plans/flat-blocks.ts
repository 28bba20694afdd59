// Which rooms a plan sheet shows, and whether they stand together on the flat's plan or one by one.
// Routes of cables and pipes run over the squared plan of the flat, so blocks show that one.

import { isWetRoom } from '../../estimate/room-kind.ts'
import type { Room } from '../../records/room.ts'
import { analysisOf, type RoomAnalysis } from '../../room/analysis.ts'
import { elementName } from '../../room/element-names.ts'
import { apartmentLayout } from '../../room/layout.ts'
import { canPlace, type PlacedRoom, rotateVector, unplacePoint } from '../../room/placement.ts'
import { squaredLayout } from '../../routes/squared-layout.ts'
import { isBesideWall, isOnSheets } from '../base/shown-elements.ts'
import { type BlockRoom, blockOf, type PlanBlock, placedInPlace } from './block.ts'

/** A project's room as sheets take it; their order numbers the rooms. */
export interface SheetRoom {
  /** Project-room id. */
  id: string
  room: Room
}

export interface ScheduleRow {
  number: number
  room: Room
  /** Within the walls, in mm²; null while too little is measured to know it. */
  area: number | null
}

export interface FlatBlocks {
  blocks: readonly PlanBlock[]
  /** The first block is the flat's plan. */
  apartment: boolean
  /** Names of rooms without measurements. */
  skipped: readonly string[]
  /** Names of measured rooms that stand off the flat's plan. */
  outside: readonly string[]
  /** «Кухня — розетка»: what a mistyped size puts beside its wall, and no plan shows. */
  misplaced: readonly string[]
  /** Every room of the flat. */
  all: readonly ScheduleRow[]
}

interface Usable {
  entry: SheetRoom
  number: number
  analysis: RoomAnalysis
}

export function planBlocks(rooms: readonly SheetRoom[]): FlatBlocks {
  const analysed = rooms.map((entry, i): Usable => {
    return { entry, number: i + 1, analysis: analysisOf(entry.room) }
  })
  const usable = analysed.filter(({ analysis }) => isMeasured(analysis))
  const solved = new Map(usable.map(({ analysis }) => [analysis.room.id, analysis.solved]))
  const layout = squaredLayout(
    apartmentLayout(
      usable.map(({ entry }) => entry.room),
      { solved },
    ),
  )
  const placed = new Map(layout.placed.map((room) => [room.roomId, room]))
  const apartment = layout.placed.length >= 2

  const onPlan = apartment ? usable.filter(({ entry }) => placed.has(entry.room.id)) : []
  const alone = usable.filter((room) => !onPlan.includes(room))
  const flat = onPlan.map((room) => blockRoom(room, placed.get(room.entry.room.id)!))
  const singles = alone.map((room) => {
    const { solved } = room.analysis
    const onFlat = placed.get(room.entry.room.id)
    const inPlace = onFlat ? inOwnFrame(onFlat) : placedInPlace(room.entry.room, solved)
    return blockOf([blockRoom(room, inPlace)], false)
  })
  return {
    blocks: apartment ? [blockOf(flat, true, layout.doors), ...singles] : singles,
    apartment,
    skipped: analysed.filter((room) => !usable.includes(room)).map(({ entry }) => entry.room.name),
    outside: apartment ? alone.map(({ entry }) => entry.room.name) : [],
    misplaced: usable.flatMap(({ entry, analysis }) => {
      const beside = analysis.elements.filter(isBesideWall).map(({ element }) => element)
      const names = beside.filter(isOnSheets).map(elementName)
      return names.length > 0 ? [`${entry.room.name} — ${names.join(', ')}`] : []
    }),
    all: analysed.map((room) => {
      const { area, status } = room.analysis.solved
      const isKnown = usable.includes(room) && status !== 'underdetermined'
      return { number: room.number, room: room.entry.room, area: isKnown ? area : null }
    }),
  }
}

function isMeasured({ room, solved }: RoomAnalysis): boolean {
  return canPlace(solved) && solved.area > 0 && room.walls.some(({ length }) => Boolean(length))
}

function blockRoom({ entry, number, analysis }: Usable, placed: PlacedRoom): BlockRoom {
  const { solved } = analysis
  const elements = analysis.elements.filter((element) => !isBesideWall(element))
  const { id, room } = entry
  return { id, room, number, wet: isWetRoom(room), solved, elements, placed }
}

/** A room of the flat's plan alone, as `fromFlat` of its block puts the flat's points. */
function inOwnFrame(onFlat: PlacedRoom): PlacedRoom {
  const { placement, outline, walls } = onFlat
  const turned = -placement.rotationDeg
  return {
    ...onFlat,
    placement: { x: 0, y: 0, rotationDeg: 0 },
    outline: outline.map((corner) => unplacePoint(corner, placement)),
    walls: walls.map((wall) => ({
      ...wall,
      start: unplacePoint(wall.start, placement),
      end: unplacePoint(wall.end, placement),
      dir: rotateVector(wall.dir, turned),
      normal: rotateVector(wall.normal, turned),
    })),
  }
}
