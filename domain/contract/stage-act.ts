// The works that an act hands over to the client: one line for each work, with what is done of it.

import { roundTo } from '../estimate/money.ts'
import { normText } from '../language/stems.ts'
import type { EstimateLine } from '../records/estimates.ts'
import type { PurchasePhase } from '../records/purchases.ts'
import type { ActWork } from '../records/schedule.ts'
import { groupBy } from '../room/lists.ts'
import { type PhasedLine, phaseProgress } from './payments.ts'
import type { LineProgress } from './reports/progress.ts'

export type ActLine = PhasedLine & Pick<EstimateLine, 'name' | 'unit'>

export function stageActWorks(
  lines: readonly ActLine[],
  phase: PurchasePhase,
  progress: LineProgress,
): { works: ActWork[]; pct: number | null } {
  const own = lines.filter((line) => line.phase === phase)
  const works = own.filter(({ kind, quantity }) => kind === 'work' && (quantity ?? 0) > 0)
  const sameWorks = groupBy(works, ({ name, unit }) => `${normText(name)}|${normText(unit)}`)

  return {
    works: [...sameWorks.values()].map((group) => actWork(group, progress)),
    pct: phaseProgress(own, progress).pct,
  }
}

function actWork(lines: readonly [ActLine, ...ActLine[]], progress: LineProgress): ActWork {
  const [{ name, unit }] = lines
  let quantity = 0
  let done = 0
  for (const line of lines) {
    const planned = line.quantity ?? 0
    quantity += planned
    done += Math.min(progress.get(line.id)?.done ?? 0, planned)
  }

  return {
    name,
    unit,
    quantity: roundTo(quantity, 3),
    done: roundTo(done, 3),
    pct: Math.min(100, Math.floor((done * 100) / quantity + 1e-9)),
  }
}
