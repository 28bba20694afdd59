// What building materials cost in two cities, for one unit of sale: a bag, a roll, a metre.
// There is one row for each material key that any work uses. Its unit and pack are those of the
// material's definition, so that the price of a base unit is `price / packSize`.

import { MANIFOLD_SIZES } from '../../design/plumbing/fixtures.ts'
import { outputsText } from '../../design/plumbing/texts.ts'
import { type CityPrices, estimate, estimated, given } from './price.ts'

export interface CityMaterialRow {
  key: string
  /** The unit of sale. */
  unit: string
  /** How many base units one unit of sale holds; null when it is the base unit. */
  packSize: number | null
  packUnit: string | null
  prices: CityPrices
}

const NEWER = '2026-10-16'

/** What our own estimates rest on. */
const FROM = {
  mix: 'от цены гипсовой штукатурки, по составу и фасовке',
  wallpaper: 'от цены обоев, по расходу и назначению',
  covering: 'от цены ламината, по классу материала',
  cable: 'от цены кабеля 3×2,5, по количеству меди',
  electric: 'от цен кабеля и подрозетника, по сложности изделия',
  pipes: 'от цены комплекта обвязки ППР, по материалу и размеру',
  fittings: 'между ценами комплекта обвязки ППР и контроллера протечек, по сложности изделия',
  devices: 'от цены контроллера протечек с Wi-Fi, по сложности прибора',
  door: 'от цены двери сантехшкафа, по размеру',
  hatch: 'по площади, между люками-невидимками 40×60 и 60×80',
}

