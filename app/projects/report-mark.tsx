// Tells in the list of projects that one of them has a report of the user which came back or was never
// sent: a day without pay, of which nobody would hear before opening that very project.

import type { LocalDb } from '@crew/data/db/local-db'
import { useAuth } from '@crew/data/react/auth'
import { useDbValue } from '@crew/data/react/records'
import { Badge } from '../ui/badge'
import { isBegun } from '../work/report/model/draft'
import { reportState } from '../work/report/model/state'
import { needsFix } from './report-card'

export function ReportMark({ projectId }: { projectId: string }) {
  const { me } = useAuth()
  const userId = me?.user.id
  const returned = useDbValue((db) => hasReturned(db, projectId, userId), false)
  const begun = useDbValue((db) => isBegun(db, projectId), false)
  if (returned) return <Badge text="Исправьте отчёт" tone="error" icon="alert" />
  return begun && <Badge text="Отчёт не отправлен" tone="warning" icon="report" />
}

function hasReturned(db: LocalDb, projectId: string, userId: string | undefined): boolean {
  return db
    .reports(projectId)
    .filter(({ data }) => data.memberId === userId)
    .some((report) => needsFix(reportState(report, db.outboxEntry(report.id))))
}
