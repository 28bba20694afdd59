// Stands in place of a brigade's screens while its data on this phone can't be opened, for example
// because another browser tab holds it. An empty list here would look like lost work.

import { useAuth } from '@crew/data/react/auth'
import { useState } from 'react'
import { Button } from '../ui/button'
import { Card } from '../ui/card'
import { Notice } from '../ui/notice'
import { Screen } from '../ui/screen'
import { Text } from '../ui/text'
import { type } from '../ui/theme'

export function ClosedStorage({ reason }: { reason: string }) {
  const { me, brigade, retryStorage, selectBrigade } = useAuth()
  const [retrying, setRetrying] = useState(false)
  const others = me?.brigades.filter(({ id }) => id !== brigade?.id) ?? []

  async function retry() {
    setRetrying(true)
    await retryStorage().finally(() => setRetrying(false))
  }

  return (
    <Screen title="Данные закрыты" subtitle={brigade?.name} brand sync={false}>
      <Notice tone="error" icon="alert" title={reason}>
        <Text style={type.soft}>Записи остались на телефоне, ничего не удалено.</Text>
      </Notice>
      <Button title="Попробовать снова" icon="refresh" onPress={retry} loading={retrying} />
      {others.length > 0 && (
        <Card>
          <Text style={type.strong}>Открыть другую бригаду</Text>
          {others.map(({ id, name }) => (
            <Button
              key={id}
              title={name}
              variant="secondary"
              onPress={() => void selectBrigade(id)}
            />
          ))}
        </Card>
      )}
    </Screen>
  )
}
