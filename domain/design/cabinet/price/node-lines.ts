// The price of the pipework in the cabinet: the node that every flat has, its filters and gauges, and
// what holds it.

import type { MaterialDef } from '../../../estimate/default-materials.ts'
import { SEGMENT_LABELS } from '../../../estimate/segments.ts'
import { countedLine, materialUse, perPiece, type TechLine } from '../../../estimate/tech-lines.ts'
import { uncapitalize } from '../../../language/words.ts'
import type { NodePipe, Water } from '../../../records/water-cabinet.ts'
import { type CabinetItem, fittedItem } from '../../cabinet-contents/cabinet.ts'
import { watersText } from '../../cabinet-contents/waters-text.ts'
import { byVariant } from '../by-variant.ts'
import { CABINET_MATERIALS, ITEM_MATERIALS, NODE_PIPE_MATERIALS } from '../materials.ts'
import { CABINET_OPS } from '../operations.ts'
import type { PricedCabinet, PricedScheme } from './line-context.ts'

/** The items that one line prices together, and their short names by variant. */
const NODE_ITEMS = {
  ball_valve: { standard: 'кран шаровой', full_bore: 'кран шаровой полнопроходной' },
  coarse_filter: { only: 'грязевик' },
  water_meter: { plain: 'счётчик', pulse: 'счётчик с импульсным выходом' },
  check_valve: { only: 'обратный клапан' },
  pressure_reducer: { piston: 'редуктор поршневой', membrane: 'редуктор мембранный' },
}
type NodeItemKey = keyof typeof NODE_ITEMS

const PIPE_TEXTS: Record<NodePipe, string> = {
  ppr: 'ППР',
  pex: 'PEX и латунные фитинги',
  steel: 'нержавейка под пресс',
  copper: 'медь',
}

const BOWL_TEXTS: ReadonlyMap<string, string> = new Map([
  ['bb10', '10″, пластик'],
  ['bb20_steel', '20″, нержавейка'],
])

export function nodeLines(priced: PricedCabinet): TechLine[] {
  return [...nodeLine(priced), ...itemLines(priced), ...bindingLine(priced), ...frameLine(priced)]
}

/** Where the node's place comes from. */
export function placeNote({ assumed, place }: PricedScheme['inlet']): string {
  return assumed || !place ? 'Место узла — по стояку, уточните' : 'По техническому плану'
}

function nodeLine({ plan, scheme, cabinet, roomId }: PricedCabinet): TechLine[] {
  const { waters } = scheme.inlet
  if (waters.length === 0) return []

  const items = cabinet.items.filter(isNodeItem)
  const materials = items.map(({ key, variant, count }) =>
    materialUse(
      byVariant<MaterialDef>(ITEM_MATERIALS[key], variant),
      perPiece(count, waters.length),
      0,
    ),
  )
  const changed =
    cabinet.pipe !== cabinet.pipeByClass ||
    cabinet.entries.some((entry) => entry.changed && isNodeItem(entry))
  const basis = `${perWaterText(items, waters)}; обвязка — ${PIPE_TEXTS[cabinet.pipe]} — класс «${SEGMENT_LABELS[plan.segment]}»${changed ? ', с правками бригадира' : ''}`
  return [
    countedLine(
      CABINET_OPS.inlet([...materials, materialUse(NODE_PIPE_MATERIALS[cabinet.pipe], 1, 0)]),
      roomId,
      waters.length,
      basis,
      placeNote(scheme.inlet),
    ),
  ]
}

/** Such as «ХВС и ГВС: кран шаровой, грязевик; обратный клапан — только ХВС». */
export function perWaterText(
  items: readonly Pick<CabinetItem, 'key' | 'variant' | 'label' | 'waters'>[],
  waters: readonly Water[],
): string {
  const onAll = (item: Pick<CabinetItem, 'waters'>) =>
    waters.every((water) => item.waters.includes(water))
  const common = items.filter(onAll).map(itemWord).join(', ') || 'без арматуры'
  const partial = items
    .filter((item) => !onAll(item))
    .map((item) => `; ${itemWord(item)} — только ${watersText(item.waters)}`)
  return `${watersText(waters)}: ${common}${partial.join('')}`
}

