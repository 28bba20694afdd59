// The way into the daily report, what the master has earned, and the user's own reports on this
// project: those that need a fix come first.

import { useDb, useRooms, useStoreVersion } from '@crew/data/react/records'
import { workSuffixes } from '@crew/domain/dictation/report/labels'
import { useRouter } from 'expo-router'
import { useMemo, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Button } from '../ui/button'
import { SectionTitle } from '../ui/card'
import { TextLink } from '../ui/text-link'
import { space } from '../ui/theme'
import { EarningsCard } from '../work/earnings/card'
import { reportContext } from '../work/report/model/form'
import { reportState } from '../work/report/model/state'
import { useProjectReports, useProjectWorks } from '../work/report/use-works'
import { needsFix, ReportCard } from './report-card'

const COLLAPSED_COUNT = 3

export function ReportsBlock({ projectId }: { projectId: string }) {
  const router = useRouter()
  const db = useDb()
  const records = useProjectReports(projectId)
  const rooms = useRooms(projectId)
  const { cache } = useProjectWorks(projectId)
  const [expanded, setExpanded] = useState(false)
  useStoreVersion() // photos and the way to the service change without the reports

  const suffixes = useMemo(() => {
    const context = reportContext(cache?.works ?? [], rooms)
    return workSuffixes(context.works, context.rooms)
  }, [cache, rooms])

  const reports = records.map((record) => ({
    record,
    state: reportState(record, db?.outboxEntry(record.id)),
    photos: db?.photos({ reportId: record.id }).length ?? 0,
  }))
  const ordered = [
    ...reports.filter(({ state }) => needsFix(state)),
    ...reports.filter(({ state }) => !needsFix(state)),
  ]

  function open(reportId?: string) {
    const params = reportId ? { projectId, reportId } : { projectId }
    router.navigate({ pathname: '/projects/[projectId]/report', params })
  }

  return (
    <>
      <Button title="Отчёт за день" icon="report" onPress={() => open()} />
      <EarningsCard />
      {reports.length > 0 && (
        <View style={styles.reports}>
          <SectionTitle
            right={
              reports.length > COLLAPSED_COUNT && (
                <TextLink
                  title={expanded ? 'Свернуть' : `Все (${reports.length})`}
                  onPress={() => setExpanded(!expanded)}
                  expanded={expanded}
                />
              )
            }
          >
            Мои отчёты
          </SectionTitle>
          {ordered.slice(0, expanded ? undefined : COLLAPSED_COUNT).map((report) => (
            <ReportCard
              key={report.record.id}
              {...report}
              suffixes={suffixes}
              onOpen={() => open(report.record.id)}
            />
          ))}
        </View>
      )}
    </>
  )
}

const styles = StyleSheet.create({
  reports: { gap: space.sm },
})
