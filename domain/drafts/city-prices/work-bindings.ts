// Which works each row of the city prices stands for: technology operations, and default works.
// An operation that a row names belongs to that row, wherever it stands; the others of its key
// belong to the row that takes the key without a name.

import { OVER_INSTALLATION_HATCH } from '../../design/cabinet/operations.ts'

export interface OperationRef {
  key: string
  /** One variant alone. */
  name?: string
}

const OPERATIONS: Record<string, readonly OperationRef[]> = {
  plaster_beacons: [named('plaster', 'Штукатурка стен по маякам'), any('plaster')],
  plaster_rule: [named('plaster', 'Штукатурка стен под правило')],
  plaster_geometry: [named('plaster', 'Штукатурка стен по маякам с выведением плоскостей')],
  plaster_high: [named('plaster', 'Высококачественная штукатурка стен')],
  plaster_cement_beacons: [named('plaster', 'Штукатурка стен цементная по маякам')],
  plaster_cement_rule: [named('plaster', 'Штукатурка стен цементная под правило')],
  tile_wall_ceramic: [named('tile_wall', 'Укладка плитки на стены'), any('tile_wall')],
  tile_wall_porcelain: [named('tile_wall', 'Укладка керамогранита на стены')],
  tile_wall_mosaic: [named('tile_wall', 'Укладка мозаики на стены')],
  tile_wall_stone: [named('tile_wall', 'Укладка натурального камня на стены')],
  tile_floor_ceramic: [named('tile_floor', 'Укладка плитки на пол'), any('tile_floor')],
  tile_floor_porcelain: [named('tile_floor', 'Укладка керамогранита на пол')],
  tile_floor_mosaic: [named('tile_floor', 'Укладка мозаики на пол')],
  tile_floor_stone: [named('tile_floor', 'Укладка натурального камня на пол')],
  grout: [any('grout_wall'), any('grout_floor')],
  demolition_tile: [],
  demolition_wallpaper: [],
  demolition_screed: [],
  demolition_plaster: [],
  demolition_pcs: [],
  demolition_area: [],
  plumbing_points: [any('pl_points')],
  radiator: [any('ht_install')],
  slopes: [],
  drywall: [],
  sanitary: [
    any('pl_toilet'),
    any('pl_sink'),
    any('pl_kitchen_sink'),
    any('pl_mixer'),
    any('pl_hygienic'),
  ],
  bath: [any('pl_bath'), any('pl_shower')],
  pl_appliance: [any('pl_washer'), any('pl_dishwasher')],
  door: [],
  leak_protection_wifi: [named('leak_protection', 'Монтаж защиты от протечек (контроллер Wi-Fi)')],
  cab_pipe_steel: [any('cab_pipe_metal')],
  cab_pipe_copper: [named('cab_pipe_metal', 'Обвязка узла ввода медью (пайка или пресс)')],
  cab_frame_profile: [any('cab_frame')],
  cab_frame_panel: [named('cab_frame', 'Сборка узла на панели с демпферами')],
  cab_backup_storage: [any('cab_backup_heater')],
  cab_backup_instant: [
    named(
      'cab_backup_heater',
      'Установка резервного проточного нагревателя с обвязкой переключения',
    ),
  ],
  cab_labels_stickers: [any('cab_labels')],
  cab_labels_tags: [named('cab_labels', 'Маркировка узла и выходов коллектора бирками')],
  cab_access_hatch: [any('cab_access')],
  cab_access_hatch_large: [named('cab_access', 'Установка ревизионного люка 40×60')],
  cab_access_hidden: [named('cab_access', 'Установка невидимого люка под плитку')],
  cab_access_door: [named('cab_access', 'Установка ревизионной двери сантехшкафа')],
  toilet_installation: [any('pl_toilet_installation')],
  installation_box: [any('pl_installation_box')],
  cab_access_over_installation: [named('cab_access', OVER_INSTALLATION_HATCH)],
}

const NORMS: Record<string, readonly string[]> = {
  primer: ['primer_walls', 'primer', 'primer_finish'],
  plaster_beacons: ['plaster_gypsum'],
  plaster_cement_beacons: ['plaster_cement'],
  putty_finish: ['putty'],
  paint: ['paint'],
  wallpaper: ['wallpaper'],
  waterproof_floor: ['waterproofing'],
  tile_wall_ceramic: ['tile_wall'],
  tile_floor_porcelain: ['tile_floor'],
  grout: ['grout'],
  self_level: ['self_leveling'],
  screed: ['screed'],
  laminate: ['laminate'],
  linoleum: ['linoleum'],
  parquet: ['parquet'],
  plinth: ['plinth'],
  stretch_ceiling: ['stretch_ceiling'],
  el_strobe: ['chasing'],
  el_cable: ['cable'],
  el_points: ['sockets'],
  demolition_tile: ['demolition_tile'],
  demolition_wallpaper: ['demolition_wallpaper'],
  demolition_screed: ['demolition_screed'],
  demolition_plaster: ['demolition_plaster'],
  demolition_pcs: ['demolition_other_pcs'],
  demolition_area: ['demolition_other_area'],
  plumbing_points: ['plumbing_points'],
  radiator: ['radiator'],
  slopes: ['slopes'],
  drywall: ['drywall'],
  sanitary: ['sanitary'],
  bath: ['bath'],
  pl_collector: ['plumbing_collector'],
  pl_appliance: ['plumbing_appliance'],
  pl_boiler: ['plumbing_boiler'],
  pl_towel_rail: ['plumbing_towel_rail'],
  ht_demolition: ['heating_demolition'],
  ht_supply: ['heating_supply'],
  ht_reinstall: ['heating_reinstall'],
  ht_pressure: ['heating_pressure'],
  door: ['door'],
}

/** By the row's id. A row that is not here prices the operation whose key is its id. */
export const WORK_OPERATIONS: ReadonlyMap<string, readonly OperationRef[]> = new Map(
  Object.entries(OPERATIONS),
)

/** By the row's id. Each default work belongs to one row. */
export const WORK_NORMS: ReadonlyMap<string, readonly string[]> = new Map(Object.entries(NORMS))

function any(key: string): OperationRef {
  return { key }
}

function named(key: string, name: string): OperationRef {
  return { key, name }
}
