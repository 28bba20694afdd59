// What renovation works cost in two cities, for one unit of the work.
// Of rows that fit a work equally well the earliest wins, so their order counts.

import { OVER_INSTALLATION_HATCH } from '../../design/cabinet/operations.ts'
import { type CityPrices, estimate, estimated, given } from './price.ts'
import { type OperationRef, WORK_NORMS, WORK_OPERATIONS } from './work-bindings.ts'

export interface CityWorkRow {
  id: string
  label: string
  unit: string
  /** The technology operations that this row prices. */
  ops: readonly OperationRef[]
  /** The default works that this row prices. */
  norms?: readonly string[]
  prices: CityPrices
}

const NEWER = '2026-10-16'

/** What our own estimates rest on. */
const FROM = {
  plaster: 'от цены штукатурки по маякам, по выработке и сложности',
  painter: 'по дневной выработке, между ценами грунтовки и штукатурки стен',
  ceiling: 'на пятую часть дороже той же работы на стенах',
  tiler: 'по выработке плиточника и дневному заработку на штукатурке по маякам',
  floorer: 'по дневной выработке и заработку на штукатурке по маякам',
  drywall: 'по дневной выработке и заработку на штукатурке с выведением плоскостей',
  electrician: 'по выработке электрика, между ценами розеток и слаботочного кабеля',
  demolition: 'от цены демонтажа плитки, по дневной выработке',
  plumber: 'по выработке сантехника, между ценами установки унитаза и инсталляции',
  chase: 'вдвое дороже штробы под кабель: шире и глубже',
  hatch: 'от цены установки люка 30×30, по размеру и сложности',
  door: 'по дневной выработке и заработку на установке сантехники',
}

