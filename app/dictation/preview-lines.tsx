// What a dictation's preview is made of: groups of read lines, the choice between two readings,
// the AI's own findings to tick, and how far the AI is.

import type { ReactNode, Ref } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Badge } from '../ui/badge'
import { Button } from '../ui/button'
import type { IconName } from '../ui/icon'
import { StatusLine } from '../ui/status-line'
import { Text } from '../ui/text'
import { colors, radius, space, type } from '../ui/theme'
import { TickBox } from '../ui/tick-box'
import { AI_TEXTS, type AiStatus } from './ai-status'

interface GroupProps {
  title: string
  color?: string
  children: ReactNode
}

/**
 * The title is drawn even when there are no children, so a caller with nothing to list must leave
 * out the whole group, as `NotUnderstood` does.
 */
export function PreviewGroup({ title, color = colors.success, children }: GroupProps) {
  return (
    <View style={styles.group}>
      <Text style={[type.strong, { color }]}>{title}</Text>
      {children}
    </View>
  )
}

interface LineProps {
  icon: IconName
  color: string
  text: string
}

/**
 * The text style is set after the spread, and its `flex: 1` gives the text the rest of the row.
 */
export function Line(line: LineProps) {
  return <StatusLine {...line} textStyle={styles.choiceText} />
}

/** Lines that look alike; the same text may come twice. */
export function Lines({ texts, ...look }: Omit<LineProps, 'text'> & { texts: readonly string[] }) {
  // biome-ignore lint/suspicious/noArrayIndexKey: lines are told apart by their order alone
  return texts.map((text, i) => <Line key={i} {...look} text={text} />)
}

/** What was entered before and is about to go. */
export function Replaced({ texts }: { texts: readonly string[] }) {
  // Without this check an empty list would still announce a replacement, with nothing after the
  // colon.
  if (texts.length === 0) return null
  return (
    <Text style={[type.strong, { color: colors.warning }]}>
      {`Заменит записанное раньше: ${texts.join(', ')}.`}
    </Text>
  )
}

/** A piece of the text, and what to mend about it. */
interface Trouble {
  text: string
  message: string
}

/**
 * Quotes the piece and adds what is wrong with it: text "стена 5" with message "нет размера" gives
 * «стена 5» — нет размера.
 */
export function describeProblem({ text, message }: Trouble): string {
  return `«${text}» — ${message}`
}

interface TroublesProps {
  /**
   * Problems are only counted here, never drawn, so their shape is left open; drawing them is up
   * to whoever passes the children.
   */
  merged: { problems: readonly unknown[]; unknown: readonly string[]; rejected: readonly Trouble[] }
  children: ReactNode
  ref: Ref<View>
}

/**
 * One entry in any of the three lists is enough: 0 problems, 1 unknown piece and 0 rejected make
 * 1, which is above 0.
 */
export function hasTroubles({ problems, unknown, rejected }: TroublesProps['merged']): boolean {
  return problems.length + unknown.length + rejected.length > 0
}

/** What the reading leaves to the user, at the end of the preview. */
export function Troubles({ merged, children, ref }: TroublesProps) {
  // With no troubles the view is not mounted, so the ref has nothing to point at and the children
  // are not rendered, whatever they hold.
  if (!hasTroubles(merged)) return null
  return (
    <View ref={ref} style={styles.troubles}>
      {children}
    </View>
  )
}

interface NotUnderstoodProps {
  unknown: readonly string[]
  /** What the AI read and the service refused. */
  rejected: readonly Trouble[]
  advice: string
}

export function NotUnderstood({ unknown, rejected, advice }: NotUnderstoodProps) {
  // Unread pieces come first and carry only their quotes; refused ones follow with the reason.
  // Problems are not among the props, so a reading that has problems alone leaves this group empty
  // and undrawn.
  const lines = [...unknown.map((text) => `«${text}»`), ...rejected.map(describeProblem)]
  if (lines.length === 0) return null

  return (
    <PreviewGroup title="Не понял:" color={colors.danger}>
      <Lines icon="close" color={colors.danger} texts={lines} />
      <Text style={type.note}>{advice}</Text>
    </PreviewGroup>
  )
}

interface ConflictProps {
  rules: string
  ai: string
  useAi: boolean
  onChoose: (useAi: boolean) => void
}

/** Two readings of the same thing, of which one will count. */
export function ConflictChoice({ rules, ai, useAi, onChoose }: ConflictProps) {
  // The choice is held by the caller. Both options take their state from the one `useAi` flag, so
  // exactly one is on at a time, and there is no state in which neither is chosen. Pressing the
  // option that is already on reports the same value again.
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={AI_TEXTS.conflict}
      style={styles.conflict}
    >
      <Text style={type.label}>{AI_TEXTS.conflict}</Text>
      <ChoiceOption label="Правила" text={rules} on={!useAi} onPress={() => onChoose(false)} />
      <ChoiceOption label="ИИ" text={ai} on={useAi} onPress={() => onChoose(true)} />
    </View>
  )
}

