// The finishing materials that the default ones lack.

import {
  DEFAULT_MATERIALS,
  LOCAL_BRANDS,
  loose,
  type MaterialDef,
  NOT_FOR_WALLS,
  OTHER_TILES,
  pack,
} from '../../estimate/default-materials.ts'
import { byItself, comesWith, type Stem } from '../../language/stems.ts'
import { DECOR_PLASTER_STEMS, PUTTY_STEMS, VINYL_STEMS } from '../../language/work-words.ts'

/** «Мат с терморегулятором» is a mat. */
const THERMOSTAT: readonly Stem[] = ['терморегул', 'термостат'].map(byItself)

const MATERIALS = {
  puttyStart: {
    key: 'putty_start',
    label: 'Стартовая шпаклёвка',
    match: [PUTTY_STEMS],
    exclude: ['финиш', '[a-z]*finish', 'левкас', ...NOT_FOR_WALLS],
    prefer: ['старт', 'базов', ...LOCAL_BRANDS],
    baseUnit: 'кг',
    newMaterial: pack('Шпаклёвка стартовая, 25 кг', 'мешок', 25, 'кг'),
  },
  puttyFinish: DEFAULT_MATERIALS.putty,
  fiberglass: {
    key: 'fiberglass',
    label: 'Стеклохолст или малярный флизелин',
    match: [['стеклохолст', 'стекловолок', 'паутинк', 'флизелин', 'стеклообо']],
    exclude: ['клей', 'обо[иеяй]'],
    baseUnit: 'м²',
    newMaterial: pack('Стеклохолст малярный, 50 м²', 'рулон', 50, 'м²'),
  },
  fiberglassGlue: {
    key: 'fiberglass_glue',
    label: 'Клей для стеклохолста',
    match: [['клей'], ['стеклохолст', 'стеклообо', 'паутинк']],
    prefer: LOCAL_BRANDS,
    baseUnit: 'кг',
    newMaterial: pack('Клей для стеклохолста, 10 кг', 'ведро', 10, 'кг'),
  },
  beacon: {
    key: 'beacon',
    label: 'Маяк штукатурный',
    match: [['мая[кч]']],
    baseUnit: 'шт',
    newMaterial: loose('Маяк штукатурный 6 мм, 3 м', 'шт'),
  },
  porcelainTile: {
    key: 'porcelain_tile',
    label: 'Керамогранит',
    match: [['керамогранит']],
    exclude: ['клей', 'затирк', 'крестик', 'свп', ...OTHER_TILES],
    prefer: ['керамогранит'], // else its price would be that of plain floor tiles, which want it, too
    baseUnit: 'м²',
    newMaterial: loose('Керамогранит', 'м²'),
  },
  mosaic: {
    key: 'mosaic',
    label: 'Мозаика',
    match: [['мозаик']],
    exclude: ['клей', 'затирк'],
    baseUnit: 'м²',
    newMaterial: loose('Мозаика', 'м²'),
  },
  stoneTile: {
    key: 'stone_tile',
    label: 'Натуральный камень',
    match: [['мрамор', 'гранит(?!н)', 'травертин', 'оникс', 'камен', 'камн']],
    exclude: ['керамогранит', 'искусствен', 'клей', 'затирк'],
    baseUnit: 'м²',
    newMaterial: loose('Натуральный камень (плитка)', 'м²'),
  },
  levelingClips: {
    key: 'tile_clips',
    label: 'СВП (клипсы)',
    match: [['свп', 'клипс', 'выравниван[а-я]* плитк']],
    baseUnit: 'шт',
    newMaterial: pack('СВП, клипсы (100 шт)', 'упак.', 100, 'шт'),
  },
  waterproofTape: {
    key: 'waterproof_tape',
    label: 'Гидроизоляционная лента',
    match: [['лент'], ['гидроизол']],
    baseUnit: 'м',
    newMaterial: pack('Лента гидроизоляционная, 10 м', 'рулон', 10, 'м'),
  },
  warmFloorMat: {
    key: 'warm_floor_mat',
    label: 'Нагревательный мат',
    match: [['тепл[а-я]* пол', 'нагреват']],
    exclude: [...THERMOSTAT, 'датчик', 'подлож', 'сетк', 'водян'],
    prefer: ['мат'],
    baseUnit: 'м²',
    newMaterial: loose('Тёплый пол, нагревательный мат', 'м²'),
  },
  thermostat: {
    key: 'thermostat',
    label: 'Терморегулятор тёплого пола',
    match: [THERMOSTAT],
    // A radiator's thermostatic valve and a thermostatic mixer are no floor thermostats.
    exclude: ['клапан', 'вентил', 'кран', 'головк', 'смесител', 'радиатор'],
    baseUnit: 'шт',
    inSet: [['терморегул', 'термостат'].map(comesWith)],
    newMaterial: loose('Терморегулятор тёплого пола', 'шт'),
  },
  engineered: {
    key: 'engineered_board',
    label: 'Инженерная доска',
    match: [['инженерн']],
    exclude: ['клей', 'лак'],
    baseUnit: 'м²',
    newMaterial: loose('Инженерная доска', 'м²'),
  },
  spc: {
    key: 'spc',
    label: 'SPC (кварцвинил)',
    match: [VINYL_STEMS],
    exclude: [byItself('подлож'), 'плинтус', 'клей', 'обо[иеяй]'],
    baseUnit: 'м²',
    newMaterial: loose('SPC-ламинат (кварцвинил)', 'м²'),
  },
  decorPlaster: {
    key: 'decor_plaster',
    label: 'Декоративная штукатурка',
    match: [DECOR_PLASTER_STEMS],
    exclude: ['грунт', 'воск'],
    prefer: LOCAL_BRANDS,
    baseUnit: 'кг',
    newMaterial: pack('Декоративная штукатурка, 25 кг', 'мешок', 25, 'кг'),
  },
} satisfies Record<string, MaterialDef>

export const TECH_MATERIALS: Readonly<Record<keyof typeof MATERIALS, MaterialDef>> = MATERIALS
