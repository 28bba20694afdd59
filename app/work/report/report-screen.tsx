// The daily report of one project: a new one, or a stored one to mend or to look at.

import { useAuth } from '@crew/data/react/auth'
import { useDbValue, useProject } from '@crew/data/react/records'
import { type Href, useLocalSearchParams } from 'expo-router'
import { EmptyState } from '../../ui/empty-state'
import { Screen } from '../../ui/screen'
import { ProjectMissing, useBrigadeOfProject } from './project-missing'
import { ReportForm } from './report-form'

interface Props {
  projectId: string
  reportId?: string | undefined
  /** The day of a new report. */
  dateParam?: string | undefined
}

export function ProjectReportRoute() {
  const { projectId, reportId, date } = useLocalSearchParams<{
    projectId: string
    reportId?: string
    date?: string
  }>()
  return <ReportScreen projectId={projectId} reportId={reportId} dateParam={date} />
}

export function ReportScreen({ projectId, reportId, dateParam }: Props) {
  const { me } = useAuth()
  const project = useProject(projectId)
  const report = useDbValue((db) => reportId && db.getLive('report', reportId), undefined)
  const elsewhere = useBrigadeOfProject(projectId, !project && !!me)

  if (!project) {
    return (
      <Screen title="Отчёт за день" back="/projects">
        <ProjectMissing projectId={projectId} elsewhere={elsewhere} />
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
    <ReportForm
      key={reportId ?? 'new'}
      projectId={projectId}
      projectName={project.data.name}
      editing={report || undefined}
      dateParam={dateParam}
      back={back}
    />
  )
}
