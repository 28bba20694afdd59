// The price of what heats the flat's water besides the building: a backup heater, a gas boiler with all
// that belongs to it, and the alarm that a flat with gas needs.

import { countedLine, materialUse, type TechLine } from '../../../estimate/tech-lines.ts'
import { formatNumberRu } from '../../../language/words.ts'
import { type CabinetItem, fittedItem } from '../../cabinet-contents/cabinet.ts'
import { PLUMBING_MATERIALS } from '../../plumbing/materials.ts'
import { byVariant } from '../by-variant.ts'
import { CABINET_MATERIALS } from '../materials.ts'
import { CABINET_OPS } from '../operations.ts'
import { cabinetHeaterRoom, type PricedCabinet } from './line-context.ts'

export const GAS_SERVICE_NOTE = 'Газовую часть делает газовая служба — оплата напрямую'

/** Metres of pipe to a heater outside the cabinet while the flat's plan does not tell them. */
const TYPICAL_PIPE_M = { sameRoom: 1.5, otherRoom: 3 }

const { ballValve, checkValve, safetyGroup } = CABINET_MATERIALS

const BACKUP_HEATERS = {
  storage: {
    material: CABINET_MATERIALS.storageHeater,
    text: 'Бойлер 50–80 л с группой безопасности',
  },
  instant6: { material: CABINET_MATERIALS.instantHeater6, text: 'Проточный 6 кВт' },
  instant8: { material: CABINET_MATERIALS.instantHeater8, text: 'Проточный 8 кВт' },
}

export function heaterLines(priced: PricedCabinet): TechLine[] {
  const backup = fittedItem(priced.cabinet, 'backup_heater')
  return [...(backup ? backupLines(priced, backup) : []), ...gasLines(priced)]
}

function backupLines({ plan, scheme, roomId }: PricedCabinet, item: CabinetItem): TechLine[] {
  const placedRoomId = cabinetHeaterRoom(scheme)
  const outside = scheme.inlet.outside?.find(({ key }) => key === 'backup_heater')
  const heaterRoomId = placedRoomId ?? outside?.roomId ?? roomId

  const { material, text } = byVariant(BACKUP_HEATERS, item.variant)
  const isStorage = material === CABINET_MATERIALS.storageHeater
  const materials = [
    materialUse(material, 1, 0),
    ...(isStorage ? [materialUse(safetyGroup, 1, 0)] : []),
    materialUse(ballValve, 3, 0),
    materialUse(checkValve, 1, 0),
  ]
  const basis = `${text}; 3 крана переключения и обратный клапан, выход — в ГВС до коллектора`
  const power = 'линия питания — в электрике'
  const note = placedRoomId
    ? `Водонагреватель на развёртках — он и есть резервный; ${power}`
    : outside
      ? `${outside.note} (${outside.reason}); ${power}`
      : 'Линия питания — в электрике'
  const line = countedLine(
    CABINET_OPS.backup(materials, item.variant),
    heaterRoomId,
    1,
    basis,
    note,
  )
  if (!outside) return [line]

  const byPlan = placedRoomId === null || placedRoomId === outside.roomId ? outside.pipeM : null
  const typical = heaterRoomId === roomId ? TYPICAL_PIPE_M.sameRoom : TYPICAL_PIPE_M.otherRoom
  const metres = byPlan ?? typical
  if (metres <= 0) return [line]

  const room = plan.rooms.find((one) => one.roomId === heaterRoomId)
  const pipes = [
    materialUse(PLUMBING_MATERIALS.ppr20, 2, 10),
    materialUse(PLUMBING_MATERIALS.pprFitting, 1, 0),
  ]
  const source = byPlan === null ? 'Длина по умолчанию — уточнить на объекте' : 'По плану квартиры'
  return [
    line,
    countedLine(
      CABINET_OPS.heaterPipes(pipes),
      heaterRoomId,
      metres,
      `Резервный бойлер вне шкафа${room ? ` («${room.name}»)` : ''}: ХВС к бойлеру и ГВС от него — 2 трубы ППР 20 по ${formatNumberRu(metres)} м`,
      `${source}; штроба — отдельно`,
    ),
  ]
}

function gasLines({ plan, scheme, cabinet, roomId }: PricedCabinet): TechLine[] {
  const kitchen = plan.rooms.find(({ kind }) => kind === 'kitchen')
  const gasRoomId = cabinetHeaterRoom(scheme) ?? kitchen?.roomId ?? roomId
  const M = CABINET_MATERIALS

  const lines: TechLine[] = []
  const add = (op: TechLine['op'], basis: string, note: string) =>
    lines.push(countedLine(op, gasRoomId, 1, basis, note))
  if (cabinet.hotSource === 'gas_boiler') {
    add(
      CABINET_OPS.gasBoiler([materialUse(ballValve, 2, 0), materialUse(M.bellowsHose, 2, 0)]),
      'Котёл двухконтурный: навеска, краны и подводки ХВС и ГВС',
      GAS_SERVICE_NOTE,
    )
    if (fittedItem(cabinet, 'boiler_ups')) {
      const materials = [M.boilerStabilizer, M.boilerUps, M.battery]
      add(
        CABINET_OPS.boilerUps(materials.map((material) => materialUse(material, 1, 0))),
        'Стабилизатор 500 ВА, ИБП с аккумулятором 55 А·ч: без света котёл не греет',
        'Розетка у котла — в электрике',
      )
    }
    if (fittedItem(cabinet, 'flue_kit')) {
      add(
        CABINET_OPS.flue([materialUse(M.flueKit, 1, 0)]),
        'Коаксиальный комплект 60/100 через наружную стену',
        'Акт на дымоход — газовая служба',
      )
    }
  }
  if (fittedItem(cabinet, 'gas_alarm')) {
    add(
      CABINET_OPS.gasAlarm([materialUse(M.gasAlarm, 1, 0)]),
      'Сигнализатор метана и угарного газа с электромагнитным клапаном',
      'Клапан на газ врезает газовая служба — оплата напрямую',
    )
  }
  return lines
}
