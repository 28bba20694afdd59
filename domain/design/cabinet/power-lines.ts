// The dedicated power lines that heating water takes, where each goes, and why: for an electrician who
// has not seen the cabinet.

import type { DedicatedLine } from '../../records/room.ts'
import { CABLE_SECTION_LABELS } from '../../records/tech-plan.ts'
import { fittedItem, type WaterCabinet } from '../cabinet-contents/cabinet.ts'
import { FLOW_HEATER_RATINGS, type LineRatings } from '../groups/breakers.ts'
import type { OutsideItem } from '../plumbing/inlet.ts'
import type { WallSpot } from './power-sockets.ts'

export interface CabinetLine {
  line: Extract<DedicatedLine, 'flow_heater' | 'boiler' | 'gas_boiler' | 'leak_controller'>
  /** The project's id of the room. */
  roomId: string
  /** Beside the heater on the wall, beside the cabinet, clear of it for a controller, or anywhere. */
  at: 'fixture' | 'node' | 'controller' | 'room'
  /** Null for anywhere in the room. */
  anchor: WallSpot | null
  /** For the crew, in Russian. */
  reason: string
}

/** What stands where in the flat. */
export interface CabinetSurroundings {
  /** The cabinet; its room without a spot while nobody placed it. */
  node: { roomId: string; anchor: WallSpot | null } | null
  /** The first water heater on the walls. */
  heater: { roomId: string; anchor: WallSpot } | null
  /** A backup heater that does not fit the cabinet. */
  outside: OutsideItem | null
  kitchenId: string | null
}

export interface HeaterPower {
  lines: readonly CabinetLine[]
  /** Of an instant heater, which may need more than the usual line. */
  ratings: LineRatings
  /** What a water heater on the walls is fed by; null for one that burns gas. */
  heaterFixtureLine: 'flow_heater' | 'boiler' | 'gas_boiler' | null
}

const GAS_BOILER_REASON =
  'Линия газового котла: 3×1,5, C10, дифавтомат 30 мА — через стабилизатор и ИБП (без света автоматика котла перекрывает газ)'

/** By where the flat's hot water comes from. */
export function heaterPower(cabinet: WaterCabinet, around: CabinetSurroundings): HeaterPower {
  switch (cabinet.hotSource) {
    case 'electric_instant':
      return instantHeater(6, around, false)
    case 'electric_storage': {
      // A heater on the wall gets its line with the other points of its room.
      const lines = around.heater ? [] : atNode(around, 'boiler', storageReason(around, false))
      return { lines, ratings: {}, heaterFixtureLine: 'boiler' }
    }
    case 'gas_boiler':
      return { lines: gasBoilerLines(around), ratings: {}, heaterFixtureLine: 'gas_boiler' }
    case 'gas_heater':
      return { lines: [], ratings: {}, heaterFixtureLine: null }
    case 'central':
      return backupPower(cabinet, around)
    case 'none':
      return { lines: [], ratings: {}, heaterFixtureLine: 'boiler' }
  }
}

function backupPower(cabinet: WaterCabinet, around: CabinetSurroundings): HeaterPower {
  const backup = fittedItem(cabinet, 'backup_heater')
  if (backup?.variant === 'instant6') return instantHeater(6, around, true)
  if (backup?.variant === 'instant8') return instantHeater(8, around, true)

  const lines = backup ? atBackup(around, 'boiler', storageReason(around, true)) : []
  return { lines, ratings: {}, heaterFixtureLine: 'boiler' }
}

function instantHeater(kw: 6 | 8, around: CabinetSurroundings, isBackup: boolean): HeaterPower {
  const rating = FLOW_HEATER_RATINGS[kw]
  const name = `${isBackup ? 'резервного ' : ''}проточного водонагревателя ${kw} кВт`
  const reason = `Линия ${name} в сантехшкафу: кабель ${CABLE_SECTION_LABELS[rating.cable]}, автомат C${rating.amps}, дифавтомат 30 мА, подключение без розетки. Проверьте выделенную мощность квартиры: в КР обычно 5 кВт, зимой в пик 3 кВт`
  return {
    lines: (isBackup ? atBackup : atHeater)(around, 'flow_heater', reason),
    ratings: { flow_heater: rating },
    heaterFixtureLine: 'flow_heater',
  }
}

function storageReason({ heater }: CabinetSurroundings, isBackup: boolean): string {
  const name = isBackup ? 'резервного бойлера сантехшкафа' : 'накопительного водонагревателя'
  const place = heater ? '' : ', место уточните'
  return `Линия ${name}: 3×2,5, C16, дифавтомат 10–30 мА, розетка IP44 — у бойлера${place}`
}

function gasBoilerLines(around: CabinetSurroundings): CabinetLine[] {
  const { heater, kitchenId } = around
  if (heater || kitchenId === null) return atHeater(around, 'gas_boiler', GAS_BOILER_REASON)

  const reason = `${GAS_BOILER_REASON}; место котла уточните (кухня, коридор или лоджия)`
  return [{ line: 'gas_boiler', roomId: kitchenId, at: 'room', anchor: null, reason }]
}

type LineKind = CabinetLine['line']

function atNode({ node }: CabinetSurroundings, line: LineKind, reason: string): CabinetLine[] {
  return node ? [{ line, ...node, at: node.anchor ? 'node' : 'room', reason }] : []
}

function atHeater(around: CabinetSurroundings, line: LineKind, reason: string): CabinetLine[] {
  const { heater } = around
  return heater ? [{ line, ...heater, at: 'fixture', reason }] : atNode(around, line, reason)
}

/** A heater on the walls is the backup one, even where the plan would hang it elsewhere. */
function atBackup(around: CabinetSurroundings, line: LineKind, reason: string): CabinetLine[] {
  const { heater, outside, node } = around
  const roomId = outside?.roomId ?? node?.roomId
  if (heater || !outside || roomId === undefined) return atHeater(around, line, reason)

  const where = outside.roomName === null ? '' : ` («${outside.roomName}»)`
  const outsideReason = `${reason}; нагреватель вне шкафа${where}`
  return [{ line, roomId, at: 'room', anchor: null, reason: outsideReason }]
}

/** The lines that the flat still lacks, by room; one of the same kind in any room will do. */
export function cabinetLineAdds(
  power: { lines: readonly CabinetLine[] } | null,
  linesByRoom: ReadonlyMap<string, readonly DedicatedLine[]>,
): Map<string, DedicatedLine[]> {
  const present = [...linesByRoom.values()].flat()
  const adds = new Map<string, DedicatedLine[]>()
  for (const { line, roomId } of power?.lines ?? []) {
    const index = present.indexOf(line)
    if (index >= 0) present.splice(index, 1)
    else adds.set(roomId, [...(adds.get(roomId) ?? []), line])
  }
  return adds
}
