// A day is paid once: the form tells when its day already has a report of this member, and leads there.

import { useDb } from '@crew/data/react/records'
import { useRouter } from 'expo-router'
import { StyleSheet, View } from 'react-native'
import { Text } from '../../ui/text'
import { TextLink } from '../../ui/text-link'
import { colors, space, type } from '../../ui/theme'
import { reportState } from './model/state'
import { useProjectReports } from './use-works'

interface Props {
  projectId: string
  /** The form's day. */
  date: string
  /** The report in the form, when it is a stored one. */
  editingId: string | null
}

export function SameDayReport({ projectId, date, editingId }: Props) {
  const router = useRouter()
  const db = useDb()
  const ofDay = useProjectReports(projectId)
    .filter(({ id, data }) => data.date === date && id !== editingId)
    .map((report) => ({ id: report.id, state: reportState(report, db?.outboxEntry(report.id)) }))
  const returned = ofDay.find(({ state }) => state.kind === 'returned')
  const report = returned ?? ofDay[0]
  if (!report) return null

  return (
    <View style={styles.line}>
      <Text style={styles.text}>
        {returned ? 'Отчёт за этот день вернули' : 'Отчёт за этот день уже есть'}
      </Text>
      <TextLink
        title={returned ? 'Исправить' : 'Открыть'}
        // In place of this form, which keeps its draft: sending the other one must not end here.
        onPress={() =>
          router.replace({
            pathname: '/projects/[projectId]/report',
            params: { projectId, reportId: report.id },
          })
        }
      />
    </View>
  )
}

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: space.md,
    backgroundColor: colors.warningTint,
    borderWidth: 1,
    borderColor: colors.warningLine,
  },
  text: { ...type.label, flex: 1, color: colors.warning },
})
