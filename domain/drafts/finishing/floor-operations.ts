// A floor from its base to its plinth, besides tiles.

import { DEFAULT_MATERIALS, type MaterialDef } from '../../estimate/default-materials.ts'
import { roundQuantity } from '../../estimate/money.ts'
import { materialUse, perPiece, type TechOperation } from '../../estimate/tech-lines.ts'
import { alone, type Stem } from '../../language/stems.ts'
import { formatNumberRu } from '../../language/words.ts'
import { FLOOR_WORD, PAINTING, TILE_STEMS, VINYL_STEMS } from '../../language/work-words.ts'
import type { FloorKind } from '../../records/segments.ts'
import { TECH_MATERIALS } from './materials.ts'
import { finishingOperation, type OperationResult } from './operation.ts'
import { PRIMER_L_PER_PASS } from './wall-operations.ts'

const SCREED_MM = 40
const SCREED_KG_PER_MM = 1.9
const SELF_LEVEL_KG_PER_MM = 1.6

const FLOOR_BASE = { trade: 'plasterer', stage: 'screed', category: 'Полы' } as const

const THIN: readonly Stem[] = ['финиш', 'тонкослой']

/** `finishing`: the thin layer over a screed. */
export function selfLevelOp(thicknessMm: number, finishing: boolean): OperationResult {
  return {
    op: finishingOperation({
      ...FLOOR_BASE,
      key: finishing ? 'self_level_finish' : 'self_level',
      name: finishing ? 'Финишный наливной пол' : 'Наливной пол',
      match: [['наливн', 'заливн', 'самовырав', 'нивелир', 'самонивел']],
      ...(!finishing && { avoid: THIN }),
      prefer: finishing ? THIN : [FLOOR_WORD],
      outputPerDay: 40,
      pauseDays: 3,
      materials: [
        materialUse(DEFAULT_MATERIALS.selfLeveling, SELF_LEVEL_KG_PER_MM * thicknessMm, 10),
        materialUse(DEFAULT_MATERIALS.primer, PRIMER_L_PER_PASS, 5),
      ],
    }),
    note: `Слой ${formatNumberRu(thicknessMm)} мм, ${formatNumberRu(SELF_LEVEL_KG_PER_MM)} кг/м² на мм`,
  }
}

export function screedOp(): OperationResult {
  return {
    op: finishingOperation({
      ...FLOOR_BASE,
      key: 'screed',
      name: 'Стяжка пола',
      match: [['стяжк']],
      exclude: ['наливн', 'самовыравн', 'самонивел'],
      prefer: [FLOOR_WORD, 'цементн', 'пескобетон'],
      outputPerDay: 20,
      pauseDays: 7,
      materials: [materialUse(DEFAULT_MATERIALS.screedMix, SCREED_KG_PER_MM * SCREED_MM, 10)],
    }),
    note: `ЦПС, слой ${SCREED_MM} мм, ${formatNumberRu(SCREED_KG_PER_MM)} кг/м² на мм`,
  }
}

export function floorLocalOp(): OperationResult {
  return {
    op: finishingOperation({
      ...FLOOR_BASE,
      key: 'floor_local',
      name: 'Локальное выравнивание пола',
      match: [['выравнив'], [FLOOR_WORD, 'основан']],
      exclude: ['стен', 'наливн'],
      prefer: ['локальн'],
      outputPerDay: 40,
      pauseDays: 1,
    }),
    note: 'Без сплошной стяжки: перепады до 4 мм на 2 м; смесь — по факту',
  }
}

/** One thermostat for the room, spread over its area as far as that is known. */
export function warmFloorOp(areaM2: number | null, underTile: boolean): OperationResult {
  const thermostats = perPiece(1, roundQuantity(areaM2 ?? 0))
  const start = underTile
    ? 'Мат или кабель в плиточном клее'
    : 'Под покрытие — по инструкции покрытия'
  return {
    op: finishingOperation({
      key: 'warm_floor',
      name: 'Монтаж тёплого пола',
      match: [['тепл[а-я]* пол', 'нагревательн[а-я]* (?:мат|кабел)']],
      exclude: ['(?<!пол ?[+/] ?)стяжк', 'наливн', 'водян', '(?<!под .*)плитк'],
      avoid: ['стяжк'],
      prefer: ['электр', 'мат', 'кабел', 'монтаж'],
      trade: 'electrician',
      stage: 'tile',
      category: 'Полы',
      outputPerDay: 20,
      materials: [
        materialUse(TECH_MATERIALS.warmFloorMat, 1, 0),
        ...(thermostats > 0 ? [materialUse(TECH_MATERIALS.thermostat, thermostats, 0)] : []),
      ],
    }),
    note: `${start}, терморегулятор — 1 на комнату; площадь мата — по свободной части пола, поправьте`,
  }
}

