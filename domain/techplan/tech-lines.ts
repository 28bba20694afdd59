// What the parts of a technical plan cost that no other design prices: low voltage, LED strips and the
// water cabinet, as lines that an estimate prices. Quantities are without reserve.

import { toTenths } from '../design/along-walls.ts'
import { cabinetTechLines } from '../design/cabinet/lines.ts'
import type { PricedPlan } from '../design/cabinet/price/line-context.ts'
import { ELECTRICAL_MATERIALS } from '../design/electrical/materials.ts'
import { LED_DRIVER_RESERVE, type LedPlan } from '../design/led.ts'
import type { MaterialDef } from '../estimate/default-materials.ts'
import { roundTo } from '../estimate/money.ts'
import {
  countedLine,
  type MaterialUse,
  materialUse,
  type TechLine,
} from '../estimate/tech-lines.ts'
import { formatNumberRu, pluralRu } from '../language/words.ts'
import { sum } from '../room/lists.ts'
import {
  LOW_VOLTAGE_CABLE_RESERVE_PCT,
  type LowVoltagePanelPlan,
  type RoomLowVoltage,
} from './low-voltage-panel.ts'
import { TECHPLAN_MATERIALS } from './materials.ts'
import { TECHPLAN_OPS } from './operations.ts'
import type { RoomStats } from './room-stats.ts'
import { TECH_PLAN_DISCLAIMER, type TechPlan } from './tech-plan.ts'

const NOTE = 'По техническому плану'
const CONDUIT_RESERVE_PCT = 5
const LED_RESERVE_PCT = 5

/** What the crew should keep to. */
export const TECH_PLAN_RULES: readonly string[] = [
  TECH_PLAN_DISCLAIMER,
  'Слаботочка — отдельно от силовых кабелей: не в одной гофре, пересечения под прямым углом',
  'Блоки питания LED — в доступном месте, не замуровывать; лента длиннее 10 м (24 В) — подвод с двух концов',
  'Узел ввода и краны с электроприводом — с доступом через люк или шкаф',
]

export function techPlanTechLines(
  plan: PricedPlan & Pick<TechPlan, 'lowVoltage' | 'led' | 'rooms'>,
): TechLine[] {
  const { lowVoltage, led, rooms } = plan
  return [
    ...(lowVoltage ? lowVoltageLines(lowVoltage, rooms) : []),
    ...(led ? rooms.flatMap(({ roomId }) => ledLines(led, roomId)) : []),
    ...cabinetTechLines(plan),
  ]
}

function lowVoltageLines(panel: LowVoltagePanelPlan, rooms: readonly RoomStats[]): TechLine[] {
  return [
    ...panel.byRoom.flatMap((room) => {
      const name = rooms.find(({ roomId }) => roomId === room.roomId)?.name
      return [pointsLine(room, name), ...cableLine(room, panel.cable.category)]
    }),
    ...panelLine(panel),
  ]
}

function pointsLine({ roomId, points }: RoomLowVoltage, name: string | undefined): TechLine {
  const where = name === undefined ? '' : ` (${name})`
  const basis = `Слаботочных точек ${points}${where}: интернет, ТВ, домофон, Wi-Fi, камеры — по развёрткам`
  return countedLine(TECHPLAN_OPS.lvPoints, roomId, points, basis, NOTE)
}

function cableLine({ roomId, utpM, coaxM }: RoomLowVoltage, category: string): TechLine[] {
  const metres = toTenths(utpM + coaxM)
  if (metres <= 0) return []

  const cables: [MaterialDef, number][] = [
    [TECHPLAN_MATERIALS.utp, utpM],
    [TECHPLAN_MATERIALS.coax, coaxM],
  ]
  const materials = cables
    .filter(([, length]) => length > 0)
    .map(([cable, length]) => materialUse(cable, length / metres, LOW_VOLTAGE_CABLE_RESERVE_PCT))
  const conduit = materialUse(ELECTRICAL_MATERIALS.conduit, 1, CONDUIT_RESERVE_PCT)
  const utp = `UTP Cat${category} — ${formatNumberRu(utpM)} м`
  const coax = `коаксиальный — ${formatNumberRu(coaxM)} м`
  return [
    countedLine(
      TECHPLAN_OPS.lvCable([...materials, conduit]),
      roomId,
      metres,
      `Звездой от слаботочного щита: ${utp}, ${coax} (запас ${LOW_VOLTAGE_CABLE_RESERVE_PCT}% — в нормах)`,
      'В отдельной гофре от силовых кабелей',
    ),
  ]
}

