// The recorder of a dictation sheet, and where the latest recording is on its way to a text.

import { formatDuration, type VoiceState } from '@crew/data/voice-texts'
import { VOICE_MAX_DURATION_MS } from '@crew/domain/records/voice'
import { StyleSheet, View } from 'react-native'
import type { RecorderError } from '../platform/voice-recorder'
import { Button } from '../ui/button'
import { Icon, type IconName } from '../ui/icon'
import { Text } from '../ui/text'
import { colors, family, radius, space, type } from '../ui/theme'

export const RECORDER_ERRORS: Record<RecorderError, string> = {
  'not-allowed': 'Без микрофона записать не получится. Нажмите ещё раз и разрешите микрофон.',
  blocked:
    'Микрофон запрещён в настройках телефона. Откройте настройки → Разрешения → Микрофон и разрешите.',
  'no-device': 'Микрофон не найден или занят другим приложением.',
  failed: 'Запись не получилась. Попробуйте ещё раз.',
}

interface RecorderProps {
  supported: boolean
  recording: boolean
  elapsedMs: number
  /** What was recorded is being stored. */
  saving: boolean
  onStart: () => void
  onStop: () => void
  onCancel: () => void
  /** What to say. */
  label?: string | undefined
}

export function VoiceRecorderBlock({
  supported,
  recording,
  elapsedMs,
  saving,
  onStart,
  onStop,
  onCancel,
  label = 'Говорите замеры по порядку…',
}: RecorderProps) {
  if (!recording) {
    return (
      <View style={styles.idle}>
        <Button
          title="Записать голосом"
          icon="mic"
          loading={saving}
          disabled={!supported}
          onPress={onStart}
        />
        <Text style={type.note}>
          Работает и без сети: запись сохранится на телефоне, а расшифрует наш сервер, когда
          появится связь.
        </Text>
      </View>
    )
  }

  return (
    <View style={styles.recording}>
      <View style={styles.row}>
        <View style={styles.dot} />
        <Text style={styles.time}>{formatDuration(elapsedMs)}</Text>
        <Text style={type.note}>{`из ${formatDuration(VOICE_MAX_DURATION_MS)}`}</Text>
      </View>
      <Text style={type.soft}>{label}</Text>
      <View style={styles.buttons}>
        <Button title="Готово" icon="check" onPress={onStop} style={styles.grow} />
        <Button title="Отмена" about="запись" variant="secondary" onPress={onCancel} />
      </View>
    </View>
  )
}

const STATES: Record<VoiceState, { icon: IconName; color: string; text: string }> = {
  waiting: {
    icon: 'cloudOff',
    color: colors.offline,
    text: 'Сохранено. Расшифруем, когда появится сеть.',
  },
  uploading: { icon: 'upload', color: colors.primary, text: 'Отправляем запись…' },
  'upload-error': {
    icon: 'alert',
    color: colors.warning,
    text: 'Запись сохранена, но пока не отправилась — повторим сами.',
  },
  transcribing: { icon: 'mic', color: colors.primary, text: 'Расшифровываем…' },
  done: {
    icon: 'check',
    color: colors.success,
    text: 'Готово: текст ниже — проверьте, что понял.',
  },
  silent: {
    icon: 'alert',
    color: colors.warning,
    text: 'В записи ничего не слышно. Скажите ещё раз или напишите текстом.',
  },
  applied: { icon: 'check', color: colors.muted, text: 'Запись уже разобрана.' },
  failed: { icon: 'alert', color: colors.danger, text: 'Не вышло расшифровать.' },
  disabled: {
    icon: 'alert',
    color: colors.muted,
    text: 'Запись сохранена, но расшифровка на сервере пока не подключена. Напишите текстом.',
  },
}

interface StatusProps {
  state: VoiceState
  /** Why the transcription failed. */
  error: string | null
  onRetry: () => void
}

export function VoiceStatus({ state, error, onRetry }: StatusProps) {
  const { icon, color, text } = STATES[state]
  return (
    <View role="status" aria-live="polite" style={styles.status}>
      <View style={styles.row}>
        <Icon name={icon} size={20} color={color} />
        <Text style={[styles.statusText, { color }]}>{text}</Text>
      </View>
      {state === 'failed' && (
        <>
          {error && (
            <Text selectable style={type.note}>
              {error}
            </Text>
          )}
          <Button title="Повторить" variant="secondary" compact icon="refresh" onPress={onRetry} />
        </>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  idle: { gap: space.sm },
  recording: {
    gap: space.md,
    padding: space.lg,
    backgroundColor: colors.dangerSoft,
    borderWidth: 1,
    borderColor: colors.dangerLine,
    borderRadius: radius.lg,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  dot: { width: 14, height: 14, borderRadius: radius.pill, backgroundColor: colors.danger },
  time: { fontFamily: family.mono, fontSize: 34, lineHeight: 42, color: colors.danger },
  buttons: { flexDirection: 'row', gap: space.sm },
  grow: { flex: 1 },
  status: {
    gap: space.sm,
    padding: space.md,
    backgroundColor: colors.inset,
    borderRadius: radius.md,
  },
  statusText: { flex: 1, fontSize: 16, lineHeight: 22, fontWeight: '600' },
})
