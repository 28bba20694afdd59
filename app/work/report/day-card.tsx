// Which day the report is for, and whether it was a whole one.

import type { ReportDay } from '@crew/domain/records/reports'
import { type ReactNode, useState } from 'react'
import { StyleSheet } from 'react-native'
import { Card } from '../../ui/card'
import { Chips } from '../../ui/chips'
import { Segmented } from '../../ui/segmented'
import { TextLink } from '../../ui/text-link'
import { space } from '../../ui/theme'
import { reportDays } from './model/dates'
import type { ReportFormState } from './model/form'
import { Note } from './note'

const DAYS_SHOWN = 14

const DAY_OPTIONS: { value: ReportDay; label: string }[] = [
  { value: 'full', label: 'Полный день' },
  { value: 'half', label: 'Полдня' },
]

interface Props {
  form: Pick<ReportFormState, 'date' | 'day'>
  error: string | undefined
  onChange: (patch: Partial<Pick<ReportFormState, 'date' | 'isDateChosen' | 'day'>>) => void
  /** What there is to know of the chosen day. */
  children?: ReactNode
}

export function DayCard({ form: { date, day }, error, onChange, children }: Props) {
  const [opened, setOpened] = useState(false)
  const days = reportDays(new Date(), DAYS_SHOWN).map((each) => ({
    value: each.date,
    label: each.label,
  }))
  const latest = days.slice(0, 2)
  const showsAll = opened || !latest.some(({ value }) => value === date)

  return (
    <Card>
      <Chips
        label="Дата отчёта"
        options={showsAll ? days : latest}
        value={date}
        onChange={(value) => onChange({ date: value, isDateChosen: true })}
      />
      {!showsAll && (
        <TextLink title="Другой день" onPress={() => setOpened(true)} style={styles.link} />
      )}
      {error && <Note tone="error" text={error} />}
      {children}
      <Segmented
        label="Сколько работали"
        options={DAY_OPTIONS}
        value={day}
        onChange={(value) => onChange({ day: value })}
      />
    </Card>
  )
}

const styles = StyleSheet.create({
  link: { marginVertical: -space.sm, alignSelf: 'flex-start', paddingHorizontal: 0 },
})
