// What speaks against the make-up of a water cabinet, and what the crew should know about it.

import {
  type CabinetItemKey,
  HOT_SOURCE_LABELS,
  type HotSource,
  type Water,
} from '../../records/water-cabinet.ts'
import type { CabinetEntry } from './entries.ts'
import type { CabinetClassContext } from './items.ts'
import { watersText } from './waters-text.ts'

/** The water heater on the flat's walls. */
export interface HeaterFixture {
  /**
   * Read together with the context's `hotSource`: a heater chosen there but absent from the walls
   * gets a warning. `heaterInWetRoom` counts as false when left out.
   */
  hasHeaterFixture: boolean
  /** It stands in a bathroom or a toilet. */
  heaterInWetRoom?: boolean
}

/**
 * A key may be absent; `isOn` then reads it as off. The keys in `REQUIRED` must be present,
 * because `missingFittings` destructures their entries.
 */
type Entries = ReadonlyMap<CabinetItemKey, CabinetEntry>

/** The building code asks for these on every water. */
const REQUIRED: readonly CabinetItemKey[] = [
  'ball_valve',
  'coarse_filter',
  'water_meter',
  'check_valve',
]

/**
 * The element type includes 'none' so that `includes` accepts a hot source of that wider type; the
 * list itself leaves it out.
 */
const OWN_HEATERS: readonly (HotSource | 'none')[] = [
  'gas_boiler',
  'gas_heater',
  'electric_storage',
  'electric_instant',
]

/**
 * Each helper returns a list, empty when nothing applies, and the spreads fix the order: fittings,
 * filter, leak protection, heater, gas alarm. `waters` limits only the search for missing
 * fittings; the other checks read the entries and the context.
 */
export function cabinetWarnings(
  context: CabinetClassContext,
  waters: readonly Water[],
  entries: Entries,
  heater: HeaterFixture,
): { warnings: string[]; notes: string[] } {
  return {
    warnings: [
      ...missingFittings(waters, entries),
      ...plasticOnHotWater(entries),
      ...leakGaps(context, entries),
      ...heaterWarnings(context, entries, heater),
      ...(context.gas && !isOn(entries, 'gas_alarm')
        ? [
            'Газ в квартире, а сигнализатора загазованности с клапаном нет — по нормам КР и РК он обязателен',
          ]
        : []),
    ],
    notes: cabinetNotes(context, entries),
  }
}

function missingFittings(waters: readonly Water[], entries: Entries): string[] {
  // Gives the waters that lack the fitting as text, or an empty string when none does, which the
  // callers test as false. An absent entry counts as lacking on every water. With cold and hot in
  // use and a valve on cold alone, the text names hot.
  const missing = (key: CabinetItemKey) =>
    watersText(waters.filter((water) => !entries.get(key)?.waters.includes(water)))

  const warnings = REQUIRED.flatMap((key) => {
    const { name, norm } = entries.get(key)!
    const without = missing(key)
    return without
      ? [`Шкаф: ${name.toLowerCase()} убран (${without}) — по нормам нужен ${norm}`]
      : []
  })
  // Kept out of `REQUIRED` because the reducer is obligatory only above a certain inlet pressure,
  // so its text asks for a check instead of citing the entry's `norm`.
  const unreduced = missing('pressure_reducer')
  if (unreduced) {
    warnings.push(
      `Шкаф: редуктор давления убран (${unreduced}) — при давлении на вводе выше 4,5–6 атм он обязателен, проверьте давление`,
    )
  }
  return warnings
}

function plasticOnHotWater(entries: Entries): string[] {
  const filter = entries.get('cartridge_filter')
  return filter?.variant === 'bb10' && filter.waters.includes('hot')
    ? ['Шкаф: пластиковая колба 10″ на горячей воде — нужны корпус и картридж для горячей воды']
    : []
}

/**
 * The first two warnings exclude each other, and so do the last two, so at most two come out. A
 * controller without valves and with 0 wall sensors gives two; no valves, controller or sensors
 * gives none.
 */
