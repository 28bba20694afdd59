// The flat's official floor plan on the project screen: its sheets, the places that the AI read from
// them, and how the measured rooms compare. Sizes from the plan never become measurements.

import { storage } from '@crew/data/app'
import type { RoomRecord } from '@crew/data/db/records'
import { btiTotalArea } from '@crew/data/floor-plan'
import { createBtiRooms } from '@crew/data/mutations/rooms'
import { useBti } from '@crew/data/react/floor-plan'
import { btiAreaChecks, btiRoomsToAdd } from '@crew/domain/contract/floor-plan'
import { type BtiPlace, btiPlaces } from '@crew/domain/contract/floor-plan-places'
import { BTI_PHOTO_KIND, MAX_BTI_PHOTOS } from '@crew/domain/records/floor-plan'
import { useEffect, useMemo, useRef, useState } from 'react'
import { View } from 'react-native'
import { TakePhotoButtons, useTakePhoto } from '../../photos/take-photo'
import { PhotoViewer } from '../../photos/viewer'
import { Button } from '../../ui/button'
import { Card, CardTitle } from '../../ui/card'
import { useConfirm } from '../../ui/confirm'
import { ErrorText } from '../../ui/error-text'
import { IconTile } from '../../ui/icon-tile'
import { ListRow } from '../../ui/list-row'
import { useShowWhole } from '../../ui/scrolled-body'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { useSameList } from '../../ui/use-same-list'
import { plural } from '../../ui/vocabulary/words'
import { AreaChecks, PlaceTable } from './places'
import { FloorPlanSheet } from './sheet'

interface Props {
  projectId: string
  /** The project's rooms in their order. */
  rooms: readonly RoomRecord[]
}

/**
 * Data runs one way: the photos of `useBti` give readings, the readings give places, and the
 * places set against the project's rooms give `toAdd` and `checks`. Those two, with the state of
 * the sheets, decide between the one-line row and the full card.
 */
export function BtiCard({ projectId, rooms }: Props) {
  const confirm = useConfirm()
  const { cache, items, net, retry } = useBti(projectId)
  const [openId, setOpenId] = useState<string | null>(null)
  const { busy, error, take } = useTakePhoto({
    for: 'place',
    place: { projectId, kind: BTI_PHOTO_KIND },
  })

  // Checking areas analyses every room: not on each of the store's changes.
  const readings = useSameList(items.flatMap(({ view }) => view ?? []))
  // `flatMap` makes a new array on each render, so without `useSameList` around it this memo would
  // never hold. Photos that have no view yet contribute nothing.
  const places = useMemo(() => btiPlaces(readings), [readings])
  // One list of references serves both calculations, so the rooms to add and the areas to compare
  // are judged on the same state of the project.
  const { toAdd, checks } = useMemo(() => {
    const references = rooms.map(roomReference)
    return {
      toAdd: btiRoomsToAdd(places, references),
      checks: btiAreaChecks(places, references),
    }
  }, [places, rooms])

  // Beside rooms, a plan that asks nothing of the crew is one line.
  const [opened, setOpened] = useState(false)
  const card = useRef<View>(null)
  const showWhole = useShowWhole()
  // The ref is empty while the one-line row is shown. An effect runs after the full card has been
  // mounted, when `card.current` can be scrolled to.
  useEffect(() => {
    if (opened) showWhole(card.current)
  }, [opened, showWhole])
  // `every` is true for an empty list, so a project without photos counts as settled too. A sheet
  // with no view yet is not done and keeps the card open, as do a photo being taken and an error
  // that must stay readable.
  const isSettled =
    toAdd.length === 0 &&
    checks.every(({ off }) => !off) &&
    items.every(({ view }) => view?.status === 'done') &&
    !busy &&
    !error
  // Hooks have to stay above this early return, or their order would change between the row and
  // the card. Nothing sets `opened` back, so a card once opened stays open until it is unmounted.
  // Without rooms the full card is shown even when settled.
  if (rooms.length > 0 && isSettled && !opened) {
    return (
      <ListRow
        title="План БТИ"
        subtitle={settledText(items.length, places.length, checks.length)}
        left={<IconTile icon="image" tone="info" />}
        onPress={() => setOpened(true)}
      />
    )
  }

  const offline = net === 'offline' || net === 'error' || net === 'none'

  // The question names the rooms missing at the moment of the press. After a yes only `places` is
  // handed on, not `toAdd`, because the list may be out of date by then; fewer rooms than
  // announced may be made.
  async function askToAddRooms() {
    const count = `${toAdd.length} ${plural(toAdd.length, 'комнату', 'комнаты', 'комнат')}`
    const sure = await confirm({
      title: `Добавить ${count} по плану?`,
      message: [
        ...toAdd.map(({ title }) => `• ${title}`),
        '',
        'Стены замерьте как обычно — размеры с плана в замеры не идут.',
      ].join('\n'),
      confirm: 'Добавить',
    })
    if (sure) addRooms(projectId, places)
  }

  // Sheets are numbered from 1, and only when there are several. The viewer gets its photo by
  // looking `openId` up in `items`: a null id, or a photo without a `record`, gives it undefined.
  return (
    <Card ref={card}>
      <CardTitle>План БТИ</CardTitle>
      {items.length === 0 && (
        <Text style={type.soft}>
          Сфотографируйте план из техпаспорта — ИИ выпишет комнаты и площади, а приложение сверит их
          с замерами.
        </Text>
      )}
      {items.map((item, index) => (
        <FloorPlanSheet
          key={item.photoId}
          item={item}
          number={items.length > 1 ? index + 1 : null}
          enabled={cache?.enabled ?? null}
          offline={offline}
          onOpen={() => setOpenId(item.photoId)}
          onRetry={() => retry(item.photoId)}
        />
      ))}
      {places.length > 0 && <PlaceTable places={places} totalM2={btiTotalArea(items)} />}
      {toAdd.length > 0 && (
        <View style={{ gap: space.xs }}>
          <Button
            title={`Комнаты по плану БТИ (${toAdd.length})`}
            icon="plus"
            onPress={() => void askToAddRooms()}
          />
          <Text style={type.note}>Стены замерьте как обычно — размеры с плана не берём.</Text>
        </View>
      )}
      <AreaChecks checks={checks} />
      <ErrorText text={error} />
      {items.length < MAX_BTI_PHOTOS && (
        <TakePhotoButtons
          title={items.length === 0 ? 'Сфотографировать план' : 'Добавить лист'}
          subject="план БТИ"
          busy={busy}
          onTake={take}
        />
      )}
      <PhotoViewer
        photo={items.find(({ photoId }) => photoId === openId)?.record}
        onClose={() => setOpenId(null)}
      />
    </Card>
  )
}

/**
 * Called only when settled, so `compared > 0` already means that no area differs. Two sheets with
 * 5 places and no compared room give «Прочитано помещений: 5».
 */
function settledText(sheets: number, places: number, compared: number): string {
  if (sheets === 0) return 'Ещё не сфотографирован'
  return compared > 0 ? 'Все площади сходятся с планом' : `Прочитано помещений: ${places}`
}

/** Makes the rooms that are missing now: others may have added some while the question stood. */
function addRooms(projectId: string, places: BtiPlace[]): void {
  const { db } = storage()
  createBtiRooms(db, projectId, btiRoomsToAdd(places, db.rooms(projectId).map(roomReference)))
}

/**
 * Lifts `room` and `bti` out of the record. The render and `addRooms` both go through it, which
 * keeps the offered rooms and the created ones under the same comparison.
 */
function roomReference({ id, data: { room, bti } }: RoomRecord) {
  return { id, room, bti }
}
