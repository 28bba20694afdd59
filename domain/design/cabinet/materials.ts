// What goes into the water cabinet, and how a brigade's catalog may name it.

import { loose, type MaterialDef } from '../../estimate/default-materials.ts'
import { alone, type Stem } from '../../language/stems.ts'
import type { CabinetItemKey, NodePipe } from '../../records/water-cabinet.ts'
import { BOILER, COPPER, HIDDEN_HATCH, LEAK, NODE, UPS } from './stems.ts'

/** Ball valves that turn by themselves or belong to radiators. */
const OTHER_VALVES: readonly Stem[] = ['привод', 'электропривод', 'маевск', 'радиатор']

/** The node's own thread: half an inch lets too little water through. */
const THREE_QUARTERS: readonly Stem[] = ['3/4', '¾']
const HALF_INCH_ALONE = alone(['1/2', '½'], THREE_QUARTERS)

/** «Нептун, комплект», «Система защиты от протечек»: a controller, valves and sensors. */
const SET: readonly Stem[] = ['комплект', 'набор', '(?<![а-я].*)систем']
const LEAK_SET = [LEAK, SET]

const METER: readonly Stem[] = ['счетчик', 'водомер']

export const CABINET_MATERIALS = {
  ballValve: {
    key: 'ball_valve',
    label: 'Кран шаровой',
    match: [['кран'], ['шаров']],
    exclude: [...OTHER_VALVES, HALF_INCH_ALONE],
    prefer: THREE_QUARTERS,
    baseUnit: 'шт',
    newMaterial: loose('Кран шаровой ¾″', 'шт'),
  },
  ballValveFullBore: {
    key: 'ball_valve_full_bore',
    label: 'Кран шаровой полнопроходной',
    match: [['кран'], ['шаров'], ['полнопроход', 'bugatti', 'бугатти', 'oregon', 'премиум']],
    exclude: [...OTHER_VALVES, HALF_INCH_ALONE],
    prefer: THREE_QUARTERS,
    baseUnit: 'шт',
    newMaterial: loose('Кран шаровой полнопроходной ¾″ (премиум)', 'шт'),
  },
  coarseFilter: {
    key: 'coarse_filter',
    label: 'Фильтр грубой очистки',
    match: [['фильтр'], ['груб', 'сетчат', 'косой', 'механич']],
    prefer: THREE_QUARTERS,
    baseUnit: 'шт',
    newMaterial: loose('Фильтр грубой очистки ¾″', 'шт'),
  },
  waterMeter: {
    key: 'water_meter',
    label: 'Счётчик воды',
    match: [METER],
    exclude: ['электр', 'э/э', 'тепл', 'газ'],
    baseUnit: 'шт',
    newMaterial: loose('Счётчик воды ½″', 'шт'),
  },
  waterMeterPulse: {
    key: 'water_meter_pulse',
    label: 'Счётчик воды с импульсным выходом',
    match: [METER, ['импульс']],
    exclude: ['электр', 'э/э', 'тепл', 'газ'],
    baseUnit: 'шт',
    newMaterial: loose('Счётчик воды ½″ с импульсным выходом', 'шт'),
  },
  checkValve: {
    key: 'check_valve',
    label: 'Обратный клапан',
    match: [['обратн'], ['клапан']],
    prefer: THREE_QUARTERS,
    baseUnit: 'шт',
    newMaterial: loose('Обратный клапан ¾″', 'шт'),
  },
  pressureReducer: {
    key: 'pressure_reducer',
    label: 'Редуктор давления поршневой',
    match: [['редуктор']],
    exclude: ['мембран', HALF_INCH_ALONE],
    prefer: ['поршнев', ...THREE_QUARTERS],
    baseUnit: 'шт',
    newMaterial: loose('Редуктор давления поршневой ¾″', 'шт'),
  },
  pressureReducerMembrane: {
    key: 'pressure_reducer_membrane',
    label: 'Редуктор давления мембранный',
    match: [['редуктор'], ['мембран']],
    prefer: THREE_QUARTERS,
    baseUnit: 'шт',
    newMaterial: loose('Редуктор давления мембранный ¾″', 'шт'),
  },
  pressureGauge: {
    key: 'pressure_gauge',
    label: 'Манометр',
    match: [['манометр']],
    baseUnit: 'шт',
    newMaterial: loose('Манометр', 'шт'),
  },
  fineFilter: {
    key: 'fine_filter',
    label: 'Фильтр тонкой очистки с промывкой',
    match: [['фильтр'], ['тонк', 'промыв', 'самопромыв']],
    prefer: THREE_QUARTERS,
    baseUnit: 'шт',
    newMaterial: loose('Фильтр тонкой очистки с промывкой ¾″', 'шт'),
  },
  cartridgeFilter: {
    key: 'cartridge_filter',
    label: 'Магистральный фильтр 10″ (колба)',
    match: [
      ['колб', 'магистральн', 'big blue', 'bb'],
      ['фильтр', 'колб', 'корпус'],
    ],
    exclude: ['картридж', 'нерж', 'inox'],
    baseUnit: 'шт',
    newMaterial: loose('Магистральный фильтр 10″ (колба) в сборе', 'шт'),
  },
  cartridgeFilterSteel: {
    key: 'cartridge_filter_steel',
    label: 'Магистральный фильтр 20″ из нержавейки',
    match: [
      ['колб', 'магистральн', 'big blue', 'bb'],
      ['фильтр', 'колб', 'корпус'],
      ['нерж', 'inox'],
    ],
    exclude: ['картридж'],
    baseUnit: 'шт',
    newMaterial: loose('Магистральный фильтр 20″ из нержавейки в сборе', 'шт'),
  },
  hammerArrestor: {
    key: 'hammer_arrestor',
    label: 'Гаситель гидроудара',
    match: [['гаситель', 'гидроудар']],
    baseUnit: 'шт',
    newMaterial: loose('Гаситель гидроудара ½″', 'шт'),
  },
  leakController: {
    key: 'leak_controller',
    label: 'Контроллер защиты от протечек',
    match: [LEAK, ['контрол', 'модул', 'блок', ...SET]],
    exclude: [...UPS, 'аккумулятор', 'акб', 'wi-fi', 'wifi'],
    baseUnit: 'шт',
    newMaterial: loose('Контроллер защиты от протечек', 'шт'),
  },
  leakControllerWifi: {
    key: 'leak_controller_wifi',
    label: 'Контроллер защиты от протечек Wi-Fi',
    match: [
      LEAK,
      ['контрол', 'модул', 'блок', ...SET],
      ['wi-fi', 'wifi', 'вай-фай', 'smart', 'tuya'],
    ],
    exclude: UPS,
    baseUnit: 'шт',
    newMaterial: loose('Контроллер защиты от протечек Wi-Fi с аккумулятором', 'шт'),
  },
  leakValve: {
    key: 'leak_valve',
    label: 'Кран с электроприводом',
    match: [['кран'], ['привод', 'электропривод', 'моторизир']],
    prefer: THREE_QUARTERS,
    baseUnit: 'шт',
    inSet: LEAK_SET,
    newMaterial: loose('Кран с электроприводом ¾″', 'шт'),
  },
  leakSensor: {
    key: 'leak_sensor',
    label: 'Датчик протечки',
    match: [['датчик'], ['протеч', 'воды', 'влажн']],
    baseUnit: 'шт',
    inSet: LEAK_SET,
    newMaterial: loose('Датчик протечки', 'шт'),
  },
  leakUps: {
    key: 'leak_ups',
    label: 'ИБП защиты от протечек',
    match: [[...UPS, 'резервн[а-я]* питан'], LEAK],
    exclude: BOILER,
    baseUnit: 'шт',
    newMaterial: loose('ИБП 12 В на DIN-рейку для защиты от протечек', 'шт'),
  },
  storageHeater: {
    key: 'storage_heater',
    label: 'Водонагреватель накопительный',
    match: [['водонагрев', 'бойлер']],
    exclude: ['проточн', 'групп', 'клапан', 'кронштейн', 'анод', 'тэн', 'газ', 'подводк'],
    prefer: ['накоп', '80'],
    baseUnit: 'шт',
    newMaterial: loose('Водонагреватель накопительный 80 л', 'шт'),
  },
  instantHeater6: {
    key: 'instant_heater_6',
    label: 'Водонагреватель проточный 6 кВт',
    match: [['водонагрев', 'нагревател'], ['проточн']],
    exclude: ['газ', '8 ?квт', '8000'],
    prefer: ['6'],
    baseUnit: 'шт',
    newMaterial: loose('Водонагреватель проточный 6 кВт', 'шт'),
  },
  instantHeater8: {
    key: 'instant_heater_8',
    label: 'Водонагреватель проточный 8 кВт',
    match: [['водонагрев', 'нагревател'], ['проточн'], ['8 ?квт', '8000']],
    exclude: ['газ'],
    baseUnit: 'шт',
    newMaterial: loose('Водонагреватель проточный 8 кВт', 'шт'),
  },
  safetyGroup: {
    key: 'safety_group',
    label: 'Группа безопасности водонагревателя',
    match: [['групп'], ['безопасн']],
    baseUnit: 'шт',
    newMaterial: loose('Группа безопасности водонагревателя ¾″', 'шт'),
  },
  bellowsHose: {
    key: 'bellows_hose',
    label: 'Подводка сильфонная',
    match: [
      ['подводк', 'шланг'],
      ['сильфон', 'гофр'],
    ],
    exclude: ['газ', 'стиральн'],
    baseUnit: 'шт',
    newMaterial: loose('Подводка сильфонная нержавеющая ½″, 50 см', 'шт'),
  },
  boilerStabilizer: {
    key: 'boiler_stabilizer',
    label: 'Стабилизатор напряжения для котла',
    match: [['стабилиз'], [...BOILER, '500 ?ва', '0[,.]5 ?ква']],
    exclude: UPS,
    baseUnit: 'шт',
    newMaterial: loose('Стабилизатор напряжения для котла 500 ВА', 'шт'),
  },
  boilerUps: {
    key: 'boiler_ups',
    label: 'ИБП для газового котла',
    match: [[...UPS, 'инвертор'], BOILER],
    exclude: ['протеч', 'аккумулятор', 'акб'],
    baseUnit: 'шт',
    newMaterial: loose('ИБП для газового котла 500 ВА', 'шт'),
  },
  battery: {
    key: 'ups_battery',
    label: 'Аккумулятор для ИБП',
    match: [['аккумулятор', 'акб']],
    exclude: ['дрел', 'шуруповерт', 'инструмент', 'контроллер', 'протеч'],
    prefer: ['12', '55', 'agm'],
    baseUnit: 'шт',
    newMaterial: loose('Аккумулятор AGM 12 В 55 А·ч', 'шт'),
  },
  flueKit: {
    key: 'flue_kit',
    label: 'Дымоход коаксиальный, комплект',
    match: [['дымоход']],
    prefer: ['коаксиал', '60'],
    baseUnit: 'компл.',
    newMaterial: loose('Дымоход коаксиальный 60/100, комплект', 'компл.'),
  },
  gasAlarm: {
    key: 'gas_alarm',
    label: 'Сигнализатор загазованности с клапаном',
    match: [
      ['сигнализ', 'детектор', 'датчик', 'извещател'],
      ['газ', 'загазов', 'метан', 'угарн'],
    ],
    baseUnit: 'компл.',
    newMaterial: loose(
      'Сигнализатор загазованности CH4+CO с электромагнитным клапаном ¾″',
      'компл.',
    ),
  },
  nodePipesPpr: {
    key: 'node_pipes_ppr',
    label: 'Обвязка узла ввода ППР, комплект на воду',
    match: [['обвязк', 'комплект', 'набор'], NODE, ['ппр', 'полипропилен', 'ppr', 'pp-r']],
    baseUnit: 'компл.',
    newMaterial: loose(
      'Обвязка узла ввода ППР 25: трубы ~3 м и фитинги, комплект на воду',
      'компл.',
    ),
  },
  nodePipesPex: {
    key: 'node_pipes_pex',
    label: 'Обвязка узла ввода PEX, комплект на воду',
    match: [['обвязк', 'комплект', 'набор'], NODE, ['pex', 'пекс', 'сшит', 'латун']],
    baseUnit: 'компл.',
    newMaterial: loose(
      'Обвязка узла ввода PEX 20: трубы ~3 м и латунные фитинги, комплект на воду',
      'компл.',
    ),
  },
  nodePipesSteel: {
    key: 'node_pipes_steel',
    label: 'Обвязка узла ввода из нержавейки, комплект на воду',
    match: [['обвязк', 'комплект', 'набор'], NODE, ['нерж', 'inox']],
    baseUnit: 'компл.',
    newMaterial: loose(
      'Обвязка узла ввода из нержавейки 22 под пресс: трубы ~3 м и пресс-фитинги, комплект на воду',
      'компл.',
    ),
  },
  nodePipesCopper: {
    key: 'node_pipes_copper',
    label: 'Обвязка узла ввода из меди, комплект на воду',
    match: [['обвязк', 'комплект', 'набор'], NODE, COPPER],
    baseUnit: 'компл.',
    newMaterial: loose(
      'Обвязка узла ввода из меди 22: трубы ~3 м и фитинги, комплект на воду',
      'компл.',
    ),
  },
  strutProfile: {
    key: 'strut_profile',
    label: 'Профиль монтажный 41×41',
    match: [
      ['профил', 'strut', 'страт'],
      ['монтажн', '41', 'strut', 'перфорир'],
    ],
    exclude: ['гкл', 'гипсокартон', 'led', 'светодиод', 'потолоч', 'стоечн', 'направляющ'],
    baseUnit: 'м',
    newMaterial: loose('Профиль монтажный 41×41 (strut), оцинкованный, с крепежом', 'м'),
  },
  checkerPlate: {
    key: 'checker_plate',
    label: 'Лист рифлёный алюминиевый',
    match: [['лист'], ['рифлен']],
    baseUnit: 'лист',
    newMaterial: loose('Лист алюминиевый рифлёный 1,5 мм, 600×1200', 'лист'),
  },
  dampers: {
    key: 'node_dampers',
    label: 'Демпферы (виброопоры), комплект',
    match: [['демпфер', 'виброопор', 'виброизол']],
    baseUnit: 'компл.',
    newMaterial: loose('Демпферы (виброопоры) для панели узла, комплект', 'компл.'),
  },
  labelStickers: {
    key: 'label_stickers',
    label: 'Наклейки маркировки труб, комплект',
    match: [
      ['наклейк', 'маркировк'],
      ['хвс', 'гвс', 'труб'],
    ],
    exclude: ['бирк'],
    baseUnit: 'компл.',
    newMaterial: loose('Наклейки для маркировки труб ХВС/ГВС, комплект', 'компл.'),
  },
  labelTags: {
    key: 'label_tags',
    label: 'Бирки маркировочные, комплект',
    match: [['бирк']],
    baseUnit: 'компл.',
    newMaterial: loose('Бирки маркировочные на выходы узла и коллектора, комплект', 'компл.'),
  },
  hatchSmall: {
    key: 'hatch_30',
    label: 'Люк ревизионный 30×30',
    match: [['люк'], ['30']],
    exclude: HIDDEN_HATCH,
    baseUnit: 'шт',
    newMaterial: loose('Люк ревизионный 30×30', 'шт'),
  },
  hatchLarge: {
    key: 'hatch_40x60',
    label: 'Люк ревизионный 40×60',
    match: [['люк'], ['40', '60']],
    exclude: HIDDEN_HATCH,
    baseUnit: 'шт',
    newMaterial: loose('Люк ревизионный 40×60', 'шт'),
  },
  hatchHidden: {
    key: 'hatch_hidden',
    label: 'Люк-невидимка под плитку',
    match: [['люк'], HIDDEN_HATCH],
    baseUnit: 'шт',
    newMaterial: loose('Люк-невидимка под плитку 40×60', 'шт'),
  },
  hatchHidden50x60: hiddenHatch(50, 60),
  hatchHidden50x70: hiddenHatch(50, 70),
  hatchHidden60x80: hiddenHatch(60, 80),
  accessDoor: {
    key: 'access_door',
    label: 'Дверь ревизионная сантехшкафа',
    match: [
      ['двер', 'дверц'],
      ['ревизи', 'сантехшкаф', 'сантехническ', 'техническ'],
    ],
    baseUnit: 'шт',
    newMaterial: loose('Дверь ревизионная для сантехшкафа (на всю высоту)', 'шт'),
  },
} satisfies Record<string, MaterialDef>