function leakGaps({ wallSensors }: CabinetClassContext, entries: Entries): string[] {
  const valves = isOn(entries, 'leak_valve')
  const controller = isOn(entries, 'leak_controller')
  const warnings: string[] = []
  if (valves && !controller) {
    warnings.push('Защита от протечек: краны с электроприводом без контроллера — сами не закроются')
  }
  if (controller && !valves) {
    warnings.push('Защита от протечек: контроллер без кранов с электроприводом — воду не перекроет')
  }
  if (controller && wallSensors === 0) {
    warnings.push(
      'Защита от протечек: датчиков на развёртках нет — расставьте точки по нормам (датчик под каждым мокрым прибором)',
    )
  }
  if (!controller && wallSensors > 0) {
    warnings.push(
      'Защита от протечек: датчики на развёртках есть, а контроллер в шкафу убран — датчики ни к чему не подключены',
    )
  }
  return warnings
}

/**
 * The checks are independent and can add up: a gas boiler that is not drawn on the walls and has
 * no `boiler_ups` gets two warnings.
 */
function heaterWarnings(
  { hotSource }: CabinetClassContext,
  entries: Entries,
  { hasHeaterFixture, heaterInWetRoom }: HeaterFixture,
): string[] {
  const warnings: string[] = []
  const power = instantHeaterPower(hotSource, entries.get('backup_heater'))
  if (power) {
    warnings.push(
      `Проточный электронагреватель ${power} кВт: проверьте выделенную мощность квартиры — в КР обычно 5 кВт, зимой в пик 3 кВт; надёжнее накопительный бойлер`,
    )
  }
  if (OWN_HEATERS.includes(hotSource) && !hasHeaterFixture) {
    // «Колонка» is the only feminine word among the heaters.
    const [none, it] = hotSource === 'gas_heater' ? ['её', 'она'] : ['его', 'он']
    warnings.push(
      `Горячая вода — ${HOT_SOURCE_LABELS[hotSource].toLowerCase()}, а на развёртках ${none} нет: отметьте водонагреватель (котёл, колонку) на стене — тогда ${it} попадёт в смету и на планы`,
    )
  }
  if (hotSource === 'gas_boiler' && !isOn(entries, 'boiler_ups')) {
    warnings.push(
      'Газовый котёл без стабилизатора и ИБП: при отключении света автоматика перекрывает газ — котёл не греет',
    )
  }
  if ((hotSource === 'gas_boiler' || hotSource === 'gas_heater') && heaterInWetRoom) {
    warnings.push(
      'Газовый котёл или колонка в ванной или санузле — по нормам нельзя (кухня, коридор, лоджия)',
    )
  }
  return warnings
}

/** Kilowatts of the heater that warms running water, or null without one. */
function instantHeaterPower(
  hotSource: HotSource | 'none',
  backup: CabinetEntry | undefined,
): string | null {
  // The main source wins over the backup: with 'electric_instant' the result is '6–8' even beside
  // an 'instant8' backup. A backup that is off or of another variant, such as storage, gives null
  // and so no warning about power.
  if (hotSource === 'electric_instant') return '6–8'
  if (!backup?.on) return null
  if (backup.variant === 'instant8') return '8'
  return backup.variant === 'instant6' ? '6–8' : null
}

/**
 * Unlike the warnings, these report no gap but follow from what is chosen. Gas together with a gas
 * boiler gives both the gas service's note and the boiler's.
 */
function cabinetNotes({ gas, hotSource }: CabinetClassContext, entries: Entries): string[] {
  const notes: string[] = []
  if (isOn(entries, 'leak_controller')) {
    notes.push(
      'Контроллер защиты — вне мокрой ниши (рядом со шкафом), в шкаф заводятся только кабели к кранам',
    )
  }
  if (gas) {
    notes.push(
      'Газовую часть (врезка, газовый кран, подводка, клапан сигнализатора, пуск) делает газовая служба — оплата напрямую, в работу бригады не входит',
    )
  }
  if (hotSource === 'gas_boiler') {
    notes.push(
      'Котёл в квартире — только с закрытой камерой, до 35 кВт; кухне с котлом нужно на 6 м³ больше нормы (СН КР 42-01:2020)',
    )
  }
  return notes
}

function isOn(entries: Entries, key: CabinetItemKey): boolean {
  return entries.get(key)?.on ?? false
}