export const CITY_MATERIAL_PRICES: readonly CityMaterialRow[] = [
  // Отделка
  row('gypsum_plaster', ['мешок', 30, 'кг'], inShops([670, 3], [3200, 3])),
  row('cement_plaster', ['мешок', 25, 'кг'], estimated(400, 2200, FROM.mix)),
  row('primer', ['канистра', 10, 'л'], estimated(800, 4500, FROM.mix)),
  row('putty_start', ['мешок', 25, 'кг'], estimated(550, 2700, FROM.mix)),
  row('putty', ['мешок', 20, 'кг'], estimated(600, 3200, FROM.mix)),
  row('decor_plaster', ['мешок', 25, 'кг'], estimated(1500, 9000, FROM.mix)),
  row('fiberglass', ['рулон', 50, 'м²'], estimated(1300, 7500, FROM.wallpaper)),
  row('fiberglass_glue', ['ведро', 10, 'кг'], estimated(900, 5000, FROM.wallpaper)),
  row('beacon', 'шт', estimated(60, 350, FROM.mix)),
  row('drywall', ['лист', 3, 'м²'], estimated(550, 2900, FROM.mix)),
  row('paint', ['ведро', 10, 'л'], estimated(1800, 10000, FROM.wallpaper)),
  row('wallpaper', ['рулон', 10.6, 'м²'], inShops([1530, 3], [11000, 3])),
  row('wallpaper_glue', 'упак.', estimated(350, 2200, FROM.wallpaper)),
  row('tile', 'м²', estimated(750, 4500, FROM.covering)),
  row('floor_tile', 'м²', estimated(850, 5000, FROM.covering)),
  row('porcelain_tile', 'м²', estimated(1100, 6500, FROM.covering)),
  row('mosaic', 'м²', estimated(2500, 15000, FROM.covering)),
  row('stone_tile', 'м²', estimated(4000, 25000, FROM.covering)),
  row('tile_adhesive', ['мешок', 25, 'кг'], estimated(420, 2300, FROM.mix)),
  row('grout', ['упак.', 2, 'кг'], estimated(250, 1400, FROM.mix)),
  row('tile_clips', ['упак.', 100, 'шт'], inShops([260, 2], [845, 3])),
  row('waterproofing', ['ведро', 15, 'кг'], estimated(2500, 14000, FROM.mix)),
  row('waterproof_tape', ['рулон', 10, 'м'], estimated(600, 3500, FROM.wallpaper)),
  row('screed_mix', ['мешок', 40, 'кг'], estimated(320, 1700, FROM.mix)),
  row('self_leveling', ['мешок', 25, 'кг'], estimated(550, 3200, FROM.mix)),
  row('warm_floor_mat', 'м²', estimated(2200, 13000, FROM.covering)),
  row('thermostat', 'шт', estimated(2000, 12000, FROM.covering)),
  row('laminate', 'м²', inShops([670, 3], [5050, 3])),
  row('underlay', 'м²', estimated(90, 600, FROM.covering)),
  row('linoleum', 'м²', estimated(500, 3200, FROM.covering)),
  row('parquet', 'м²', estimated(2800, 18000, FROM.covering)),
  row('engineered_board', 'м²', estimated(3500, 23000, FROM.covering)),
  row('spc', 'м²', estimated(1200, 8500, FROM.covering)),
  row('plinth', ['шт', 2.5, 'м'], {
    bishkek: given('materials', 350, 2),
    almaty: given('materials', 1600, 3),
  }),

  // Электрика
  row('cable_3x1.5', 'м', estimated(75, 540, FROM.cable)),
  row('cable', 'м', inShops([115, 3], [840, 3])),
  row('cable_3x6', 'м', estimated(270, 2000, FROM.cable)),
  row('conduit', ['бухта', 50, 'м'], estimated(500, 3000, FROM.electric)),
  row('socket_box', 'шт', inShops([20, 2], [90, 3])),
  row('alabaster', ['мешок', 5, 'кг'], estimated(100, 500, FROM.mix)),
  row('panel_box', 'шт', estimated(900, 5000, FROM.electric)),
  row('breaker', 'шт', estimated(200, 1200, FROM.electric)),
  row('rcd', 'шт', estimated(1200, 7500, FROM.electric)),
  row('junction_box', 'шт', estimated(60, 350, FROM.electric)),
  row('junction_clamps', 'шт', estimated(150, 900, FROM.electric)),

  // Сантехника
  row('ppr_pipe_20', 'м', estimated(70, 400, FROM.pipes)),
  row('ppr_pipe_25', 'м', estimated(100, 600, FROM.pipes)),
  row('pex_pipe_16', 'м', estimated(90, 550, FROM.pipes)),
  row('ppr_fitting', 'шт', estimated(25, 130, FROM.pipes)),
  row('pex_fitting', 'шт', estimated(180, 1000, FROM.pipes)),
  row('water_outlet', 'шт', estimated(200, 1100, FROM.pipes)),
  row('sewer_pipe_50', 'м', estimated(130, 700, FROM.pipes)),
  row('sewer_pipe_110', 'м', estimated(260, 1400, FROM.pipes)),
  row('sewer_fitting', 'шт', estimated(70, 400, FROM.pipes)),
  ...MANIFOLD_SIZES.map(manifold),

  // Отопление
  row('radiator_section', 'шт', estimated(700, 4000, FROM.fittings)),
  row('panel_radiator', 'шт', estimated(7500, 42000, FROM.fittings)),
  row('radiator_bracket', 'шт', estimated(60, 350, FROM.fittings)),
  row('radiator_kit', 'шт', estimated(250, 1400, FROM.fittings)),
  row('radiator_ball_valve', 'шт', estimated(350, 2000, FROM.fittings)),
  row('thermostatic_valve', 'шт', estimated(700, 4000, FROM.fittings)),
  row('thermostatic_head', 'шт', estimated(900, 5000, FROM.fittings)),
  row('return_valve', 'шт', estimated(500, 2800, FROM.fittings)),
  row('bottom_connection_unit', 'шт', estimated(1300, 7500, FROM.fittings)),

  row('cable_3x4', 'м', estimated(185, 1350, FROM.cable)),

  // Слаботочные сети и LED
  row('utp_cable', 'м', estimated(25, 180, FROM.cable)),
  row('coax_cable', 'м', estimated(25, 180, FROM.cable)),
  row('lv_box', 'шт', estimated(2500, 14000, FROM.electric)),
  row('tv_splitter', 'шт', estimated(150, 900, FROM.electric)),
  row('patch_panel', 'шт', estimated(2200, 12500, FROM.electric)),
  row('lan_switch', 'шт', estimated(4500, 26000, FROM.electric)),
  row('led_strip', ['катушка', 5, 'м'], estimated(900, 5000, FROM.electric)),
  row('led_profile', ['шт', 2, 'м'], estimated(500, 2800, FROM.electric)),
  row('led_driver', 'шт', estimated(1500, 8500, FROM.electric)),

  // Сантехшкаф
  row('ball_valve', 'шт', estimated(450, 2500, FROM.fittings)),
  row('coarse_filter', 'шт', estimated(300, 1700, FROM.fittings)),
  row('water_meter', 'шт', estimated(900, 5000, FROM.fittings)),
  row('check_valve', 'шт', estimated(350, 2000, FROM.fittings)),
  row('pressure_reducer', 'шт', estimated(1500, 8500, FROM.fittings)),
  row('pressure_gauge', 'шт', estimated(350, 2000, FROM.fittings)),
  row('fine_filter', 'шт', estimated(3500, 20000, FROM.fittings)),
  row('cartridge_filter', 'шт', estimated(2500, 14000, FROM.fittings)),
  row('hammer_arrestor', 'шт', estimated(1500, 8500, FROM.fittings)),
  row('leak_controller', 'шт', estimated(14000, 70000, FROM.devices)),
  row('leak_valve', 'шт', estimated(7500, 38000, FROM.devices)),
  row('leak_sensor', 'шт', estimated(900, 4500, FROM.devices)),
  row('ball_valve_full_bore', 'шт', estimated(900, 5000, FROM.fittings)),
  row('water_meter_pulse', 'шт', estimated(1600, 9000, FROM.fittings)),
  row('pressure_reducer_membrane', 'шт', estimated(3500, 20000, FROM.fittings)),
  row('cartridge_filter_steel', 'шт', estimated(12000, 65000, FROM.fittings)),
  row('leak_controller_wifi', 'шт', {
    bishkek: given('materials', 23000, 1),
    almaty: given('materials', 115000, 1),
  }),
  row('leak_ups', 'шт', estimated(4000, 20000, FROM.devices)),
  row('storage_heater', 'шт', estimated(13000, 65000, FROM.devices)),
  row('instant_heater_6', 'шт', estimated(9000, 45000, FROM.devices)),
  row('instant_heater_8', 'шт', estimated(11000, 55000, FROM.devices)),
  row('safety_group', 'шт', estimated(1200, 7000, FROM.fittings)),
  row('bellows_hose', 'шт', estimated(250, 1400, FROM.fittings)),
  row('boiler_stabilizer', 'шт', estimated(4500, 23000, FROM.devices)),
  row('boiler_ups', 'шт', estimated(9000, 45000, FROM.devices)),
  row('ups_battery', 'шт', estimated(8000, 40000, FROM.devices)),
  row('flue_kit', 'компл.', estimated(4000, 20000, FROM.devices)),
  row('gas_alarm', 'компл.', estimated(9000, 45000, FROM.devices)),
  row('node_pipes_ppr', 'компл.', {
    bishkek: given('materials', 1100, 0),
    almaty: given('materials', 6000, 0),
  }),
  row('node_pipes_pex', 'компл.', estimated(2200, 12000, FROM.pipes)),
  row('node_pipes_steel', 'компл.', estimated(4500, 25000, FROM.pipes)),
  row('node_pipes_copper', 'компл.', estimated(5500, 30000, FROM.pipes)),
  row('strut_profile', 'м', estimated(350, 1900, FROM.pipes)),
  row('checker_plate', 'лист', estimated(2500, 13500, FROM.pipes)),
  row('node_dampers', 'компл.', estimated(600, 3300, FROM.pipes)),
  row('label_stickers', 'компл.', estimated(150, 800, FROM.pipes)),
  row('label_tags', 'компл.', estimated(250, 1400, FROM.pipes)),
  row('hatch_30', 'шт', estimated(400, 2000, FROM.door)),
  row('hatch_40x60', 'шт', estimated(900, 4500, FROM.door)),
  row('hatch_hidden', 'шт', {
    bishkek: given('materials', 4100, 2, NEWER),
    almaty: given('materials', 60500, 1, NEWER),
  }),
  row('hatch_hidden_50x60', 'шт', {
    bishkek: estimate(5000, FROM.hatch),
    almaty: estimate(67050, FROM.hatch, NEWER),
  }),
  row('hatch_hidden_50x70', 'шт', {
    bishkek: estimate(5750, FROM.hatch),
    almaty: estimate(72500, FROM.hatch, NEWER),
  }),
  row('hatch_hidden_60x80', 'шт', {
    bishkek: given('materials', 7700, 0),
    almaty: given('materials', 86650, 1, NEWER),
  }),

  row('gkl_profile', ['шт', 3, 'м'], estimated(200, 1100, FROM.mix)),
  row('access_door', 'шт', {
    bishkek: given('materials', 9000, 0),
    almaty: given('materials', 45000, 0),
  }),
]

type Pack = readonly [unit: string, size: number, baseUnit: string]

function row(key: string, sale: string | Pack, prices: CityPrices): CityMaterialRow {
  const [unit, packSize, packUnit] = typeof sale === 'string' ? [sale, null, null] : sale
  return { key, unit, packSize, packUnit, prices }
}

function manifold(outputs: number): CityMaterialRow {
  const from = `гребёнка ¾″ с кранами на ${outputsText(outputs)}`
  return row(
    `manifold_${outputs}`,
    'шт',
    estimated(500 + 500 * outputs, 3000 + 3000 * outputs, from),
  )
}

type Given = readonly [price: number, sources: number]

function inShops(bishkek: Given, almaty: Given): CityPrices {
  return { bishkek: given('materials', ...bishkek), almaty: given('materials', ...almaty) }
}