interface OptionProps {
  label?: string
  text: string
  on: boolean
  onPress: () => void
}

/**
 * One radio button of a group; it keeps no state and does not know its neighbours, so the caller
 * must see to it that only one is on. Without a label, both the visible text and the one read
 * aloud are the bare `text`.
 */
export function ChoiceOption({ label, text, on, onPress }: OptionProps) {
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="radio"
      accessibilityLabel={label ? `${label}: ${text}` : text}
      accessibilityState={{ checked: on }}
      aria-checked={on}
      style={({ pressed }) => [styles.choice, pressed && styles.choicePressed]}
    >
      <View style={[styles.radio, on && styles.radioOn]}>{on && <View style={styles.dot} />}</View>
      <Text style={[styles.choiceText, !on && styles.choiceOff]}>
        {label && <Text style={styles.strong}>{`${label}: `}</Text>}
        {text}
      </Text>
    </Pressable>
  )
}

interface CheckProps {
  text: string
  on: boolean
  onToggle: () => void
}

/** A finding of the AI alone, which counts only when ticked. */
export function AiLineCheck({ text, on, onToggle }: CheckProps) {
  // The label read aloud stands in for the contents of the row, so it has to name the AI itself:
  // the badge alone would not be heard. The tick, the muted colour and both accessibility states
  // follow the same `on`, which the caller changes in `onToggle`.
  return (
    <Pressable
      onPress={onToggle}
      accessibilityRole="checkbox"
      accessibilityLabel={`ИИ: ${text}`}
      accessibilityState={{ checked: on }}
      aria-checked={on}
      style={({ pressed }) => [styles.choice, pressed && styles.choicePressed]}
    >
      <TickBox checked={on} small />
      <View>
        <Badge text="ИИ" tone="info" />
      </View>
      <Text style={[styles.choiceText, !on && styles.choiceOff]}>{text}</Text>
    </Pressable>
  )
}

interface StatusProps {
  /**
   * The result is never looked at here, so the status of any kind of reading fits.
   */
  status: AiStatus<unknown>
  /** The AI has answered and added nothing. */
  nothing: boolean
  onRetry: () => void
}

/**
 * Draws at most one message for the state of the AI. `nothing` counts only in the default branch;
 * while loading, offline or failed it is ignored.
 */
export function AiStatusLine({ status, nothing, onRetry }: StatusProps) {
  switch (status.kind) {
    case 'loading':
      return (
        <StatusLine
          text={AI_TEXTS.loading}
          textStyle={[styles.choiceText, { color: colors.primary }]}
        />
      )
    // There is no retry button here, since `useAiReading` asks again by itself after a lost
    // connection.
    case 'offline':
      return <Line icon="cloudOff" color={colors.offline} text={AI_TEXTS.offline} />
    case 'error':
      return (
        <View style={styles.group}>
          <Line icon="alert" color={colors.warning} text={status.message} />
          {status.retry && (
            <Button
              title="Повторить"
              variant="secondary"
              compact
              icon="refresh"
              onPress={onRetry}
            />
          )}
        </View>
      )
    // Takes idle, off and done alike, so the caller must set `nothing` only once an answer has
    // come, or the note would claim one too early.
    default:
      return nothing ? <Text style={type.note}>{AI_TEXTS.nothing}</Text> : null
  }
}

/**
 * In the style lists above, later entries win: `choiceOff` has to come after `choiceText`, whose
 * colour it replaces, and `radioOn` after `radio`.
 */
const styles = StyleSheet.create({
  /** A line that can be chosen or ticked, large enough for a thumb. */
  choice: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.sm,
    paddingHorizontal: space.xs,
    borderRadius: radius.md,
  },
  choicePressed: { backgroundColor: colors.cardPressed },
  choiceText: { flex: 1, fontSize: 16, lineHeight: 22, color: colors.text },
  choiceOff: { color: colors.muted },
  group: { gap: space.sm },
  troubles: { gap: space.lg },
  conflict: {
    gap: space.xs,
    paddingLeft: space.md,
    borderLeftWidth: 3,
    borderLeftColor: colors.primary,
  },
  radio: {
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.field,
    borderWidth: 2,
    borderColor: colors.borderStrong,
    borderRadius: radius.pill,
  },
  radioOn: { borderColor: colors.primary },
  dot: { width: 12, height: 12, borderRadius: radius.pill, backgroundColor: colors.primary },
  strong: { fontWeight: '600' },
})
