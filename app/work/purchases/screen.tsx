// What to buy for a project, phase by phase: a tap marks a material as bought, and what is left goes
// to a shop or a client as a text. On an archived project marks are locked, sharing is not.

import { reportedMessage } from '@crew/data/errors'
import { useAuth } from '@crew/data/react/auth'
import { useProject, useProjectLock } from '@crew/data/react/records'
import { purchasesText } from '@crew/domain/contract/purchases-text'
import type { PurchasePhase } from '@crew/domain/records/purchases'
import { useLocalSearchParams } from 'expo-router'
import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { shareText } from '../../platform/share'
import { Button } from '../../ui/button'
import { EmptyState } from '../../ui/empty-state'
import { ErrorText } from '../../ui/error-text'
import { Notice } from '../../ui/notice'
import { Screen } from '../../ui/screen'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { fetchedText } from '../../ui/vocabulary/times'
import { RefreshStrip } from '../refresh-strip'
import { Group, Summary } from './list'
import { hasPurchases, NO_MATERIALS_TEXT, sourcesText } from './texts'
import { usePurchaseMarks } from './use-marks'
import { usePurchases } from './use-purchases'

export function PurchasesScreen() {
  const { projectId } = useLocalSearchParams<{ projectId: string }>()
  const { brigade } = useAuth()
  const project = useProject(projectId)
  const lock = useProjectLock(projectId)
  const { cache, net, error, refresh } = usePurchases(projectId)
  const marks = usePurchaseMarks(projectId, cache?.purchases ?? null)
  const [shareNote, setShareNote] = useState('')

  if (!project) {
    return (
      <Screen title="Закупка" back="/projects">
        <EmptyState title="Объект не найден" text="Возможно, его удалили." />
      </Screen>
    )
  }

  const { view, failed } = marks
  const filled = hasPurchases(view)
  const projectName = project.data.name

  async function share(phase?: PurchasePhase) {
    if (!view) return
    setShareNote('')
    try {
      const outcome = await shareText(purchasesText(view, { projectName, phase }))
      if (outcome === 'copied') setShareNote('Список скопирован')
    } catch (failure) {
      setShareNote(reportedMessage(failure))
    }
  }

  const age = cache ? fetchedText(cache.fetchedAt) : ''
  const offline = 'Нужна сеть — список загрузится, когда появится связь.'
  return (
    <Screen
      title="Закупка"
      subtitle={projectName}
      back={{ pathname: '/projects/[projectId]', params: { projectId } }}
      lock={lock}
      footer={
        (filled || failed?.reasons) && (
          <>
            <ErrorText text={failed?.reasons} center />
            {failed?.names && <Text style={styles.note}>{failed.names}</Text>}
            {shareNote !== '' && (
              <Text role="status" style={styles.note}>
                {shareNote}
              </Text>
            )}
            {filled && (
              <Button
                title="Отправить список"
                icon="send"
                allowReadOnly
                onPress={() => void share()}
              />
            )}
          </>
        )
      }
    >
      {view?.buyer === 'client' && (
        <Notice tone="info" icon="bag" text="Материалы покупает клиент — отметки видны и ему" />
      )}
      {net !== 'none' && (
        <RefreshStrip
          net={net}
          cached={cache !== null}
          loading="Загружаем список…"
          stale={net === 'error' ? `${error ?? ''}\nСписок от ${age}` : `Список от ${age}`}
          missing={{
            title: 'Список ещё не загружен',
            text: net === 'error' && error ? error : offline,
          }}
          onRefresh={refresh}
        />
      )}
      {filled && (
        <>
          <Summary view={view} />
          {view.groups.map((group) => (
            <Group
              key={group.phase}
              group={group}
              currency={view.currency}
              onShare={view.groups.length > 1 ? () => void share(group.phase) : undefined}
              onToggle={(row) => {
                setShareNote('')
                void marks.toggle(group.phase, row)
              }}
            />
          ))}
          {view.sources.length > 0 && (
            <Text style={type.note}>{`Список собран из: ${sourcesText(view.sources)}`}</Text>
          )}
        </>
      )}
      {!filled && (view || net === 'none') && (
        <View style={styles.empty}>
          <EmptyState
            title={NO_MATERIALS_TEXT}
            text={
              brigade?.role === 'foreman'
                ? 'Посчитайте их на сайте: «Рассчитать материалы» в смете.'
                : 'Бригадир считает их на сайте («Рассчитать материалы»).'
            }
          />
        </View>
      )}
    </Screen>
  )
}

const styles = StyleSheet.create({
  note: { ...type.note, textAlign: 'center' },
  empty: { paddingVertical: space.sm },
})