export const CITY_WORK_PRICES: readonly CityWorkRow[] = [
  // Стены
  row('primer', 'Грунтовка стен', 'м²', researched([25, 4], [350, 5])),
  row('plaster_beacons', 'Штукатурка стен по маякам', 'м²', researched([270, 4], [2500, 5])),
  row('plaster_rule', 'Штукатурка стен под правило', 'м²', estimated(190, 1750, FROM.plaster)),
  row('plaster_geometry', 'Штукатурка по маякам с выведением плоскостей', 'м²', {
    bishkek: given('works', 350, 0),
    almaty: given('works', 3000, 3),
  }),
  row(
    'plaster_high',
    'Высококачественная штукатурка стен',
    'м²',
    estimated(400, 3500, FROM.plaster),
  ),
  row(
    'plaster_cement_beacons',
    'Штукатурка стен цементная по маякам',
    'м²',
    estimated(350, 3200, FROM.plaster),
  ),
  row(
    'plaster_cement_rule',
    'Штукатурка стен цементная под правило',
    'м²',
    estimated(250, 2300, FROM.plaster),
  ),
  row('corner90', 'Выведение угла под 90°', 'м', estimated(300, 2800, FROM.plaster)),
  row('putty_start', 'Шпаклёвка стен стартовая', 'м²', estimated(90, 900, FROM.painter)),
  row('putty_finish', 'Шпаклёвка стен финишная', 'м²', estimated(100, 1000, FROM.painter)),
  row('sanding', 'Шлифовка стен', 'м²', estimated(50, 500, FROM.painter)),
  row('reinforce', 'Армирование стен стеклохолстом', 'м²', estimated(70, 700, FROM.painter)),
  row('paint', 'Покраска стен', 'м²', estimated(100, 1000, FROM.painter)),
  row('wallpaper', 'Поклейка обоев', 'м²', estimated(130, 1300, FROM.painter)),
  row('decor', 'Декоративная штукатурка', 'м²', estimated(450, 4000, FROM.plaster)),
  row('waterproof_floor', 'Гидроизоляция пола', 'м²', estimated(120, 1200, FROM.painter)),
  row('waterproof_wall', 'Гидроизоляция стен', 'м²', estimated(130, 1300, FROM.painter)),

  // Плитка
  row('tile_wall_ceramic', 'Укладка плитки на стены', 'м²', estimated(700, 6500, FROM.tiler)),
  row(
    'tile_wall_porcelain',
    'Укладка керамогранита на стены',
    'м²',
    estimated(900, 8000, FROM.tiler),
  ),
  row('tile_wall_mosaic', 'Укладка мозаики на стены', 'м²', estimated(1400, 13000, FROM.tiler)),
  row(
    'tile_wall_stone',
    'Укладка натурального камня на стены',
    'м²',
    estimated(1500, 14000, FROM.tiler),
  ),
  row('tile_floor_ceramic', 'Укладка плитки на пол', 'м²', estimated(600, 5500, FROM.tiler)),
  row(
    'tile_floor_porcelain',
    'Укладка керамогранита на пол',
    'м²',
    estimated(750, 6800, FROM.tiler),
  ),
  row('tile_floor_mosaic', 'Укладка мозаики на пол', 'м²', estimated(1300, 12000, FROM.tiler)),
  row(
    'tile_floor_stone',
    'Укладка натурального камня на пол',
    'м²',
    estimated(1400, 13000, FROM.tiler),
  ),
  row('grout', 'Затирка швов', 'м²', researched([80, 4], [1000, 2])),

  // Полы
  row('floor_local', 'Локальное выравнивание пола', 'м²', estimated(120, 1100, FROM.plaster)),
  row('self_level', 'Наливной пол', 'м²', estimated(150, 1400, FROM.plaster)),
  row('self_level_finish', 'Финишный наливной пол', 'м²', estimated(120, 1200, FROM.plaster)),
  row('screed', 'Стяжка пола', 'м²', estimated(250, 2300, FROM.plaster)),
  row('warm_floor', 'Монтаж тёплого пола', 'м²', estimated(250, 2000, FROM.electrician)),
  row('laminate', 'Укладка ламината', 'м²', estimated(150, 1500, FROM.floorer)),
  row('linoleum', 'Укладка линолеума', 'м²', estimated(110, 1100, FROM.floorer)),
  row('parquet', 'Укладка паркета', 'м²', estimated(500, 5000, FROM.floorer)),
  row('engineered', 'Укладка инженерной доски', 'м²', estimated(500, 5000, FROM.floorer)),
  row('spc', 'Укладка SPC (кварцвинила)', 'м²', estimated(160, 1600, FROM.floorer)),
  row('plinth', 'Монтаж плинтуса', 'м', estimated(80, 800, FROM.floorer)),

  // Потолки
  row('ceiling_primer', 'Грунтовка потолка', 'м²', estimated(30, 400, FROM.ceiling)),
  row(
    'ceiling_putty_start',
    'Шпаклёвка потолка стартовая',
    'м²',
    estimated(110, 1100, FROM.ceiling),
  ),
  row(
    'ceiling_putty_finish',
    'Шпаклёвка потолка финишная',
    'м²',
    estimated(120, 1200, FROM.ceiling),
  ),
  row('ceiling_sanding', 'Шлифовка потолка', 'м²', estimated(60, 600, FROM.ceiling)),
  row('ceiling_paint', 'Покраска потолка', 'м²', estimated(120, 1200, FROM.ceiling)),
  row('stretch_ceiling', 'Натяжной потолок', 'м²', estimated(600, 4500, FROM.drywall)),
  row('drywall_ceiling', 'Потолок из ГКЛ', 'м²', estimated(600, 5500, FROM.drywall)),

  // Электрика
  row('el_strobe', 'Штробление стен под проводку', 'м', estimated(120, 900, FROM.electrician)),
  row('el_boxes', 'Установка подрозетника', 'шт', estimated(120, 800, FROM.electrician)),
  row('el_cable', 'Прокладка кабеля в гофре', 'м', estimated(60, 550, FROM.electrician)),
  row('el_panel', 'Сборка электрощита', 'модуль', researched([270, 4], [1650, 2])),
  row('el_points', 'Установка розеток и выключателей', 'точка', researched([250, 7], [1200, 2])),
  row('el_lights', 'Установка светильника', 'шт', estimated(500, 3000, FROM.electrician)),
  row('el_spots', 'Установка точечного светильника', 'шт', estimated(250, 1300, FROM.electrician)),
  row('el_chandeliers', 'Установка люстры', 'шт', estimated(700, 4500, FROM.electrician)),
  row(
    'el_surface_lights',
    'Установка накладного светильника',
    'шт',
    estimated(500, 3000, FROM.electrician),
  ),
  row('el_track', 'Монтаж трековой системы', 'м', estimated(500, 3000, FROM.electrician)),
  row(
    'el_track_heads',
    'Установка светильника на трек',
    'шт',
    estimated(150, 900, FROM.electrician),
  ),
  row(
    'el_junction_boxes',
    'Установка распаечной коробки',
    'шт',
    estimated(400, 2500, FROM.electrician),
  ),
  row('el_lines', 'Прокладка выделенной линии', 'шт', estimated(800, 5000, FROM.electrician)),

  // Демонтаж
  row('demolition_tile', 'Демонтаж плитки', 'м²', researched([220, 3], [1000, 3])),
  row('demolition_wallpaper', 'Снятие обоев', 'м²', estimated(80, 400, FROM.demolition)),
  row('demolition_screed', 'Демонтаж стяжки', 'м²', estimated(400, 1900, FROM.demolition)),
  row('demolition_plaster', 'Демонтаж штукатурки', 'м²', estimated(200, 950, FROM.demolition)),
  row(
    'demolition_pcs',
    'Демонтаж дверей и сантехники',
    'шт',
    estimated(550, 2500, FROM.demolition),
  ),
  row('demolition_area', 'Демонтаж перегородок', 'м²', estimated(330, 1500, FROM.demolition)),

  // Сантехника, отопление и прочее
  row(
    'plumbing_points',
    'Разводка труб водоснабжения и канализации',
    'точка',
    estimated(1000, 8000, FROM.plumber),
  ),
  row('radiator', 'Установка радиатора', 'шт', estimated(1500, 12000, FROM.plumber)),
  row('slopes', 'Отделка откосов', 'м', estimated(350, 3000, FROM.plaster)),
  row('drywall', 'Обшивка гипсокартоном', 'м²', estimated(500, 4500, FROM.drywall)),
  row('sanitary', 'Установка унитаза, раковины, смесителя', 'шт', researched([1200, 4], [9000, 5])),
  row('bath', 'Установка ванны или душевой', 'шт', estimated(2500, 20000, FROM.plumber)),
  row('pl_strobe', 'Штробление под трубы водоснабжения', 'м', estimated(250, 1800, FROM.chase)),
  row('pl_collector', 'Монтаж коллектора (гребёнки)', 'шт', estimated(2500, 20000, FROM.plumber)),
  row(
    'pl_appliance',
    'Подключение стиральной или посудомоечной машины',
    'шт',
    estimated(900, 7000, FROM.plumber),
  ),
  row('pl_boiler', 'Установка водонагревателя', 'шт', estimated(2000, 16000, FROM.plumber)),
  row('pl_towel_rail', 'Установка полотенцесушителя', 'шт', estimated(1800, 15000, FROM.plumber)),
  row('ht_demolition', 'Демонтаж радиатора', 'шт', estimated(600, 5000, FROM.plumber)),
  row('ht_supply', 'Подводка отопления к радиатору', 'точка', estimated(1500, 12000, FROM.plumber)),
  row('ht_reinstall', 'Снятие и установка радиатора', 'шт', estimated(1300, 11000, FROM.plumber)),
  row('ht_pressure', 'Опрессовка системы отопления', 'шт', researched([5000, 2], [40000, 1])),
  row('ht_strobe', 'Штробление под трубы отопления', 'м', estimated(250, 1800, FROM.chase)),
  row('door', 'Установка двери', 'шт', estimated(2000, 15000, FROM.door)),

  // Слаботочные сети и LED
  row('lv_cable', 'Прокладка слаботочного кабеля (UTP, ТВ)', 'м', {
    bishkek: given('works', 40, 0),
    almaty: given('works', 400, 0),
  }),
  row(
    'lv_points',
    'Установка слаботочной розетки (RJ45, ТВ)',
    'шт',
    estimated(300, 1800, FROM.electrician),
  ),
  row('lv_panel', 'Сборка слаботочного щита', 'шт', estimated(2500, 17000, FROM.electrician)),
  row('led_strip', 'Монтаж LED-ленты с профилем', 'м', estimated(280, 1900, FROM.electrician)),
  row('led_driver', 'Установка блока питания LED', 'шт', estimated(650, 4500, FROM.electrician)),

  // Ввод воды, защита от протечек, сантехшкаф
  row('water_inlet', 'Монтаж узла ввода воды', 'шт', estimated(3000, 25000, FROM.plumber)),
  row('leak_protection', 'Монтаж защиты от протечек', 'шт', estimated(4500, 36000, FROM.plumber)),
  row(
    'leak_protection_wifi',
    'Монтаж защиты от протечек (контроллер Wi-Fi)',
    'шт',
    estimated(5000, 40000, FROM.plumber),
  ),
  row('cab_fine_filter', 'Установка промывного фильтра', 'шт', estimated(1000, 8000, FROM.plumber)),
  row(
    'cab_cartridge',
    'Установка магистрального фильтра (колбы)',
    'шт',
    estimated(1100, 8500, FROM.plumber),
  ),
  row('cab_gauge', 'Установка манометра', 'шт', estimated(350, 3000, FROM.plumber)),
  row('cab_hammer', 'Установка гасителя гидроудара', 'шт', estimated(750, 6000, FROM.plumber)),
  row(
    'cab_pipe_steel',
    'Обвязка узла ввода нержавейкой под пресс',
    'шт',
    estimated(3000, 25000, FROM.plumber),
  ),
  row(
    'cab_pipe_copper',
    'Обвязка узла ввода медью (пайка или пресс)',
    'шт',
    estimated(3300, 27000, FROM.plumber),
  ),
  row(
    'cab_frame_profile',
    'Сборка узла на раме из монтажного профиля',
    'шт',
    estimated(2500, 20000, FROM.plumber),
  ),
  row(
    'cab_frame_panel',
    'Сборка узла на панели с демпферами',
    'шт',
    estimated(3000, 25000, FROM.plumber),
  ),
  row(
    'cab_leak_sensor',
    'Установка дополнительного датчика протечки',
    'шт',
    estimated(600, 5000, FROM.plumber),
  ),
  row(
    'cab_leak_ups',
    'Установка ИБП контроллера защиты от протечек',
    'шт',
    estimated(1000, 8000, FROM.plumber),
  ),
  row(
    'cab_backup_storage',
    'Установка резервного бойлера с обвязкой переключения',
    'шт',
    estimated(3000, 25000, FROM.plumber),
  ),
  row(
    'cab_backup_instant',
    'Установка резервного проточного нагревателя с обвязкой переключения',
    'шт',
    estimated(2800, 23000, FROM.plumber),
  ),
  row(
    'cab_gas_boiler',
    'Навеска и обвязка газового котла по воде (без газа)',
    'шт',
    estimated(5000, 40000, FROM.plumber),
  ),
  row(
    'cab_boiler_ups',
    'Установка стабилизатора и ИБП котла',
    'шт',
    estimated(1400, 9500, FROM.electrician),
  ),
  row(
    'cab_flue',
    'Монтаж коаксиального дымохода котла',
    'шт',
    estimated(3000, 25000, FROM.plumber),
  ),
  row(
    'cab_gas_alarm',
    'Монтаж сигнализатора загазованности (без врезки клапана)',
    'шт',
    estimated(1500, 12000, FROM.plumber),
  ),
  row(
    'cab_labels_stickers',
    'Маркировка труб узла (ХВС, ГВС)',
    'шт',
    estimated(400, 2500, FROM.hatch),
  ),
  row(
    'cab_labels_tags',
    'Маркировка узла и выходов коллектора бирками',
    'шт',
    estimated(600, 3800, FROM.hatch),
  ),
  row('cab_access_hatch', 'Установка ревизионного люка 30×30', 'шт', {
    bishkek: given('works', 800, 0),
    almaty: given('works', 5000, 0),
  }),
  row(
    'cab_access_hatch_large',
    'Установка ревизионного люка 40×60',
    'шт',
    estimated(1000, 6500, FROM.hatch),
  ),
  row(
    'cab_access_hidden',
    'Установка невидимого люка под плитку',
    'шт',
    estimated(2200, 12500, FROM.hatch),
  ),
  row(
    'cab_access_door',
    'Установка ревизионной двери сантехшкафа',
    'шт',
    estimated(2000, 12000, FROM.hatch),
  ),

  // Инсталляция и дополнения шкафа
  row('toilet_installation', 'Монтаж инсталляции и подвесного унитаза', 'шт', {
    bishkek: given('works', 3500, 1, NEWER),
    almaty: given('works', 35000, 2, NEWER),
  }),
  row('installation_box', 'Обшивка инсталляции ГКЛ', 'шт', {
    bishkek: estimate(1500, FROM.drywall, NEWER),
    almaty: estimate(13000, FROM.drywall),
  }),
  row('cab_access_over_installation', OVER_INSTALLATION_HATCH, 'шт', {
    bishkek: given('works', 2500, 1),
    almaty: given('works', 14000, 1, NEWER),
  }),
  row('cab_niche_box', 'Короб ГКЛ над инсталляцией под шкаф', 'м²', {
    bishkek: estimate(900, FROM.drywall, NEWER),
    almaty: estimate(8000, FROM.drywall),
  }),
  row('cab_heater_pipes', 'Трубы до вынесенного бойлера (ХВС и ГВС)', 'м', {
    bishkek: estimate(400, FROM.plumber),
    almaty: estimate(3300, FROM.plumber, NEWER),
  }),
]

function row(id: string, label: string, unit: string, prices: CityPrices): CityWorkRow {
  const ops = WORK_OPERATIONS.get(id) ?? [{ key: id }]
  const norms = WORK_NORMS.get(id)
  return { id, label, unit, ops, ...(norms && { norms }), prices }
}

type Given = readonly [price: number, sources: number]

function researched(bishkek: Given, almaty: Given): CityPrices {
  return { bishkek: given('works', ...bishkek), almaty: given('works', ...almaty) }
}