type Covering = Pick<
  TechOperation,
  'name' | 'match' | 'exclude' | 'avoid' | 'outputPerDay' | 'pauseDays' | 'materials'
> & { note: string }

const UNDERLAY = materialUse(DEFAULT_MATERIALS.underlay, 1, 5)
const AFTER_LAYING: readonly Stem[] = ['лак', 'шлиф', 'циклев']

/** «Укладка подложки под ламинат», but not «Ламинат с подложкой и плинтусом», «включая подложку» */
const APART: Stem = '(?<!(?:с|и|,|без|вкл[а-я.]*) |[+/] ?)(?:подложк|плинтус)'

/** «Кварцвиниловый ламинат», but not «Ламинат, виниловая доска», which is a price for both. */
const VINYL_ALONE: Stem = '(?<!ламинат[а-я]*(?:,| и| или| ?/) ?)(?:кварц|винил|spc)'

const COVERINGS: Partial<Record<FloorKind, Covering>> = {
  laminate: {
    name: 'Укладка ламината',
    match: [['ламинат']],
    exclude: [APART, VINYL_ALONE],
    outputPerDay: 30,
    pauseDays: 0,
    materials: [materialUse(DEFAULT_MATERIALS.laminate, 1, 7), UNDERLAY],
    note: 'Прямая укладка, запас 7%, подложка 2–3 мм',
  },
  spc: {
    name: 'Укладка SPC (кварцвинила)',
    match: [[...VINYL_STEMS, 'пвх[- ]плитк', 'плитк[а-я]* пвх']],
    exclude: [APART, 'обо[иеяй]'],
    outputPerDay: 30,
    pauseDays: 0,
    materials: [materialUse(TECH_MATERIALS.spc, 1, 5), UNDERLAY],
    note: 'Замковый, запас 5%; подложка 1–1,5 мм, если нет встроенной',
  },
  engineered: {
    name: 'Укладка инженерной доски',
    match: [['инженер[нк]', 'паркетн[а-я]* доск']],
    exclude: AFTER_LAYING,
    avoid: [alone(['паркет'], ['инженер[нк]'])],
    outputPerDay: 8,
    pauseDays: 1,
    materials: [materialUse(TECH_MATERIALS.engineered, 1, 7)],
    note: 'На клей по стяжке, запас 7%',
  },
  parquet: {
    name: 'Укладка паркета',
    match: [['паркет']],
    exclude: AFTER_LAYING,
    outputPerDay: 8,
    pauseDays: 1,
    materials: [materialUse(DEFAULT_MATERIALS.parquet, 1, 7)],
    note: 'Запас 7%',
  },
  linoleum: {
    name: 'Укладка линолеума',
    match: [['линолеум']],
    exclude: [],
    outputPerDay: 40,
    pauseDays: 0,
    materials: [materialUse(DEFAULT_MATERIALS.linoleum, 1, 10)],
    note: 'Запас 10%',
  },
}

/** Nothing for a floor without a covering, and for tiles, which have an operation of their own. */
export function coveringOp(kind: FloorKind): OperationResult | undefined {
  const found = COVERINGS[kind]
  if (!found) return undefined

  const { note, ...covering } = found
  return {
    op: finishingOperation({
      ...covering,
      key: kind,
      prefer: ['укладк'],
      trade: 'floorer',
      stage: 'floor',
      category: 'Полы',
    }),
    note,
  }
}

/** The catalog may have plinths for ceilings beside it. */
const FLOOR_PLINTH: MaterialDef = {
  ...DEFAULT_MATERIALS.plinth,
  exclude: [...(DEFAULT_MATERIALS.plinth.exclude ?? []), 'потол'],
}

export function plinthOp(): OperationResult {
  return {
    op: finishingOperation({
      key: 'plinth',
      name: 'Монтаж плинтуса',
      match: [['плинтус']],
      exclude: ['потол', 'столешниц', PAINTING, ...TILE_STEMS],
      prefer: ['монтаж', 'напольн'],
      unit: 'м',
      trade: 'carpenter',
      stage: 'install',
      category: 'Полы',
      outputPerDay: 40,
      materials: [materialUse(FLOOR_PLINTH, 1, 7)],
    }),
    note: null,
  }
}
