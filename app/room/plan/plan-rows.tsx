// The lists under the room's plan: its ceiling lights, and its walls with what stands on them.

import { usePhotos } from '@crew/data/react/records'
import type { Room } from '@crew/domain/records/room'
import { ceilingLights, ceilingLightUnchecked } from '@crew/domain/room/ceiling'
import type { SolvedRoom, SolvedWall } from '@crew/domain/room/solver'
import { Badge } from '../../ui/badge'
import { SectionTitle } from '../../ui/card'
import { ListRow } from '../../ui/list-row'
import { lowerFirst } from '../../ui/vocabulary/words'
import { elementName } from '../element-titles'
import { uncheckedPoints, uncheckedShort } from '../unchecked'
import { ceilingLightTitle, ceilingRowSubtitle } from './ceiling-texts'

interface Props {
  room: Room
  solved: SolvedRoom
  onOpen: (id: string) => void
}

export function LightRows({ room, solved, onOpen }: Props) {
  const lights = ceilingLights(room)
  if (lights.length === 0) return null
  return (
    <>
      <SectionTitle>Свет на потолке</SectionTitle>
      {lights.map((light) => (
        <ListRow
          key={light.id}
          title={ceilingLightTitle(light)}
          subtitle={ceilingRowSubtitle(solved, light)}
          right={ceilingLightUnchecked(light) && <Badge text="проверьте" tone="warning" />}
          onPress={() => onOpen(light.id)}
        />
      ))}
    </>
  )
}

export function WallRows({ roomId, room, solved, onOpen }: Props & { roomId: string }) {
  const photos = usePhotos({ roomId })
  return (
    <>
      <SectionTitle>Развёртки стен</SectionTitle>
      {solved.walls.map((wall, i) => {
        const taken = photos.filter(({ data }) => data.wallId === wall.wallId).length
        return (
          <ListRow
            key={wall.wallId}
            title={`Стена ${i + 1}`}
            subtitle={wallSubtitle(room, wall, taken)}
            onPress={() => onOpen(wall.wallId)}
          />
        )
      })}
    </>
  )
}

/** «3200 мм · окно, радиатор · проверьте 2 точки · фото: 1» */
function wallSubtitle(room: Room, wall: SolvedWall, photos: number): string {
  const { wallId, measuredLength, fittedLength } = wall
  const names = (room.elements ?? [])
    .filter((element) => element.wallId === wallId)
    .map((element) => lowerFirst(elementName(element)))
  const unchecked = uncheckedPoints(room).filter((point) => point.wallId === wallId).length
  return [
    measuredLength === undefined
      ? `≈${Math.round(fittedLength)} мм (не измерена)`
      : `${measuredLength} мм`,
    names.join(', '),
    unchecked > 0 && uncheckedShort(unchecked),
    photos > 0 && `фото: ${photos}`,
  ]
    .filter(Boolean)
    .join(' · ')
}
