// What to buy for a project, and what the brigade has marked as bought.

import { buildPurchases } from '@crew/domain/contract/purchase-list'
import type { PurchaseMarkBody, PurchasesResponse } from '@crew/domain/records/purchases'
import { isoNow } from '../context.ts'
import type { ProjectCall } from '../http/callers.ts'
import { Refusal } from '../http/refusal.ts'
import { projectView } from '../store/project-views.ts'
import { materialLines, workLines } from './estimate.ts'

export function purchases({ context, brigade, project }: ProjectCall): PurchasesResponse {
  const { store } = context
  const lines = materialLines(workLines(store, project.id))
  if (lines.length === 0) {
    throw new Refusal(404, 'no_purchases', 'Список закупок появится, когда будут комнаты.')
  }

  const { marks, prices, buyer } = projectView(store, project.id)
  const source = {
    estimateId: project.id,
    title: 'Смета',
    kind: 'base',
    number: 1,
    status: 'approved',
  } as const
  return {
    purchases: buildPurchases({
      estimates: [{ lines, source }],
      marks,
      prices,
      buyer,
      currency: brigade.currency,
    }),
    updatedAt: isoNow(context),
  }
}

export function markPurchase(call: ProjectCall & { body: PurchaseMarkBody }): PurchasesResponse {
  const { context, user, project, body } = call
  const { phase, key, quantity } = body
  const isListed = purchases(call).purchases.groups.some(
    (group) => group.phase === phase && group.rows.some((row) => row.key === key),
  )
  if (!isListed) throw new Refusal(404, 'row_not_found', 'Такой строки в списке уже нет.')

  const view = projectView(context.store, project.id)
  const others = view.marks.filter((mark) => mark.phase !== phase || mark.key !== key)
  const by = user.name ?? user.phone
  const mark = { phase, key, author: 'brigade', by, at: isoNow(context) } as const
  const marks = quantity === null ? others : [...others, { ...mark, quantity }]
  context.store.put('projectView', { ...view, marks })
  return purchases(call)
}
