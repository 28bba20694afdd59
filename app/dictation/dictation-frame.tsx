// The sheet of a dictation: recorder, text field, and a preview of what was understood, which the
// caller draws. Mount it only while it is open: unmounting drops the text and a running recording.

import { type ReactNode, type RefCallback, useEffect, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { canOpenAppSettings, openAppSettings } from '../platform/app-settings'
import { BottomSheet } from '../ui/bottom-sheet'
import { Button } from '../ui/button'
import { useConfirm } from '../ui/confirm'
import { ErrorText } from '../ui/error-text'
import { Field } from '../ui/field'
import { Text } from '../ui/text'
import { colors, radius, space, type } from '../ui/theme'
import { usePlaces } from '../ui/use-places'
import type { DictationDraft } from './use-dictation-draft'
import { RECORDER_ERRORS, VoiceRecorderBlock, VoiceStatus } from './voice-block'

interface Props {
  title: string
  hint: string
  draft: DictationDraft
  /** What to say, shown while recording. */
  recordingLabel?: string
  /** `name` is what the field is called when read aloud. */
  field: { label: string; name: string; placeholder: string }
  /** An older text that is only read again: nothing is recorded and the text stays as it is. */
  locked?: boolean
  /** Takes the text over and closes the sheet. */
  action: { title: string; disabled: boolean; onPress: () => void }
  onClose: () => void
  /** The text has been read, and something in it was not understood or needs an answer. */
  hasTroubles: boolean
  /** The preview, shown once there is a text; the ref is for its troubles. */
  children: (troublesRef: RefCallback<View>) => ReactNode
}

const REST_MS = 400
/** Longer than a pause in typing: the troubles may push the text field out of view. */
const READ_MS = 1200

const QUESTIONS = {
  recording: { title: 'Остановить запись?', message: 'То, что вы сказали, не сохранится.' },
  text: { title: 'Закрыть диктовку?', message: 'Текст ещё не записан — он пропадёт.' },
}

const TROUBLES: Record<NonNullable<DictationDraft['trouble']>, string> = {
  ...RECORDER_ERRORS,
  'too-large': 'Запись слишком большая — запишите короче.',
  'cut-off': 'Запись остановилась, когда приложение закрылось. Сказанное до этого сохранено.',
}

export function DictationFrame({
  title,
  hint,
  draft,
  recordingLabel,
  field,
  locked = false,
  action,
  onClose,
  hasTroubles,
  children,
}: Props) {
  const confirm = useConfirm()
  const places = usePlaces()
  const isTaken = useRef(false)
  const hasText = draft.text.trim() !== ''

  // The recorder fills a small screen: once a text rests, it moves up and makes room for its preview.
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls for each text once
  useEffect(() => {
    if (!hasText || locked) return
    const timer = setTimeout(() => places.scrollTo('text'), REST_MS)
    return () => clearTimeout(timer)
  }, [draft.text])

  // The main button may work already while something stands unread below the fold.
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls for each reading once
  useEffect(() => {
    if (!hasTroubles) return
    const timer = setTimeout(() => places.reveal('troubles'), READ_MS)
    return () => clearTimeout(timer)
  }, [draft.text, hasTroubles])

  async function close() {
    const question = draft.unsaved && {
      ...QUESTIONS[draft.unsaved],
      confirm: 'Закрыть',
      cancel: 'Остаться',
      destructive: true,
    }
    if (!question || (await confirm(question))) onClose()
  }

  function takeOver() {
    if (isTaken.current) return // a second press would put everything in twice
    isTaken.current = true
    action.onPress()
  }

  async function cancelRecording() {
    const question = { ...QUESTIONS.recording, confirm: 'Остановить', cancel: 'Продолжить' }
    if (await confirm({ ...question, destructive: true })) draft.recorder.cancel()
  }

  return (
    <BottomSheet
      visible
      scrollRef={places.scrollRef}
      tall
      closeIcon
      title={title}
      onClose={() => void close()}
      footer={
        <View style={styles.footer}>
          <Button
            title={action.title}
            icon="check"
            disabled={action.disabled}
            onPress={takeOver}
            style={styles.grow}
          />
          <Button title="Отмена" variant="ghost" onPress={() => void close()} />
        </View>
      }
    >
      <View ref={places.contentRef} style={styles.column}>
        <Text style={type.note}>{hint}</Text>
        {!locked && (
          <VoiceInput
            draft={draft}
            label={recordingLabel}
            onCancel={() => void cancelRecording()}
          />
        )}
        <View ref={places.placeRef('text')} style={styles.column}>
          <Field
            label={field.label}
            accessibilityLabel={field.name}
            value={draft.text}
            onChangeText={draft.setText}
            editable={!locked && !draft.recorder.recording}
            multiline
            placeholder={field.placeholder}
          />
          {hasText && <View style={styles.preview}>{children(places.placeRef('troubles'))}</View>}
        </View>
      </View>
    </BottomSheet>
  )
}

interface VoiceProps {
  draft: DictationDraft
  label: string | undefined
  onCancel: () => void
}

function VoiceInput({ draft, label, onCancel }: VoiceProps) {
  const { recorder, trouble, note } = draft
  return (
    <>
      <VoiceRecorderBlock
        supported={recorder.supported}
        recording={recorder.recording}
        elapsedMs={recorder.elapsedMs}
        saving={recorder.saving}
        onStart={recorder.start}
        onStop={recorder.stop}
        onCancel={onCancel}
        label={label}
      />
      {trouble && <ErrorText text={TROUBLES[trouble]} />}
      {trouble === 'blocked' && canOpenAppSettings && (
        <Button title="Открыть настройки" variant="secondary" compact onPress={openAppSettings} />
      )}
      {note && <VoiceStatus state={note.state} error={note.error} onRetry={note.retry} />}
      <Text style={[type.note, styles.note]}>
        Можно и так: нажмите микрофон на клавиатуре и говорите — текст появится в поле.
      </Text>
    </>
  )
}

const styles = StyleSheet.create({
  column: { gap: space.md },
  footer: { flexDirection: 'row', gap: space.sm },
  grow: { flex: 1 },
  note: { padding: space.md, backgroundColor: colors.inset, borderRadius: radius.md },
  preview: {
    gap: space.lg,
    padding: space.md,
    backgroundColor: colors.inset,
    borderWidth: 1,
    borderColor: colors.border,
    borderRadius: radius.md,
  },
})
