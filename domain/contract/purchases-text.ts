// The purchase list as a message: what is left to buy, and the links that open a messenger with it.

import type { PurchaseGroup, PurchasePhase, PurchasesView } from '../records/purchases.ts'
import { PURCHASE_PHASE_TITLES } from './phases.ts'
import { purchaseCount, purchaseRowState } from './purchases.ts'

export interface PurchasesTextOptions {
  projectName: string
  /** Only this phase. */
  phase?: PurchasePhase | undefined
  /** Where the list stands with its marks. */
  link?: string | undefined
}

export function purchasesText(
  { groups }: Pick<PurchasesView, 'groups'>,
  { projectName, phase, link }: PurchasesTextOptions,
): string {
  const blocks = groups
    .filter((group) => phase === undefined || group.phase === phase)
    .map((group) => groupText(group, phase === undefined))
    .filter((text) => text !== '')
  const heading = `Купить: ${projectName}${phase ? ` — ${PURCHASE_PHASE_TITLES[phase]}` : ''}`

  return [
    heading,
    ...(blocks.length > 0 ? blocks : ['Всё куплено ✓']),
    ...(link ? [`Список с отметками: ${link}`] : []),
  ].join('\n\n')
}

function groupText({ title, rows }: PurchaseGroup, titled: boolean): string {
  const lines = rows.flatMap((row) => {
    const { left } = purchaseRowState(row)
    return left > 0 ? [`• ${row.name} — ${purchaseCount(left, row.unit)}`] : []
  })
  if (lines.length === 0) return ''

  return (titled && title !== '' ? [title, ...lines] : lines).join('\n')
}

export function shareLinks(text: string): { telegram: string; whatsapp: string } {
  // Half of a cut emoji has no encoding.
  const encoded = encodeURIComponent(text.replace(/[\uD800-\uDFFF]/gu, '\uFFFD'))
  return {
    telegram: `https://t.me/share/url?url=${encoded}`,
    whatsapp: `https://wa.me/?text=${encoded}`,
  }
}
