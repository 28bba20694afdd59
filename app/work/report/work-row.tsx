// One work of the estimate on the report form. Ticked, it offers the quickest way to its amount:
// whole pieces, walls on the room's plan, or the whole rest by one tap.

import { workRemaining } from '@crew/domain/contract/reports/progress'
import type { QuickPick } from '@crew/domain/dictation/report/suggestions'
import type { ProjectWork } from '@crew/domain/records/reports'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { wallNumber } from '@crew/domain/room/issues'
import type { Ref } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Button } from '../../ui/button'
import { Text } from '../../ui/text'
import { colors, sheet, space, TOUCH, type } from '../../ui/theme'
import { TickBox } from '../../ui/tick-box'
import { AmountField } from './amount-field'
import { MiniPlan } from './mini-plan'
import { amountText, overRemaining, quantityHint, workStatus } from './model/amounts'
import type { ReportLineEntry } from './model/form'
import { autoText } from './model/row-notes'
import { Note } from './note'

interface Props {
  work: ProjectWork
  /** The work's name with what tells it from its namesakes. */
  label?: string
  /** Its room and, among several, its estimate. */
  subtitle: string | null
  /** Missing while the work is not ticked. */
  entry: ReportLineEntry | undefined
  /** Null for an amount that can only be typed. */
  quick: QuickPick | null
  analysis: RoomAnalysis | null
  /** Walls that other reports cover. */
  doneWalls: ReadonlySet<string>
  error: string | undefined
  onToggle: () => void
  onType: (text: string) => void
  /** Marks a wall, or takes its mark back. */
  onWall: (wallId: string) => void
  onFill: (wallIds?: string[]) => void
  onStep: (step: number) => void
  ref?: Ref<View>
  /** Of the amount, which a ticked work brings along. */
  amountRef?: Ref<View>
}

export function WorkRow(props: Props) {
  const { work, label = work.name, subtitle, entry, onToggle, ref } = props
  const status = workStatus(work)
  const name = subtitle ? `${label}, ${subtitle}` : label

  return (
    <View ref={ref} style={[styles.card, entry && styles.ticked]}>
      <Pressable
        onPress={onToggle}
        accessibilityRole="checkbox"
        accessibilityLabel={name}
        accessibilityState={{ checked: !!entry }}
        aria-checked={!!entry}
        style={({ pressed }) => [styles.head, pressed && styles.held]}
      >
        <TickBox checked={!!entry} />
        <View style={styles.names}>
          <Text style={type.strong}>{label}</Text>
          <View style={styles.place}>
            {subtitle && (
              <Text numberOfLines={1} style={[type.note, styles.room]}>
                {`${subtitle} ·`}
              </Text>
            )}
            <Text style={type.note}>{status}</Text>
          </View>
        </View>
      </Pressable>
      {entry && <Amount {...props} label={label} name={name} entry={entry} />}
    </View>
  )
}

interface AmountProps extends Props {
  label: string
  /** With its room, read aloud. */
  name: string
  entry: ReportLineEntry
}

function Amount(props: AmountProps) {
  const { work, label, name, entry, quick, analysis, error, onType, onStep } = props
  const { quantity, auto } = entry
  const note = autoText(entry, analysis, quick)

  return (
    <View style={styles.body}>
      <QuickFill {...props} />
      <View ref={props.amountRef}>
        <AmountField
          value={quantity}
          unit={work.unit}
          label={`Сколько сделано: ${label}`}
          placeholder="0"
          auto={auto !== null}
          wrong={!!error}
          onChange={onType}
          onStep={quick === 'count' ? onStep : undefined}
          about={name}
        />
      </View>
      {note && <Note tone="auto" text={note} />}
      {error && <Note tone="error" text={error} />}
      {!error && overRemaining(work, quantity) && (
        <Note
          tone="warning"
          text={`Больше остатка (${amountText(workRemaining(work), work.unit)}) — проверьте объём. Отправить можно.`}
        />
      )}
      <Text style={type.note}>{quantityHint(work)}</Text>
    </View>
  )
}

function QuickFill({ work, name, entry, quick, analysis, doneWalls, onWall, onFill }: AmountProps) {
  if (quick === null || quick === 'count') return null
  if (quick !== 'walls')
    return (
      <FillButton
        title={fillTitle(quick, work, analysis)}
        about={name}
        chosen={entry.auto === 'room'}
        onPress={() => onFill()}
      />
    )
  if (!analysis) return null

  const openWalls = analysis.room.walls.map(({ id }) => id).filter((id) => !doneWalls.has(id))
  return (
    <>
      <MiniPlan analysis={analysis} selected={entry.wallIds} done={doneWalls} onToggle={onWall} />
      <FillButton
        title="Вся комната"
        about={name}
        chosen={entry.auto === 'room'}
        onPress={() => onFill(openWalls)}
      />
    </>
  )
}

function fillTitle(
  quick: 'wall' | 'room' | 'rest',
  { wallId }: ProjectWork,
  analysis: RoomAnalysis | null,
): string {
  if (quick === 'room') return 'Вся комната'
  if (quick === 'rest') return 'Всё сделано'
  const number = wallId && analysis ? wallNumber(analysis.room, wallId) : 0
  return number > 0 ? `Стена ${number} готова` : 'Стена готова'
}

interface FillProps {
  title: string
  /** The work, read aloud. */
  about: string
  /** The amount came from it. A tick before that would look as if it had. */
  chosen: boolean
  onPress: () => void
}

function FillButton({ chosen, ...button }: FillProps) {
  const tick = chosen && { icon: 'check' as const }
  return <Button {...button} {...tick} variant="secondary" compact style={styles.fill} />
}

const styles = StyleSheet.create({
  card: { ...sheet, overflow: 'hidden' },
  ticked: { borderWidth: 2, borderColor: colors.primary },
  head: {
    minHeight: TOUCH + 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.md,
    paddingVertical: space.sm,
  },
  held: { backgroundColor: colors.cardPressed },
  names: { flex: 1, gap: 2 },
  // What is left of the work goes below a long room name.
  place: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.xs },
  room: { maxWidth: '100%' },
  body: { gap: space.md, padding: space.md, paddingTop: space.xs },
  fill: { alignSelf: 'flex-start' },
})
