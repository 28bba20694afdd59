// The estimate of a project, as the brigade would have made it on the web: three works in every
// room and the materials for them. Quantities and prices are the domain's to compute.

import { computeEstimate } from '@crew/domain/estimate/estimate'
import type { EstimateLine, QuantityFormula } from '@crew/domain/records/estimates'
import type { ElementType } from '@crew/domain/records/room'
import type { StageSplit } from '@crew/domain/records/take-off'
import { liveRecordsIn } from '../store/records.ts'
import type { Store } from '../store/store.ts'

interface RoomWork {
  /** Ends the id of its line, which begins with the room's. */
  suffix: string
  name: string
  unit: string
  formula: QuantityFormula
  elementType: ElementType | null
  /** Minor units. */
  price: number
}

const PLASTER = ':plaster'
const SOCKETS = ':sockets'

const ROOM_WORKS: readonly RoomWork[] = [
  {
    suffix: PLASTER,
    name: 'Штукатурка стен',
    unit: 'м²',
    formula: 'wall_area_net',
    elementType: null,
    price: 50_000,
  },
  {
    suffix: ':screed',
    name: 'Стяжка пола',
    unit: 'м²',
    formula: 'floor_area',
    elementType: null,
    price: 0,
  },
  {
    suffix: SOCKETS,
    name: 'Установка розеток',
    unit: 'шт',
    formula: 'element_count',
    elementType: 'socket',
    price: 0,
  },
]

const CABLE_PER_ROOM_M = 10
const PLASTER_M2_PER_BAG = 4

const EMPTY_LINE = {
  catalogItemId: null,
  roomId: null,
  wallId: null,
  elementId: null,
  formula: null,
  elementType: null,
  quantity: null,
  approximate: false,
  missing: [],
  sum: 0,
  note: null,
  origin: 'manual',
  basis: null,
  lineNorms: null,
} satisfies Partial<EstimateLine>

/** The works of all rooms, room by room. */
export function workLines(store: Store, projectId: string): EstimateLine[] {
  const rooms = liveRecordsIn(store, projectId, 'room')
    .map(({ id, change }) => ({ id, sortOrder: change.data.sortOrder, room: change.data.room }))
    .sort((a, b) => a.sortOrder - b.sortOrder || (a.id < b.id ? -1 : 1))

  const lines = rooms.flatMap((room, place) =>
    ROOM_WORKS.map(({ suffix, ...work }, i) => ({
      ...EMPTY_LINE,
      ...work,
      id: room.id + suffix,
      sort: place * ROOM_WORKS.length + i,
      kind: 'work' as const,
      roomId: room.id,
    })),
  )
  return computeEstimate(lines, rooms).lines
}

/** The materials for these works; none without rooms. */
export function materialLines(works: readonly EstimateLine[]): EstimateLine[] {
  const plastered = works.filter(({ id }) => id.endsWith(PLASTER))
  if (plastered.length === 0) return []

  const plasterM2 = plastered.reduce((sum, { quantity }) => sum + (quantity ?? 0), 0)
  const bags = Math.max(1, Math.ceil(plasterM2 / PLASTER_M2_PER_BAG))
  return [
    ...plastered.map(({ id }) =>
      material(id, 'Кабель 3×2,5', 'м', CABLE_PER_ROOM_M, 9000, [{ stage: 'rough', base: 1 }]),
    ),
    material('bags', 'Штукатурка', 'мешок', bags, 45_000, [{ stage: 'walls', base: 1 }]),
  ]
}

/** What a reported line costs by the piece; null for a line without a price. */
export function linePrice(lineId: string): number | null {
  return ROOM_WORKS.find(({ suffix }) => lineId.endsWith(suffix))?.price || null
}

export function isSocketLine({ id }: EstimateLine): boolean {
  return id.endsWith(SOCKETS)
}

function material(
  id: string,
  name: string,
  unit: string,
  quantity: number,
  price: number,
  stageSplit: StageSplit,
): EstimateLine {
  const kind = 'material'
  return { ...EMPTY_LINE, id, sort: 0, kind, name, unit, quantity, price, stageSplit }
}