function itemWord(item: Pick<CabinetItem, 'key' | 'variant' | 'label'>): string {
  return isNodeItem(item) ? byVariant(NODE_ITEMS[item.key], item.variant) : uncapitalize(item.label)
}

function isNodeItem<Item extends { key: string }>(item: Item): item is Item & { key: NodeItemKey } {
  return Object.hasOwn(NODE_ITEMS, item.key)
}

/** Filters, gauges and arrestors, each priced by the piece. */
function itemLines({ cabinet, roomId }: PricedCabinet): TechLine[] {
  const lines: TechLine[] = []
  const fine = fittedItem(cabinet, 'fine_filter')
  if (fine && fine.count > 0) {
    const op = CABINET_OPS.fineFilter([materialUse(CABINET_MATERIALS.fineFilter, 1, 0)])
    const basis = `Фильтр тонкой очистки с промывкой — ${watersText(fine.waters)}`
    lines.push(
      countedLine(op, roomId, fine.count, basis, 'Слив промывки — в канализацию или ведро'),
    )
  }
  const bowl = fittedItem(cabinet, 'cartridge_filter')
  if (bowl && bowl.count > 0) {
    const material = byVariant(ITEM_MATERIALS.cartridge_filter, bowl.variant)
    const op = CABINET_OPS.cartridge([materialUse(material, 1, 0)])
    const size = BOWL_TEXTS.get(bowl.variant ?? 'bb10') ?? '10″'
    const basis = `Колба ${size} — ${watersText(bowl.waters)}`
    lines.push(countedLine(op, roomId, bowl.count, basis, 'С краном-байпасом для замены картриджа'))
  }
  const gauge = fittedItem(cabinet, 'pressure_gauge')
  if (gauge && gauge.count > 0) {
    const op = CABINET_OPS.gauge([materialUse(CABINET_MATERIALS.pressureGauge, 1, 0)])
    const more = gauge.perUnit > 1 ? ', до и после колбы' : ''
    const basis = `По ${gauge.perUnit} на воду (${watersText(gauge.waters)}): после редуктора${more}`
    lines.push(countedLine(op, roomId, gauge.count, basis, null))
  }
  const arrestor = fittedItem(cabinet, 'hammer_arrestor')
  if (arrestor && arrestor.count > 0) {
    const op = CABINET_OPS.hammer([materialUse(CABINET_MATERIALS.hammerArrestor, 1, 0)])
    const basis = `Гаситель гидроудара — ${watersText(arrestor.waters)}`
    lines.push(countedLine(op, roomId, arrestor.count, basis, null))
  }
  return lines
}

/** Pipes that are pressed or soldered take their own work. */
function bindingLine({ scheme, cabinet: { pipe }, roomId }: PricedCabinet): TechLine[] {
  const { waters } = scheme.inlet
  if ((pipe !== 'steel' && pipe !== 'copper') || waters.length === 0) return []

  const basis = `Обвязка узла — ${PIPE_TEXTS[pipe]}: ${watersText(waters)}`
  return [countedLine(CABINET_OPS.pipeMetal([], pipe), roomId, waters.length, basis, null)]
}

function frameLine({ cabinet, roomId }: PricedCabinet): TechLine[] {
  const { checkerPlate, strutProfile, dampers } = CABINET_MATERIALS
  const variant = fittedItem(cabinet, 'node_frame')?.variant
  if (variant === 'panel') {
    const materials = [
      materialUse(checkerPlate, 1, 0),
      materialUse(strutProfile, 2, 0),
      materialUse(dampers, 1, 0),
    ]
    const basis = 'Панель из рифлёного листа на профиле 41×41 (≈2 м), демпферы под арматуру'
    return [countedLine(CABINET_OPS.frame(materials, variant), roomId, 1, basis, null)]
  }
  if (variant === 'profile') {
    const materials = [materialUse(strutProfile, 4, 0)]
    const basis = 'Рама из профиля 41×41 (≈4 м), арматура — на консолях'
    return [countedLine(CABINET_OPS.frame(materials, variant), roomId, 1, basis, null)]
  }
  return []
}
