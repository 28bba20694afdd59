// The daily report of one project: the form of a new one or of one to be mended, or one that can only
// be looked at.

import { storage } from '@crew/data/app'
import type { ReportRecord } from '@crew/data/db/records'
import { readReportDraft, reportDraftKey } from '@crew/data/mutations/reports'
import { LOCK_REPORT_NOTE } from '@crew/data/project-lock'
import { useAuth } from '@crew/data/react/auth'
import { useDbValue, useProject, useProjectLock } from '@crew/data/react/records'
import { formatReportDate } from '@crew/domain/contract/date-texts'
import { type Href, useLocalSearchParams } from 'expo-router'
import { useEffect, useState } from 'react'
import { EmptyState } from '../../ui/empty-state'
import { Screen } from '../../ui/screen'
import { canEditReport, reportState } from './model/state'
import { ProjectMissing, useBrigadeOfProject } from './project-missing'
import { ReadOnlyReport } from './read-only-report'
import { ReportForm } from './report-form'
import { StrayReport } from './stray-report'

export function ReportScreen() {
  const { projectId, reportId, date } = useLocalSearchParams<{
    projectId: string
    reportId?: string
    /** The day of a new report. */
    date?: string
  }>()
  const { me } = useAuth()
  const project = useProject(projectId)
  const report = useDbValue((db) => reportId && db.getLive('report', reportId), undefined)
  const elsewhere = useBrigadeOfProject(projectId, !project && !!me)
  const draftKey = reportDraftKey(projectId, reportId)
  const stray = useDbValue((db) => (project ? null : readReportDraft(db, draftKey)), null)

  if (!project) {
    return (
      <Screen title="Отчёт за день" back="/projects">
        {stray ? (
          <StrayReport projectId={projectId} draftKey={draftKey} draft={stray} />
        ) : (
          <ProjectMissing projectId={projectId} elsewhere={elsewhere} />
        )}
      </Screen>
    )
  }

  const back: Href = { pathname: '/projects/[projectId]', params: { projectId } }
  if (reportId && !report) {
    return (
      <Screen title="Отчёт" back={back}>
        <EmptyState title="Отчёт не найден" text="Возможно, его удалил бригадир." />
      </Screen>
    )
  }
  return (
    <OpenReport
      key={reportId ?? 'new'}
      projectId={projectId}
      projectName={project.data.name}
      report={report || undefined}
      dateParam={date}
      back={back}
    />
  )
}

interface OpenProps {
  projectId: string
  projectName: string
  /** Missing for a new one. */
  report: ReportRecord | undefined
  dateParam: string | undefined
  back: Href
}

function OpenReport({ projectId, projectName, report, dateParam, back }: OpenProps) {
  const lock = useProjectLock(projectId)
  const entry = useDbValue((db) => report && db.outboxEntry(report.id), undefined)
  // What the screen opened with stays on it: by opening, the mark of a late correction has been read.
  const [wasLate] = useState(report?.correctionLate)
  const state = report && reportState({ ...report, correctionLate: wasLate }, entry)
  useEffect(() => {
    if (report) storage().db.noteLateCorrectionSeen(report.id)
  }, [report])
  const title = report ? `Отчёт за ${formatReportDate(report.data.date)}` : 'Отчёт за день'
  const frame = { title, subtitle: projectName, back, lock }

  if (report && state && (lock || !canEditReport(state))) {
    return (
      <Screen {...frame}>
        <ReadOnlyReport record={report} state={state} />
      </Screen>
    )
  }
  if (lock) {
    return (
      <Screen {...frame}>
        <EmptyState title="Новый отчёт сейчас не отправить" text={LOCK_REPORT_NOTE[lock]} />
      </Screen>
    )
  }
  return (
    <ReportForm
      projectId={projectId}
      projectName={projectName}
      editing={report}
      state={state}
      dateParam={dateParam}
      title={title}
      back={back}
    />
  )
}
