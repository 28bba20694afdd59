// Applies a batch of the web client's edits to a room: all of them, or none.
// Each operation sees the effect of those before it. Lengths are millimetres.

import * as v from 'valibot'
import { CeilingLight, type Room, WallElement } from '../../records/room.ts'
import { type RoomElementOp, SiteEditableType } from '../../records/site-edits.ts'
import { ceilingLightPoint, trackEndPoint } from '../../room/ceiling.ts'
import { ELEMENT_KINDS } from '../../room/element-kinds.ts'
import { distanceToBoundary, pointInPolygon } from '../../room/geometry.ts'
import { wallHeight } from '../../room/kinds.ts'
import { type SolvedRoom, solveRoom } from '../../room/solver.ts'
import { sameItem } from './same-item.ts'

export const SITE_EDITABLE_TYPES = SiteEditableType.options
/** How far a point may lie outside and still count as inside. */
export const SITE_EDIT_TOLERANCE_MM = 10

/** What a batch did to one element or light; null where it did not exist. */
export type SiteChange =
  | { kind?: undefined; id: string; before: WallElement | null; after: WallElement | null }
  | { kind: 'ceiling'; id: string; before: CeilingLight | null; after: CeilingLight | null }

export type ElementOpsOutcome =
  | { ok: true; room: Room; changes: SiteChange[] }
  /** `index` is the place of the refused operation in the batch. */
  | { ok: false; code: string; message: string; index: number }

interface Refusal {
  code: string
  message: string
}

/** What differs between wall elements and ceiling lights. */
interface ItemRules<Item> {
  read: (copy: unknown) => Item | null
  /** Whether items like this one may be put on, or changed, from the web at all. */
  mayAdd: (item: Item) => Refusal | null
  mayChange: (item: Item) => Refusal | null
  /** Whether it lies where it says. */
  mayLie: (item: Item) => Refusal | null
  exists: Refusal
  missing: Refusal
  invalid: Refusal
}

type ItemOp<Item> =
  | { add: Item }
  | { remove: string }
  /** Null removes a field. */
  | { change: string; set: object }

const WALL_NOT_FOUND = {
  code: 'wall_not_found',
  message: 'Стены нет в комнате — обновите страницу.',
}

export function applyElementOps(room: Room, ops: readonly RoomElementOp[]): ElementOpsOutcome {
  const elements = new EditedItems(room.elements ?? [], elementRules(room))
  const lights = new EditedItems(room.ceiling ?? [], lightRules(room))

  for (const [index, op] of ops.entries()) {
    const refusal = applyOp(op, elements, lights)
    if (refusal) return { ok: false, ...refusal, index }
  }

  const elementChanges = elements.changes()
  const lightChanges = lights.changes()
  if (elementChanges.length + lightChanges.length === 0) return { ok: true, room, changes: [] }

  return {
    ok: true,
    room: {
      ...room,
      ...(elementChanges.length > 0 && { elements: elements.items }),
      ...(lightChanges.length > 0 && { ceiling: lights.items }),
    },
    changes: [
      ...elementChanges,
      ...lightChanges.map((change) => ({ ...change, kind: 'ceiling' as const })),
    ],
  }
}

function applyOp(
  op: RoomElementOp,
  elements: EditedItems<WallElement>,
  lights: EditedItems<CeilingLight>,
): Refusal | null {
  switch (op.op) {
    case 'add':
      return elements.apply({ add: op.element })
    case 'update':
      return elements.apply({ change: op.id, set: op.set })
    case 'confirm':
      return elements.apply({ change: op.id, set: { confirmed: true } })
    case 'delete':
      return elements.apply({ remove: op.id })
    case 'ceiling_add':
      return lights.apply({ add: op.light })
    case 'ceiling_update':
      return lights.apply({ change: op.id, set: op.set })
    case 'ceiling_confirm':
      return lights.apply({ change: op.id, set: { confirmed: true } })
    case 'ceiling_delete':
      return lights.apply({ remove: op.id })
  }
}

/** A list under edit, which remembers what was touched. */
class EditedItems<Item extends WallElement | CeilingLight> {
  items: Item[]
  readonly #before: readonly Item[]
  readonly #rules: ItemRules<Item>
  readonly #touched = new Set<string>()

  constructor(before: readonly Item[], rules: ItemRules<Item>) {
    this.#before = before
    this.items = [...before]
    this.#rules = rules
  }

