// The sheet behind the sync bar: what still waits, what the service refused and why, and the way to
// send at once or to sign in again. Refused records are named from the brigade's own database.

import { storage } from '@crew/data/app'
import type { LocalRecord } from '@crew/data/db/records'
import { useAuth } from '@crew/data/react/auth'
import { useSyncEngine } from '@crew/data/react/sync'
import { describeStatus, type SyncStatus } from '@crew/data/sync/status'
import { formatReportDate } from '@crew/domain/contract/date-texts'
import { useRouter } from 'expo-router'
import { ScrollView, StyleSheet, View } from 'react-native'
import { BottomSheet } from './bottom-sheet'
import { Button } from './button'
import { ErrorCode } from './error-text'
import { Text } from './text'
import { colors, radius, space, type } from './theme'
import { clockText } from './vocabulary/times'

interface Props {
  status: SyncStatus
  /** The colour of the status's tone. */
  ink: string
  visible: boolean
  onClose: () => void
}

export function SyncDetails({ status, ink, visible, onClose }: Props) {
  const router = useRouter()
  const engine = useSyncEngine()
  const { me } = useAuth()
  const { text } = describeStatus(status)

  return (
    <BottomSheet
      visible={visible}
      onClose={onClose}
      title="Синхронизация"
      footer={
        <>
          {status.authRequired ? (
            <Button
              title="Войти заново"
              onPress={() => {
                onClose()
                router.navigate({ pathname: '/login', params: { phone: me?.user.phone } })
              }}
            />
          ) : (
            <Button
              title="Отправить сейчас"
              icon="upload"
              allowReadOnly
              onPress={() => {
                void engine?.sendNow()
                onClose()
              }}
            />
          )}
          <Button title="Закрыть" variant="ghost" allowReadOnly onPress={onClose} />
        </>
      }
    >
      <Text style={[type.strong, { color: ink }]}>{text}</Text>
      {status.phase === 'error' && status.errorId && <ErrorCode id={status.errorId} />}

      <View style={styles.counts}>
        <Count label="Изменений ждут отправки" count={status.pendingChanges} />
        <Count label="Фото и записи голоса ждут загрузки" count={status.pendingUploads} />
        {status.lastSyncAt && (
          <Text style={type.note}>
            {`Последний обмен с сервером: ${clockText(new Date(status.lastSyncAt))}`}
          </Text>
        )}
      </View>

      {status.rejected.length > 0 && <Refused entries={status.rejected} />}

      <Text style={type.note}>
        Всё, что вы вводите, сразу сохраняется на телефоне. На сервер уходит, когда есть сеть.
      </Text>
    </BottomSheet>
  )
}

function Count({ label, count }: { label: string; count: number }) {
  return (
    <View style={styles.count}>
      <Text style={[type.soft, styles.countLabel]}>{label}</Text>
      <Text style={type.strong}>{count}</Text>
    </View>
  )
}

function Refused({ entries }: { entries: SyncStatus['rejected'] }) {
  const { db } = storage()
  return (
    <ScrollView nestedScrollEnabled style={styles.refused} contentContainerStyle={styles.entries}>
      <Text style={[type.strong, { color: colors.danger }]}>Сервер не принял</Text>
      {entries.map(({ id, error }) => (
        <View key={id}>
          <Text style={type.strong}>{recordName(db.get(id))}</Text>
          <Text selectable style={[type.note, { color: colors.danger }]}>
            {error}
          </Text>
        </View>
      ))}
      <Text style={type.note}>
        Эти записи сохранены на телефоне. Поправьте их — и они уйдут снова.
      </Text>
    </ScrollView>
  )
}

function recordName(record: LocalRecord | null | undefined): string {
  switch (record?.entity) {
    case 'project':
      return `Объект «${record.data.name || 'без названия'}»`
    case 'room':
      return `Комната «${record.data.room.name || 'без названия'}»`
    case 'photo':
      return 'Фото'
    case 'report':
      return `Отчёт за ${formatReportDate(record.data.date)}`
    default:
      return 'Запись'
  }
}

const styles = StyleSheet.create({
  counts: { gap: space.xs },
  count: { flexDirection: 'row', alignItems: 'baseline', gap: space.md },
  countLabel: { flex: 1 },
  refused: {
    maxHeight: 240,
    backgroundColor: colors.dangerTint,
    borderWidth: 1,
    borderColor: colors.dangerLine,
    borderRadius: radius.lg,
  },
  entries: { gap: space.md, padding: space.md },
})