function panelLine(panel: LowVoltagePanelPlan): TechLine[] {
  const { modules, housing, reservePct, roomId, assumed } = panel
  if (modules === 0 || roomId === null) return []

  const { router, switchPorts, poe, patchPanel, tvSplitter, powerSockets } = panel
  const materials: MaterialUse[] = [
    TECHPLAN_MATERIALS.lvBox,
    ...(tvSplitter > 0 ? [TECHPLAN_MATERIALS.tvSplitter] : []),
    ...(patchPanel > 0 ? [TECHPLAN_MATERIALS.patchPanel] : []),
    ...(switchPorts > 0 ? [TECHPLAN_MATERIALS.lanSwitch] : []),
  ].map((material) => materialUse(material, 1, 0))
  const ports = pluralRu(switchPorts, 'порт', 'порта', 'портов')
  const contents = [
    ...(router ? ['роутер (от провайдера или клиента)'] : []),
    ...(switchPorts > 0 ? [`коммутатор на ${switchPorts} ${ports}${poe ? ' с PoE' : ''}`] : []),
    ...(patchPanel > 0 ? [`патч-панель на ${patchPanel}`] : []),
    ...(tvSplitter > 0 ? [`ТВ-делитель на ${tvSplitter}`] : []),
    `розеток питания ${powerSockets}`,
  ]
  const size = `${housing} ${pluralRu(housing, 'модуль', 'модуля', 'модулей')}`
  return [
    countedLine(
      TECHPLAN_OPS.lvPanel(materials),
      roomId,
      1,
      `${contents.join(', ')}; корпус на ${size} (резерв ${reservePct}%)`,
      assumed ? 'Место щита — по правилу, уточните' : NOTE,
    ),
  ]
}

function ledLines({ runs, drivers, profile, voltage }: LedPlan, roomId: string): TechLine[] {
  const strips = runs.filter((run) => run.roomId === roomId)
  const supplies = drivers.filter((driver) => driver.roomId === roomId)
  const lengthM = roundTo(sum(strips.map((strip) => strip.lengthM)), 2)

  const lines: TechLine[] = []
  if (lengthM > 0) {
    const { ledStrip, ledProfile } = TECHPLAN_MATERIALS
    const materials = (profile ? [ledStrip, ledProfile] : [ledStrip]).map((material) =>
      materialUse(material, 1, LED_RESERVE_PCT),
    )
    const watts = roundTo(sum(strips.map((strip) => strip.watts)), 1)
    const power = `LED-лента ${formatNumberRu(lengthM)} м, ${formatNumberRu(watts)} Вт (${voltage} В)`
    const basis = `${power}${profile ? ', в алюминиевом профиле' : ''}`
    lines.push(countedLine(TECHPLAN_OPS.ledStrip(materials), roomId, lengthM, basis, NOTE))
  }
  if (supplies.length > 0) {
    const sizes = supplies.map(({ watts }) => `${watts} Вт`).join(', ')
    lines.push(
      countedLine(
        TECHPLAN_OPS.ledDriver,
        roomId,
        supplies.length,
        `Блоки питания с запасом ${100 * LED_DRIVER_RESERVE}%: ${sizes}`,
        'В доступном месте — не замуровывать',
      ),
    )
  }
  return lines
}

/** «Технический план: 7 групп, щит на 24, слаботочный щит на 36, непроверенных точек 3» */
export function techPlanSummary({ groups, panel, lowVoltage, unconfirmed }: TechPlan): string {
  const parts = [
    `${groups.length} ${pluralRu(groups.length, 'группа', 'группы', 'групп')}`,
    `щит на ${panel.housing}`,
    ...(lowVoltage && lowVoltage.housing > 0 ? [`слаботочный щит на ${lowVoltage.housing}`] : []),
    ...(unconfirmed > 0 ? [`непроверенных точек ${unconfirmed}`] : []),
  ]
  return `Технический план: ${parts.join(', ')}`
}
