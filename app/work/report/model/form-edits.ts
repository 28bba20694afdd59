// What the crew does to the report form, each as a function from one state to the next.
// An amount that the app fills in says where it came from; a typed one says nothing.

import { workRemaining } from '@crew/domain/contract/reports/progress'
import type { DictatedQuantity } from '@crew/domain/dictation/report/ai'
import type { QuickPick, RepeatedItem } from '@crew/domain/dictation/report/suggestions'
import type { ProjectWork, ReportAssist, ReportDay } from '@crew/domain/records/reports'
import { parseQuantity, quantityInput } from './amounts'
import type { ReportFormState, ReportLineEntry, ReportOtherEntry } from './form'

// --- Works of the estimate ---

interface Tick {
  itemId: string
  /** Null where nothing can be filled in by one tap. */
  quick: QuickPick | null
  /** Walls that no report covers yet. */
  openWalls?: string[]
  /** What the plan gives these walls; missing as long as they are all of the room's. */
  openShare?: number | null
}

/**
 * Ticks a work and offers what is left of it, or of it on the open walls. One that was taken off comes
 * back with the amount that the crew gave it.
 */
export function checkWork(
  form: ReportFormState,
  work: ProjectWork,
  { itemId, quick, openWalls = [], openShare }: Tick,
): ReportFormState {
  const before = form.unticked?.[work.lineId]
  if (before && isByHand(before)) return withEntry(form, work.lineId, before)

  const remaining = Math.min(workRemaining(work), openShare || Number.POSITIVE_INFINITY)
  const isOpen = remaining > 0
  return withEntry(form, work.lineId, {
    itemId: form.lines[work.lineId]?.itemId ?? itemId,
    quantity: isOpen ? quantityInput(remaining) : '',
    auto: isOpen ? 'remaining' : null,
    wallIds: isOpen && quick === 'walls' ? [...openWalls] : [],
    work: itemWork(work),
  })
}

function isByHand({ auto, quantity }: ReportLineEntry): boolean {
  return auto === 'walls' || (auto === null && quantity !== '')
}

export function uncheckWork(form: ReportFormState, lineId: string): ReportFormState {
  const { [lineId]: entry, ...lines } = form.lines
  return entry ? { ...form, lines, unticked: { ...form.unticked, [lineId]: entry } } : form
}

/** Walls that were marked only because the whole rest was offered don't fit another amount. */
export function typeQuantity(
  form: ReportFormState,
  lineId: string,
  quantity: string,
): ReportFormState {
  return patchEntry(form, lineId, ({ auto, wallIds }) => ({
    quantity,
    auto: null,
    wallIds: auto === 'remaining' ? [] : wallIds,
  }))
}

/** Marks a wall as done today, or takes the mark back. `shareOf` gives what the plan has on walls. */
export function toggleWall(
  form: ReportFormState,
  lineId: string,
  wallId: string,
  shareOf: (wallIds: string[]) => number | null,
): ReportFormState {
  const { wallIds = [] } = form.lines[lineId] ?? {}
  const others = wallIds.filter((id) => id !== wallId)
  const chosen = others.length < wallIds.length ? others : [...wallIds, wallId]
  return chooseWalls(form, lineId, chosen, shareOf(chosen))
}

/**
 * `quantity` is the walls' share of the plan; without one the amount stays as it was. Without walls a
 * typed amount stays too.
 */
export function chooseWalls(
  form: ReportFormState,
  lineId: string,
  wallIds: readonly string[],
  quantity: number | null,
): ReportFormState {
  return patchEntry(form, lineId, ({ auto }) => {
    if (wallIds.length === 0) return { wallIds: [], ...(auto && { quantity: '', auto: null }) }
    if (quantity === null || quantity <= 0) return { wallIds: [...wallIds] }
    return { wallIds: [...wallIds], quantity: quantityInput(quantity), auto: 'walls' }
  })
}

export function fillRemaining(
  form: ReportFormState,
  work: ProjectWork,
  wallIds: readonly string[] = [],
): ReportFormState {
  const remaining = workRemaining(work)
  return patchEntry(form, work.lineId, ({ quantity }) => ({
    quantity: remaining > 0 ? quantityInput(remaining) : quantity,
    auto: remaining > 0 ? 'room' : null,
    wallIds: [...wallIds],
  }))
}

/** To the next whole number up or down; down to nothing leaves the field empty. */
export function stepQuantity(form: ReportFormState, lineId: string, step: number): ReportFormState {
  return patchEntry(form, lineId, ({ quantity }) => {
    const current = parseQuantity(quantity) ?? 0
    const whole = step > 0 ? Math.floor(current) : Math.ceil(current)
    const next = Math.max(0, whole + Math.round(step))
    return { quantity: next === 0 ? '' : String(next), auto: null }
  })
}

