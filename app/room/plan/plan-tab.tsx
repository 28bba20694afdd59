// The room's plan, on which the crew opens walls, drags points and places lights, and below it
// the lights, quantities and walls as lists.

import { quantityText } from '@crew/data/analysis'
import { storage } from '@crew/data/app'
import { uuidv7 } from '@crew/data/ids'
import { updateRoom } from '@crew/data/mutations/rooms'
import type { Shape } from '@crew/domain/drawing/shapes'
import type { CeilingLightKind, Room } from '@crew/domain/records/room'
import type { RoomAnalysis } from '@crew/domain/room/analysis'
import { ceilingLights } from '@crew/domain/room/ceiling'
import type { Vec2 } from '@crew/domain/room/geometry'
import { roomSummary } from '@crew/domain/room/quantities'
import { useEffect, useMemo, useState } from 'react'
import { StyleSheet } from 'react-native'
import { Badge } from '../../ui/badge'
import { Card } from '../../ui/card'
import { Text } from '../../ui/text'
import { type } from '../../ui/theme'
import { SOLVE_STATUS_LABELS } from '../../ui/vocabulary/rooms'
import { FACTS_ROW, Fact } from '../fact'
import { commitMoves } from '../point-edits'
import { CeilingPopover } from './ceiling-card'
import {
  addCeilingLight,
  newCeilingLight,
  patchCeilingLight,
  removeCeilingLight,
} from './ceiling-edits'
import { snapCeilingPoint } from './ceiling-snap'
import { PlanCanvas } from './plan-canvas'
import { LightRows, WallRows } from './plan-rows'

interface Props {
  roomId: string
  room: Room
  analysis: RoomAnalysis
  onOpenWall: (wallId: string) => void
  readOnly?: boolean
  /** A drag began or ended: the screen must not scroll meanwhile. */
  onDragging: (dragging: boolean) => void
  /** The light that the next tap on the plan places. */
  place?: CeilingLightKind | undefined
  onPlaceDone: () => void
  /** The light whose card is open at first. */
  focusLight?: string | undefined
}

/** Taps on the bare floor and on the room's name mean nothing. */
function isPressable({ role }: Shape): boolean {
  return role !== 'floor' && role !== 'room-name' && role !== 'room-area'
}

export function PlanTab({
  roomId,
  room,
  analysis,
  onOpenWall,
  readOnly = false,
  onDragging,
  place,
  onPlaceDone,
  focusLight,
}: Props) {
  const { solved } = analysis
  const [lightId, setLightId] = useState(focusLight)
  useEffect(() => {
    if (focusLight) setLightId(focusLight)
  }, [focusLight])

  const light = ceilingLights(room).find(({ id }) => id === lightId)
  const placing = readOnly ? undefined : place
  const edit = (change: (room: Room) => Room) => updateRoom(storage().db, roomId, change)

  function openWallOf(refId: string) {
    const element = room.elements?.find(({ id }) => id === refId)
    const wallId = element?.wallId ?? refId
    if (room.walls.some(({ id }) => id === wallId)) onOpenWall(wallId)
  }

  function placeLight(point: Vec2, tolerance: number) {
    const snapped = snapCeilingPoint(room, solved, point, { tolerance })
    if (!placing || !snapped) return
    const id = uuidv7()
    edit((current) => addCeilingLight(current, newCeilingLight(id, placing, snapped.anchor)))
    onPlaceDone()
    setLightId(id)
  }

  return (
    <>
      <StatusBadge status={solved.status} />
      <Card style={styles.plan}>
        <PlanCanvas
          room={room}
          solved={solved}
          readOnly={readOnly}
          placing={placing !== undefined}
          accept={isPressable}
          title={`План: ${room.name}`}
          onPressRef={openWallOf}
          onPressLight={setLightId}
          onPlace={placeLight}
          onEdit={(id, { offset, elevation }) =>
            edit((current) => commitMoves(current, [{ id, offset, elevation }]))
          }
          onEditLight={(moved) =>
            edit((current) => patchCeilingLight(current, moved.id, () => moved))
          }
          onDragging={onDragging}
        />
      </Card>
      {light && (
        <CeilingPopover
          key={light.id}
          light={light}
          solved={solved}
          onEdit={(change) => edit((current) => patchCeilingLight(current, light.id, change))}
          onDelete={() => {
            edit((current) => removeCeilingLight(current, light.id))
            setLightId(undefined)
          }}
          onClose={() => setLightId(undefined)}
        />
      )}
      <Text style={styles.hint}>
        Нажмите на стену — откроется её развёртка и фото. Чтобы передвинуть точку или светильник,
        задержите на них палец и тяните.
      </Text>
      <LightRows room={room} solved={solved} onOpen={setLightId} />
      <Summary analysis={analysis} />
      <WallRows roomId={roomId} room={room} solved={solved} onOpen={onOpenWall} />
    </>
  )
}

function StatusBadge({ status }: { status: RoomAnalysis['solved']['status'] }) {
  const { text, tone } = SOLVE_STATUS_LABELS[status]
  return <Badge text={text} tone={tone} icon={tone === 'ok' ? 'check' : 'alert'} />
}

function Summary({ analysis }: { analysis: RoomAnalysis }) {
  const { floorArea, perimeter, wallAreaNet } = useMemo(() => roomSummary(analysis), [analysis])
  return (
    <Card style={FACTS_ROW}>
      <Fact label="Пол" value={quantityText(floorArea)} />
      <Fact label="Периметр" value={quantityText(perimeter)} />
      <Fact label="Стены без проёмов" value={quantityText(wallAreaNet)} />
    </Card>
  )
}

const styles = StyleSheet.create({
  // The magnifier may hang out of the card, above what follows.
  plan: { zIndex: 1 },
  hint: { ...type.note, textAlign: 'center' },
})