  apply(op: ItemOp<Item>): Refusal | null {
    if ('add' in op) return this.#add(op.add)

    const id = 'remove' in op ? op.remove : op.change
    const index = this.items.findIndex((item) => item.id === id)
    const item = this.items[index]
    if (!item) return this.#rules.missing
    const refusal = this.#rules.mayChange(item)
    if (refusal) return refusal

    if ('remove' in op) this.items.splice(index, 1)
    else {
      const changed = this.#rules.read(patched(item, op.set))
      if (!changed) return this.#rules.invalid
      const misplaced = this.#rules.mayLie(changed)
      if (misplaced) return misplaced
      this.items[index] = changed
    }
    this.#touched.add(id)
    return null
  }

  #add(item: Item): Refusal | null {
    const refusal =
      this.#rules.mayAdd(item) ??
      (this.items.some(({ id }) => id === item.id) ? this.#rules.exists : null) ??
      this.#rules.mayLie(item)
    if (refusal) return refusal

    this.items.push(item)
    this.#touched.add(item.id)
    return null
  }

  changes(): { id: string; before: Item | null; after: Item | null }[] {
    return [...this.#touched]
      .map((id) => ({
        id,
        before: this.#before.find((item) => item.id === id) ?? null,
        after: this.items.find((item) => item.id === id) ?? null,
      }))
      .filter(({ before, after }) => !sameItem(before, after))
  }
}

function patched(item: object, set: object): unknown {
  const given = Object.entries(set).filter(([, value]) => value !== undefined)
  const fields = Object.entries({ ...item, ...Object.fromEntries(given) })
  return Object.fromEntries(fields.filter(([, value]) => value !== null))
}

function elementRules(room: Room): ItemRules<WallElement> {
  const editable = ({ type }: WallElement) => ELEMENT_KINDS[type].editedOnSite
  const notEditable = (message: string) => ({ code: 'element_not_editable', message })

  return {
    read: (copy) => readAs(WallElement, copy),
    mayAdd: (element) =>
      editable(element) ? null : notEditable('Такой элемент на сайте не ставят.'),
    mayChange: (element) =>
      editable(element) ? null : notEditable('Этот элемент на сайте не правят.'),
    mayLie: (element) => {
      if (!hasWall(room, element.wallId)) return WALL_NOT_FOUND
      return insideWall(room, element)
        ? null
        : { code: 'element_out_of_wall', message: 'Точка за пределами стены.' }
    },
    exists: { code: 'element_exists', message: 'Элемент с таким id уже есть.' },
    missing: { code: 'element_not_found', message: 'Элемента нет — обновите страницу.' },
    invalid: { code: 'invalid_element', message: 'Неверные данные элемента.' },
  }
}

function lightRules(room: Room): ItemRules<CeilingLight> {
  let solved: SolvedRoom | undefined // once for a batch: operations change no walls

  return {
    read: (copy) => readAs(CeilingLight, copy),
    mayAdd: () => null,
    mayChange: () => null,
    mayLie: (light) => {
      if (!hasWall(room, light.wallId)) return WALL_NOT_FOUND
      solved ??= solveRoom(room)
      return ceilingLightInside(solved, light)
        ? null
        : { code: 'ceiling_out_of_room', message: 'Светильник за пределами комнаты.' }
    },
    exists: { code: 'ceiling_exists', message: 'Светильник с таким id уже есть.' },
    missing: { code: 'ceiling_not_found', message: 'Светильника нет — обновите страницу.' },
    invalid: { code: 'invalid_element', message: 'Неверные данные светильника.' },
  }
}

function readAs<Item>(schema: v.GenericSchema<unknown, Item>, copy: unknown): Item | null {
  const read = v.safeParse(schema, copy)
  return read.success ? read.output : null
}

function hasWall(room: Room, wallId: string): boolean {
  return room.walls.some(({ id }) => id === wallId)
}

/** What was not measured refuses nothing. */
function insideWall(
  room: Room,
  { type, wallId, offset, width = 0, elevation }: WallElement,
): boolean {
  const wall = room.walls.find(({ id }) => id === wallId)
  if (!wall) return false

  const farEnd = offset === undefined ? undefined : offset + (type === 'led' ? width : 0)
  return fits(farEnd, wall.length) && fits(elevation, wallHeight(room, wall))
}

function fits(reach: number | undefined, size: number | undefined): boolean {
  return reach === undefined || size === undefined || reach <= size + SITE_EDIT_TOLERANCE_MM
}

/** Whether a light, and the far end of a track, lie inside the outline. */
export function ceilingLightInside(solved: SolvedRoom, light: CeilingLight): boolean {
  const { corners } = solved
  if (corners.length < 3) return true

  const anchor = ceilingLightPoint(solved, light)
  if (!anchor) return false
  return [anchor, trackEndPoint(solved, light)].every(
    (point) =>
      point === null ||
      pointInPolygon(point, corners) ||
      distanceToBoundary(point, corners) <= SITE_EDIT_TOLERANCE_MM,
  )
}
