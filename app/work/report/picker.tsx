// Opens the daily report without naming a project: of a single project at once, else of the one that
// the user picks.

import { useProjects } from '@crew/data/react/records'
import { reportDateOf } from '@crew/domain/contract/reports/reports'
import { type Href, Redirect, useLocalSearchParams, useRouter } from 'expo-router'
import { EmptyState } from '../../ui/empty-state'
import { ListRow } from '../../ui/list-row'
import { Screen } from '../../ui/screen'
import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import { dateFromParam } from './model/dates'

export function ReportPickerScreen() {
  const router = useRouter()
  const param = useLocalSearchParams<{ date?: string }>().date
  const projects = useProjects()

  function reportOf(projectId: string): Href {
    const date = param && { date: dateFromParam(param, reportDateOf()) }
    return { pathname: '/projects/[projectId]/report', params: { projectId, ...date } }
  }

  const [first, ...others] = projects
  if (first && others.length === 0) return <Redirect href={reportOf(first.id)} />

  return (
    <Screen title="Отчёт за день" subtitle="Выберите объект" back="/projects">
      {projects.length === 0 ? (
        <EmptyState
          title="Объектов пока нет"
          text="Объекты появятся, когда бригадир назначит вас на них (нужна сеть)."
        />
      ) : (
        <>
          <Text style={type.soft}>На каком объекте работали?</Text>
          {projects.map(({ id, data: { name, address } }) => (
            <ListRow
              key={id}
              title={name}
              subtitle={address}
              onPress={() => router.replace(reportOf(id))}
            />
          ))}
        </>
      )}
    </Screen>
  )
}
