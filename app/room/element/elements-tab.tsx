// All that a room has on its walls and ceiling, wall by wall, with what is still missing about it.

import type { Room, WallElement } from '@crew/domain/records/room'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { ceilingLights } from '@crew/domain/room/ceiling'
import { Fragment } from 'react'
import { SectionTitle } from '../../ui/card'
import { EmptyState } from '../../ui/empty-state'
import { useFirstRows } from '../../ui/first-rows'
import { ListRow } from '../../ui/list-row'
import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import { unbrokenPieces } from '../../ui/vocabulary/words'
import { elementTitle } from '../element-titles'
import { LightRows } from '../plan/plan-rows'
import { UncheckedCard } from '../unchecked-card'
import { ElementMark } from './element-mark'
import { elementRowSubtitle } from './row-text'

interface Props {
  room: Room
  analysis: RoomAnalysis
  onOpen: (elementId: string) => void
  onOpenLight: (lightId: string) => void
}

export function ElementsTab({ room, analysis, onOpen, onOpenLight }: Props) {
  const elements = room.elements ?? []
  const firstRows = useFirstRows(groupsByWall(room, elements).flatMap(({ members }) => members))
  if (elements.length === 0 && ceilingLights(room).length === 0) {
    return (
      <EmptyState
        title="Элементов пока нет"
        text="Окна, двери, проёмы, радиаторы, стояки, вентканалы, короба, розетки, сантехника, слаботочка и LED-лента — добавьте всё, что есть на стенах."
      />
    )
  }

  const errorsOf = (element: WallElement) =>
    analysis.issues.filter(
      ({ severity, elementId }) => severity === 'error' && elementId === element.id,
    ).length

  return (
    <>
      <UncheckedCard room={room} />
      <Text style={type.note}>
        «От угла» — встаньте в комнате лицом к стене: левый угол слева от вас. У розеток,
        выключателей и слаботочки — до центра рамки, у сантехники — до центра прибора, у LED-ленты —
        до её начала.
      </Text>
      <LightRows room={room} solved={analysis.solved} onOpen={onOpenLight} />
      {groupsByWall(room, firstRows).map(({ title, members }) => (
        <Fragment key={title}>
          <SectionTitle>{title}</SectionTitle>
          {members.map((element) => (
            <ListRow
              key={element.id}
              title={elementTitle(element)}
              // All of them, however many lines they take: the crew checks the sizes here.
              subtitle={
                <Text style={type.note}>{unbrokenPieces(elementRowSubtitle(element))}</Text>
              }
              right={<ElementMark element={element} errors={errorsOf(element)} />}
              onPress={() => onOpen(element.id)}
            />
          ))}
        </Fragment>
      ))}
    </>
  )
}

/** In wall order; elements whose wall is gone come last. */
function groupsByWall(room: Room, elements: readonly WallElement[]) {
  const wallIds = new Set(room.walls.map(({ id }) => id))
  return [
    ...room.walls.map(({ id }, i) => ({
      title: `Стена ${i + 1}`,
      members: elements.filter(({ wallId }) => wallId === id),
    })),
    { title: 'Без стены', members: elements.filter(({ wallId }) => !wallIds.has(wallId)) },
  ].filter(({ members }) => members.length > 0)
}