type Materials = Readonly<Record<string, MaterialDef>>

const M = CABINET_MATERIALS

/** What an item of the cabinet is bought as, by its variant. */
export const ITEM_MATERIALS = {
  ball_valve: { standard: M.ballValve, full_bore: M.ballValveFullBore },
  coarse_filter: { only: M.coarseFilter },
  water_meter: { plain: M.waterMeter, pulse: M.waterMeterPulse },
  check_valve: { only: M.checkValve },
  pressure_reducer: { piston: M.pressureReducer, membrane: M.pressureReducerMembrane },
  cartridge_filter: { bb10: M.cartridgeFilter, bb20_steel: M.cartridgeFilterSteel },
  leak_controller: { basic: M.leakController, wifi: M.leakControllerWifi },
  labels: { stickers: M.labelStickers, tags: M.labelTags },
  access: {
    hatch: M.hatchSmall,
    hatch_large: M.hatchLarge,
    hidden_hatch: M.hatchHidden,
    door: M.accessDoor,
  },
} satisfies Partial<Record<CabinetItemKey, Materials>>

/** Pipes and fittings between the items, for one water. */
export const NODE_PIPE_MATERIALS: Record<NodePipe, MaterialDef> = {
  ppr: M.nodePipesPpr,
  pex: M.nodePipesPex,
  steel: M.nodePipesSteel,
  copper: M.nodePipesCopper,
}

/** Of a size in centimetres, which names may also give in millimetres: «50×60», «500 х 600». */
function hiddenHatch(width: number, height: number): MaterialDef {
  const cross = ' ?[x×х*] ?'
  return {
    key: `hatch_hidden_${width}x${height}`,
    label: `Люк-невидимка под плитку ${width}×${height}`,
    match: [['люк'], HIDDEN_HATCH, [`${width}${cross}${height}`, `${width}0${cross}${height}0`]],
    baseUnit: 'шт',
    newMaterial: loose(`Люк-невидимка под плитку ${width}×${height}`, 'шт'),
  }
}
