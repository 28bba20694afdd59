// The card of one wall point under the editor: what a tape measures, how many places its frame has,
// and the buttons to confirm, delete or see more. It hands over changes of the room.

import type { WallElement } from '@crew/domain/records/room'
import { lowVoltageOf } from '@crew/domain/room/fittings'
import { needsCheck } from '@crew/domain/room/kinds'
import { Chips } from '../../ui/chips'
import { LengthField } from '../../ui/length-field'
import { elementTitle } from '../element-titles'
import { PlacedCard } from '../placed-card'
import { fineTuneFields, patchElement, setElementField } from '../point-edits'
import { gangOptions, KEY_OPTIONS, lowVoltageHasGang } from '../point-names'
import type { CardEdit } from './editor-state'

interface Props {
  element: WallElement
  /**
   * The change may run more than once, first to work out the undo entry and then to edit the room,
   * so it must depend on nothing but the room it is given.
   */
  onEdit: (edit: CardEdit) => void
  onDelete: () => void
  onMore: () => void
  onClose: () => void
}

export function PointPopover({ element, onEdit, onDelete, onMore, onClose }: Props) {
  const title = elementTitle(element)

  // Looks the point up by id in the room of that moment instead of writing back the element shown
  // here. No typing is passed, so each press is an undo step of its own, while the length boxes
  // below pass theirs and have one typing gathered into one step. Confirming hands over the point
  // unchanged, because patchElement does the marking.
  function patch(change: (element: WallElement) => WallElement) {
    onEdit({ change: (room) => patchElement(room, element.id, change) })
  }

  return (
    <PlacedCard
      title={title}
      unchecked={needsCheck(element)}
      onConfirm={() => patch((current) => current)}
      onMore={onMore}
      question={`Удалить: ${title}?`}
      onDelete={onDelete}
      onClose={onClose}
      note="Цифры — если замерили рулеткой. Передвинуть точку проще пальцем на развёртке."
    >
      {fineTuneFields(element.type).map(({ field, label }) => (
        <LengthField
          key={field}
          label={label}
          value={element[field]}
          positive={field === 'width'}
          {...(field === 'elevation' && { placeholder: 'типовая' })}
          onChange={(mm, typing) =>
            onEdit({ change: (room) => setElementField(room, element.id, field, mm), typing })
          }
        />
      ))}
      {hasGang(element) && <GangChips element={element} onChange={patch} />}
    </PlacedCard>
  )
}

/**
 * For low voltage the answer depends on what the point carries: an internet socket has places in a
 * frame, a Wi-Fi point has none.
 */
function hasGang(element: WallElement): boolean {
  const { type } = element
  if (type === 'lowvoltage') return lowVoltageHasGang(lowVoltageOf(element))
  return type === 'socket' || type === 'switch'
}

interface GangProps {
  element: WallElement
  onChange: (change: (element: WallElement) => WallElement) => void
}

/**
 * A missing gang counts as 1, and choosing 1 removes the field again instead of storing it;
 * choosing 2 stores gang 2. A switch with more keys than there are options shows the last option,
 * so gang 5 appears as three keys, but the stored number stays until another chip is chosen.
 */
function GangChips({ element: { type, gang = 1 }, onChange }: GangProps) {
  const isSwitch = type === 'switch'
  return (
    <Chips
      label={isSwitch ? 'Клавиш' : 'Мест в рамке'}
      options={gangOptions(type, gang)}
      value={isSwitch ? Math.min(gang, KEY_OPTIONS.length) : gang}
      onChange={(chosen) =>
        onChange(({ gang: _, ...rest }) => (chosen > 1 ? { ...rest, gang: chosen } : rest))
      }
    />
  )
}
