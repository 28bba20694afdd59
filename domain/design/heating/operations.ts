// The works on radiators, and how a brigade's catalog may name them. Some depend on what they
// consume: those are functions of it.

import type { MaterialUse, TechOperation } from '../../estimate/tech-lines.ts'
import { alone, type Stem } from '../../language/stems.ts'
import { RADIATOR_STEMS } from '../../language/work-words.ts'
import { eachOf } from '../piece-prices.ts'
import { CLOSING_ALONE, chaseMaterials, INSIDE_CHASE } from '../wall-chases.ts'

/** «Установка и подключение радиатора» is a price for both; connecting alone is no installation. */
const CONNECTING_ALONE = alone(
  ['подключ', 'обвязк', 'подвод'],
  ['установк', 'монтаж', 'навес', 'замен', '(?:радиатор|батаре)[а-я]* (?:с|и|\\+) '],
)

/** «Снятие и установка радиатора» puts the same one back, unless it tells of a new one. */
const TAKING_OFF_ALONE = alone(['демонтаж', 'снят'], ['замен', 'нов(?:ый|ого)', 'стар'])

/** «Установка кранов радиатора», «Замена секций радиатора» */
const PART_OF_IT: Stem =
  '(?:установк|монтаж|замен)[а-я]* (?:экран|решетк|кран|клапан|термо|секци|подвод)'

/** «Штроба под трубы», but not «Штроба под трубы канализации» */
const ANY_PIPES = alone(['труб'], ['вод', 'хвс', 'канализ', 'кондиционер'])

/**
 * Entries are either finished operations or functions that need the materials, or the plaster per
 * metre, before they yield one. The exclusions divide names that share the radiator stems: «Снятие
 * и установка радиатора» is refused by demolition for «установк» and by install through
 * TAKING_OFF_ALONE, which leaves it to reinstall. Change one list only together with its
 * neighbours.
 */
export const HEATING_OPS = {
  demolition: heatingWork({
    key: 'ht_demolition',
    name: 'Демонтаж радиатора',
    match: [['демонтаж', 'демонтир', 'снят'], RADIATOR_STEMS],
    exclude: ['установк', 'монтаж', 'постав', 'обратн', 'навес', 'подвод', 'покраск'],
    stage: 'demolition',
    outputPerDay: 7,
  }),
  // A radiator word is all that match asks for, so «Замена радиатора» qualifies although it has
  // neither preferred stem. The price of so wide a match is the long exclusion list: without
  // PART_OF_IT, «Замена секций радиатора» would pass for a whole installation.
  install: (materials: readonly MaterialUse[]) =>
    heatingWork({
      key: 'ht_install',
      name: 'Установка радиатора',
      match: [RADIATOR_STEMS],
      exclude: [
        TAKING_OFF_ALONE,
        'перенос',
        CONNECTING_ALONE,
        PART_OF_IT,
        'опрессов',
        'промывк',
        'покраск',
        'окраск',
        'штроб',
        'кронштейн',
        'обратн',
      ],
      prefer: ['установк', 'монтаж'],
      stage: 'install',
      outputPerDay: 4,
      materials,
    }),
  reinstall: heatingWork({
    key: 'ht_reinstall',
    name: 'Снятие и установка радиатора',
    match: [
      RADIATOR_STEMS,
      ['снят', 'демонтаж', 'перевес', 'временн'],
      ['установк', 'монтаж', 'постав', 'обратн', 'перевес', 'временн', 'навес'],
    ],
    exclude: ['подвод', 'опрессов', 'покраск', 'перенос'],
    stage: 'install',
    outputPerDay: 6,
  }),
  // Takes the connecting work that install refuses: «Подключение радиатора» has «подключ» and a
  // radiator stem, so it fits here. Chases and pressure tests are excluded because strobe and
  // pressure have their own entries. The work is counted in «точка» in place of the default «шт»,
  // and unitMatch covers catalog prices given per piece.
  supply: (materials: readonly MaterialUse[]) =>
    heatingWork({
      key: 'ht_supply',
      name: 'Подводка отопления к радиатору',
      match: [
        ['подвод', 'подключ', 'обвязк', 'развод', 'прокладк', 'точк', 'труб'],
        [...RADIATOR_STEMS, 'отоплен'],
      ],
      exclude: [
        ...['опрессов', 'штроб', 'промывк', 'электр', 'кабел', 'тепл[а-я]* пол'],
        ...['покраск', 'окраск'],
      ],
      prefer: ['радиатор', 'подвод', 'труб'],
      unitMatch: { шт: eachOf([...RADIATOR_STEMS, 'точк']) },
      unit: 'точка',
      stage: 'rough',
      outputPerDay: 4,
      materials,
    }),
  pressure: heatingWork({
    key: 'ht_pressure',
    name: 'Опрессовка системы отопления',
    match: [['опрессов', 'испыт']],
    prefer: ['отоплен'],
    stage: 'rough',
    outputPerDay: 2,
  }),
  /** Cement plaster closes the chase. */
  strobe: (plasterKgPerM: number) =>
    heatingWork({
      key: 'ht_strobe',
      name: 'Штробление под трубы отопления',
      match: [['штроб'], [ANY_PIPES, 'отоплен', ...RADIATOR_STEMS]],
      exclude: [CLOSING_ALONE, INSIDE_CHASE],
      unit: 'м',
      stage: 'rough',
      outputPerDay: 15,
      additive: true,
      materials: chaseMaterials(plasterKgPerM),
    }),
}

/** What the crew should keep to. */
export const HEATING_RULES: readonly string[] = [
  'Радиатор — под окном: от пола до низа не меньше 6 см (обычно 10–12), до подоконника — не меньше 5 см, от стены — не меньше 2,5 см (СП 73.13330, п. 6.4.3)',
  'Однотрубная система (стояк идёт через радиатор, дома до 2000-х): с кранами на радиаторе — байпас, на байпасе крана нет; иначе краны перекроют стояк соседям',
  'Слив и отключение стояка — по заявке в КСК, ОСИ или управляющую компанию; подключение и опрессовка — до чистовой отделки',
  'Скрытые трубы — в теплоизоляции или гофре; краны, американки и другие разъёмные соединения не замуровывать (СП 60.13330, п. 14.6)',
]

/**
 * The picked fields are required and the rest may be left out. This has to stay a function
 * declaration: HEATING_OPS calls it while the module loads, above this point, and a const arrow
 * function would not be initialised yet.
 */
function heatingWork(
  fields: Pick<TechOperation, 'key' | 'name' | 'match' | 'stage' | 'outputPerDay'> &
    Partial<TechOperation>,
): TechOperation {
  // The spread comes last so that a caller's value wins over the default, as «м» does over «шт» in
  // strobe. A field passed explicitly as undefined would win as well and wipe out its default.
  return {
    unit: 'шт',
    trade: 'plumber',
    category: 'Отопление',
    pauseDays: 0,
    materials: [],
    ...fields,
  }
}
