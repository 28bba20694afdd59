// One photographed sheet of the floor plan: its thumbnail and how far its reading is.

import { type BtiItem, type BtiState, btiItemState } from '@crew/data/floor-plan'
import { StyleSheet, View } from 'react-native'
import { FailedReading } from '../../photos/failed-reading'
import { PhotoImage } from '../../photos/photo-image'
import { Thumb, thumbStyle } from '../../photos/thumb'
import { StatusLine } from '../../ui/status-line'
import { Text } from '../../ui/text'
import { colors, space, type } from '../../ui/theme'

interface Props {
  item: BtiItem
  /** Null for the only sheet. */
  number: number | null
  /** Whether the service reads floor plans; null until it has said so. */
  enabled: boolean | null
  offline: boolean
  onOpen: () => void
  onRetry: () => Promise<void>
}

/**
 * A photo with a `record` gets a thumbnail that opens the viewer. Without one the image is drawn
 * by its id and cannot be pressed, since the viewer of the card is fed from `record`.
 */
export function FloorPlanSheet({ item, number, enabled, offline, onOpen, onRetry }: Props) {
  return (
    <View style={styles.row}>
      {item.record ? (
        <Thumb photo={item.record} onPress={onOpen} />
      ) : (
        <PhotoImage id={item.photoId} style={thumbStyle} />
      )}
      <View style={styles.text}>
        {number !== null && <Text style={type.strong}>{`Лист ${number}`}</Text>}
        <SheetState
          state={btiItemState(item, { enabled, offline })}
          about={`лист ${number ?? 1}`}
          onRetry={onRetry}
        />
      </View>
    </View>
  )
}

interface StateProps {
  state: BtiState
  /**
   * Names the sheet for the failed reading. An only sheet shows no number but is still called
   * «лист 1» here.
   */
  about: string
  onRetry: () => Promise<void>
}

/**
 * There is no default case: a new kind in `BtiState` needs its own branch, or its sheet would show
 * no state. Only a failed reading offers a retry. When it carries no error text, «не получилось.»
 * completes the sentence.
 */
function SheetState({ state, about, onRetry }: StateProps) {
  switch (state.kind) {
    case 'waiting':
      return <StatusLine icon="upload" text="Ждёт отправки на сервер" />
    case 'reading':
      return <StatusLine text="ИИ читает план…" />
    case 'offline':
      return <StatusLine icon="cloudOff" text="Что на плане, покажем, когда будет связь" />
    case 'disabled':
      return <StatusLine icon="alert" text="ИИ по фото не подключён — комнаты добавьте сами" />
    case 'failed':
      return (
        <FailedReading
          text={`ИИ не прочитал план: ${state.error ?? 'не получилось.'}`}
          about={about}
          onRetry={onRetry}
        />
      )
    // A finished reading may have found no rooms; then the line asks for a better photo instead of
    // giving a count of 0. An empty summary is skipped, and a long one is cut at four lines so
    // that it does not push the other sheets away.
    case 'done':
      return (
        <>
          <StatusLine
            icon="check"
            color={colors.success}
            text={
              state.rooms > 0
                ? `Прочитано помещений: ${state.rooms}`
                : 'Помещений не нашлось — снимите план ровнее и ближе'
            }
          />
          {state.summary !== '' && (
            <Text numberOfLines={4} style={type.note}>
              {state.summary}
            </Text>
          )}
        </>
      )
  }
}

/**
 * `text` takes the width left beside the thumbnail, so that long states wrap inside the row.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: space.md },
  text: { flex: 1, gap: space.xs },
})
