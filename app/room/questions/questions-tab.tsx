// What is still missing or contradicts in a room, and whether the crew may leave the site. A question
// leads to where it is answered; all of them can be read aloud to whoever holds the tape.

import { errorCount } from '@crew/data/analysis'
import type { Room } from '@crew/domain/records/room'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import type { RoomIssue } from '@crew/domain/room/issues'
import { useEffect, useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { canSpeak, speak, stopSpeaking } from '../../platform/speech'
import { Button } from '../../ui/button'
import { SectionTitle } from '../../ui/card'
import { useFirstRows } from '../../ui/first-rows'
import { Icon } from '../../ui/icon'
import { Text } from '../../ui/text'
import { colors, radius, sheet, space, TOUCH, type } from '../../ui/theme'
import { issueText } from './issue-text'

interface Props {
  room: Room
  analysis: RoomAnalysis
  onOpenIssue: (issue: RoomIssue) => void
}

export function QuestionsTab({ room, analysis, onOpenIssue }: Props) {
  const { issues } = analysis
  const errors = issues.filter(({ severity }) => severity === 'error')
  const others = issues.filter(({ severity }) => severity !== 'error')
  const firstRows = useFirstRows([...errors, ...others])
  const firstOthers = firstRows.slice(errors.length)

  const row = (issue: RoomIssue) => (
    <IssueRow
      key={keyOf(issue)}
      issue={issue}
      text={issueText(issue, room)}
      onPress={() => onOpenIssue(issue)}
    />
  )
  return (
    <>
      <Verdict errors={errorCount(issues)} />
      {issues.length > 0 && canSpeak() && <ReadAloud texts={() => spoken(room, errors, others)} />}
      {firstRows.slice(0, errors.length).map(row)}
      {firstOthers.length > 0 && <SectionTitle>Желательно уточнить</SectionTitle>}
      {firstOthers.map(row)}
    </>
  )
}

/** Two lights may have the same question. */
function keyOf({ code, field, wallId, elementId, ceilingLightId, message }: RoomIssue): string {
  return [code, field, wallId, elementId, ceilingLightId, message].join()
}

function spoken(room: Room, errors: readonly RoomIssue[], others: readonly RoomIssue[]): string[] {
  return [
    `${room.name}. Осталось вопросов: ${errors.length}.`,
    ...errors.map((issue) => issueText(issue, room)),
    ...(others.length > 0 ? ['Желательно уточнить.'] : []),
    ...others.map((issue) => issueText(issue, room)),
  ]
}

function Verdict({ errors }: { errors: number }) {
  const done = errors === 0
  return (
    <View style={[styles.verdict, done ? styles.done : styles.open]}>
      <Text style={styles.caption}>Перед уходом с объекта</Text>
      <View style={styles.verdictRow}>
        {done && <Icon name="check" size={26} color={colors.success} strokeWidth={2.5} />}
        <Text style={[type.title, styles.verdictText, done && { color: colors.success }]}>
          {done ? 'Все замеры на месте — можно уходить' : `Осталось вопросов: ${errors}`}
        </Text>
      </View>
    </View>
  )
}

function ReadAloud({ texts }: { texts: () => string[] }) {
  const [speaking, setSpeaking] = useState(false)
  const [noVoice, setNoVoice] = useState(false)
  useEffect(() => stopSpeaking, [])

  function start() {
    setSpeaking(true)
    speak(texts(), (outcome) => {
      setSpeaking(false)
      setNoVoice(outcome === 'no-voice')
    })
  }

  return (
    <View style={styles.aloud}>
      <Button
        title={speaking ? 'Остановить' : 'Прочитать вопросы вслух'}
        icon={speaking ? 'close' : 'mic'}
        variant="secondary"
        allowReadOnly
        onPress={speaking ? stopSpeaking : start}
      />
      {noVoice && <Text style={type.note}>На этом устройстве нет русского голоса.</Text>}
    </View>
  )
}

interface RowProps {
  issue: RoomIssue
  text: string
  onPress: () => void
}

function IssueRow({ issue, text, onPress }: RowProps) {
  const color = issue.severity === 'error' ? colors.danger : colors.warning
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      style={({ pressed }) => [styles.row, { borderLeftColor: color }, pressed && styles.held]}
    >
      <View style={[styles.mark, { backgroundColor: color }]}>
        <Text style={styles.markText}>!</Text>
      </View>
      <Text style={styles.text}>{text}</Text>
      <Icon name="chevron" color={colors.primary} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  verdict: { gap: space.xs, padding: space.lg, borderWidth: 1, borderRadius: radius.lg },
  open: { backgroundColor: colors.dangerTint, borderColor: colors.dangerLine },
  done: { backgroundColor: colors.successTint, borderColor: colors.successLine },
  caption: { ...type.note, fontWeight: '600', textTransform: 'uppercase' },
  verdictRow: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  verdictText: { flex: 1, color: colors.danger },
  aloud: { gap: space.xs },
  row: {
    ...sheet,
    minHeight: TOUCH + 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    padding: space.md,
    borderLeftWidth: 5,
  },
  held: { backgroundColor: colors.cardPressed },
  mark: {
    width: 26,
    height: 26,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.pill,
  },
  markText: { fontSize: 16, lineHeight: 20, fontWeight: '600', color: colors.onColor },
  text: { ...type.body, flex: 1 },
})
