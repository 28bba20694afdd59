// In place of a list that the service has not sent yet. To call it empty would ask the crew to enter
// everything a second time.

import { useSyncStatus } from '@crew/data/react/sync'
import { EmptyState } from '../ui/empty-state'
import { lowerFirst } from '../ui/vocabulary/words'

export function StillToCome({ what }: { what: 'Объекты' | 'Комнаты' }) {
  const phase = useSyncStatus()?.phase
  return phase === 'offline' || phase === 'error' ? (
    <EmptyState title={`${what} ещё не загружены`} text="Появятся, когда ответит сервер." />
  ) : (
    <EmptyState title={`Загружаем ${lowerFirst(what)}…`} />
  )
}
