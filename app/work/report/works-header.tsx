// Above the works: how fresh their list is, or what to do while there is none.

import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import { fetchedText } from '../../ui/vocabulary/times'
import { RefreshStrip } from '../refresh-strip'
import type { ProjectWorks } from './use-works'

interface Props extends Omit<ProjectWorks, 'refresh'> {
  /** The estimates have no works. */
  empty: boolean
  onRefresh: () => void
}

export function WorksHeader({ cache, net, empty, onRefresh }: Props) {
  const time = cache ? fetchedText(cache.fetchedAt) : ''
  const isStale = net === 'offline' || net === 'error'
  return (
    <>
      <RefreshStrip
        net={net}
        cached={!!cache}
        loading="Загружаем работы объекта…"
        stale={`Список работ от ${time}`}
        missing={{
          title: 'Список работ ещё не загружен',
          text: 'Нужна сеть. Пока отметьте «Другую работу» — бригадир сверит её со сметой.',
        }}
        onRefresh={onRefresh}
      />
      {cache && !isStale && <Text style={type.note}>{`Работы из сметы · обновлено ${time}`}</Text>}
      {cache && empty && (
        <Text style={type.soft}>В сметах объекта пока нет работ — отметьте «Другую работу».</Text>
      )}
    </>
  )
}