function withEntry(form: ReportFormState, lineId: string, entry: ReportLineEntry): ReportFormState {
  return { ...form, lines: { ...form.lines, [lineId]: entry } }
}

function patchEntry(
  form: ReportFormState,
  lineId: string,
  patch: (entry: ReportLineEntry) => Partial<ReportLineEntry>,
): ReportFormState {
  const entry = form.lines[lineId]
  return entry ? withEntry(form, lineId, { ...entry, ...patch(entry) }) : form
}

function itemWork({ estimateId, catalogItemId, roomId, name, unit }: RepeatedItem | ProjectWork) {
  return { estimateId, catalogItemId, roomId, name, unit }
}

// --- Many works at once ---

/** Notes that an aid was used, once each. */
function withAssist(form: ReportFormState, kind: ReportAssist): ReportFormState {
  const { assist = [] } = form
  return assist.includes(kind) ? form : { ...form, assist: [...assist, kind] }
}

/** Takes over the works of the previous report; their amounts are today's to type. */
export function applyPrevious(
  form: ReportFormState,
  items: readonly RepeatedItem[],
  day: ReportDay,
  newId: () => string,
): { state: ReportFormState; added: number } {
  const lines = { ...form.lines }
  const others = [...form.others]
  let added = 0
  for (const item of items) {
    const { lineId, name, unit, roomId, wallIds } = item
    if (lineId === null ? others.some((row) => isSameWork(row, item)) : lines[lineId]) continue

    added += 1
    const itemId = newId()
    if (lineId === null) {
      others.push({ ...otherRow(itemId), name, unit, roomId, auto: 'fill' })
    } else {
      lines[lineId] = {
        itemId,
        quantity: '',
        auto: 'fill',
        wallIds: [],
        ...(wallIds.length > 0 && { prevWallIds: [...wallIds] }),
        work: itemWork(item),
      }
    }
  }
  return { state: withAssist({ ...form, day, lines, others }, 'repeat'), added }
}

type NamedWork = Pick<ReportOtherEntry, 'name' | 'unit' | 'roomId'>

function isSameWork(one: NamedWork, other: NamedWork): boolean {
  const key = ({ name, unit, roomId }: NamedWork) =>
    JSON.stringify([name.trim().toLowerCase(), unit.trim(), roomId])
  return key(one) === key(other)
}

export interface ResolvedItem {
  work: ProjectWork
  quantity: DictatedQuantity
}

const DICTATED_AUTO = { said: null, walls: 'walls', room: 'room', none: 'fill' } as const

/**
 * Enters dictated works, over what stood in the form for them. Naming a work without an amount doesn't take
 * away the one that the crew gave it.
 */
export function applyDictated(
  form: ReportFormState,
  items: readonly ResolvedItem[],
  day: ReportDay | null,
  newId: () => string,
): ReportFormState {
  const lines = { ...form.lines }
  for (const { work, quantity: dictated } of items) {
    const { quantity, wallIds, how } = dictated
    const before = lines[work.lineId]
    if (quantity === null && before && isByHand(before)) continue

    lines[work.lineId] = {
      itemId: before?.itemId ?? newId(),
      quantity: quantity === null ? '' : quantityInput(quantity),
      auto: DICTATED_AUTO[how],
      wallIds: [...wallIds],
      work: itemWork(work),
    }
  }
  return withAssist({ ...form, day: day ?? form.day, lines }, 'voice')
}

/** The amount that the crew gave a work, when the dictated one would take its place. */
export function replacedAmount(form: ReportFormState, dictated: ResolvedItem): number | null {
  const before = form.lines[dictated.work.lineId]
  const { quantity } = dictated.quantity
  if (!before || !isByHand(before) || quantity === null) return null

  const amount = parseQuantity(before.quantity)
  return amount === quantity ? null : amount
}

// --- Works outside the estimate ---

export function addOther(form: ReportFormState, key: string): ReportFormState {
  return { ...form, others: [...form.others, otherRow(key)] }
}

function otherRow(key: string): ReportOtherEntry {
  return {
    key,
    itemId: key,
    name: '',
    unit: '',
    quantity: '',
    auto: null,
    lineId: null,
    estimateId: null,
    catalogItemId: null,
    roomId: null,
    fixed: false,
  }
}

export type OtherPatch = Partial<Pick<ReportOtherEntry, 'name' | 'unit' | 'quantity'>>

export function patchOther(form: ReportFormState, key: string, patch: OtherPatch): ReportFormState {
  const typed = patch.quantity === undefined ? {} : { auto: null }
  return {
    ...form,
    others: form.others.map((row) => (row.key === key ? { ...row, ...patch, ...typed } : row)),
  }
}

export function removeOther(form: ReportFormState, key: string): ReportFormState {
  return { ...form, others: form.others.filter((row) => row.key !== key) }
}
