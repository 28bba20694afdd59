// The works of a project with what the reports say of them.

import { projectWorks } from '@crew/domain/contract/reports/project-works'
import type { ProjectWorksResponse } from '@crew/domain/records/reports'
import { isoNow } from '../context.ts'
import type { ProjectCall } from '../http/callers.ts'
import { projectView } from '../store/project-views.ts'
import { liveRecordsIn } from '../store/records.ts'
import { isSocketLine, workLines } from './estimate.ts'

export function works({ context, project }: ProjectCall): ProjectWorksResponse {
  const { store } = context
  const { hiddenLines, secondEstimate } = projectView(store, project.id)
  const lines = workLines(store, project.id).filter(({ id }) => !hiddenLines.includes(id))
  const reports = liveRecordsIn(store, project.id, 'report').map(({ change, review }) => ({
    ...change,
    review,
  }))

  const isExtra = (line: (typeof lines)[number]) => secondEstimate && isSocketLine(line)
  const estimates = [
    {
      estimateId: project.id,
      estimateTitle: 'Смета',
      draft: false,
      lines: lines.filter((line) => !isExtra(line)),
    },
    {
      estimateId: `${project.id}:extra`,
      estimateTitle: 'Доп. работы',
      draft: false,
      lines: lines.filter(isExtra),
    },
  ]
  return { works: projectWorks(estimates, reports, []), updatedAt: isoNow(context) }
}
