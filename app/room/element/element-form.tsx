// The body of the element form, top to bottom: why it was opened, what the element is, on which wall,
// the questions of its kind and its sizes.

import type { Room } from '@crew/domain/records/room'
import { needsCheck } from '@crew/domain/room/kinds'
import type { RefCallback } from 'react'
import { View } from 'react-native'
import { Choice } from '../../ui/choice'
import { ErrorText } from '../../ui/error-text'
import { Notice } from '../../ui/notice'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'
import { ELEMENT_TYPES } from '../element-titles'
import { fromPhotoTitle } from '../photos/hints'
import { CEILING_KIND_OPTIONS } from '../plan/ceiling-texts'
import { UNCHECKED_ELEMENT_TEXT, uncheckedElementTitle } from '../unchecked'
import type { ElementDraft, Origin } from './draft'
import { KindDetails } from './kind-details'
import { SizeFields } from './size-fields'

interface Props {
  room: Room
  origin: Origin
  draft: ElementDraft
  /** Why the last save was refused. */
  error: string | null
  /** Gets what follows the choice of a kind, for the screen to bring it into view. */
  questionsRef: RefCallback<View>
  /**
   * Gets the box of sizes, which is mounted only while a kind that stands on a wall is chosen.
   */
  sizesRef: RefCallback<View>
  /** Marks the sizes without which the last save was refused. */
  insists: boolean
  /**
   * This flag, `focus` and `onPhoto` are handed on untouched to the size fields.
   */
  placed: boolean
  focus: string | undefined
  onPhoto: string | null
  /**
   * Gets only the changed fields, to be laid over the draft.
   */
  onChange: (part: Partial<ElementDraft>) => void
  /** Something was changed that a refused save asked for. */
  onAnswer: () => void
}

/**
 * The ceiling light is offered along with the real element types only when the form starts from
 * nothing. An existing element or a hint already is a wall element and can't turn into one.
 */
const KINDS = [...ELEMENT_TYPES, { value: 'ceiling', label: 'Свет на потолке' }] as const

/** On the narrowest phone. */
const WALLS_IN_ROW = 4

/**
 * `sizes` gathers the props that aren't named here (`insists`, `placed`, `focus`, `onPhoto`) for
 * SizeFields; a new prop of the form would land there as well unless it is named.
 */
export function ElementForm({
  room,
  origin,
  draft,
  error,
  onChange,
  onAnswer,
  questionsRef,
  sizesRef,
  ...sizes
}: Props) {
  const { element, hint } = origin
  const { kind } = draft

  // For the questions that can hold up any save: kind, wall and wattage. Other details go through
  // `onChange` alone, so that answering them leaves the refusal standing.
  function answer(part: Partial<ElementDraft>) {
    onChange(part)
    onAnswer()
  }

  // What is shown hangs on the kind. With none chosen there is the wall and a note; a ceiling
  // light replaces the wall, the details and the sizes with the choice of a lamp, since its place
  // is picked on the plan. The error stands under the wall's choice, so it isn't drawn for a
  // ceiling light.
  return (
    <>
      {element && needsCheck(element) && (
        <Notice
          tone="warning"
          title={uncheckedElementTitle(element)}
          text={UNCHECKED_ELEMENT_TEXT}
        />
      )}
      {hint && (
        <Notice
          tone="info"
          title={fromPhotoTitle(hint)}
          text="Проверьте на месте и впишите замеры. По фото размеры не берём — легко ошибиться на десятки сантиметров."
        />
      )}
      <Choice
        title="Что это"
        label="Тип элемента"
        options={element || hint ? ELEMENT_TYPES : KINDS}
        value={kind ?? undefined}
        onChange={(value) => answer({ kind: value })}
      />
      <View ref={questionsRef} style={{ gap: space.lg }}>
        {kind === 'ceiling' ? (
          <Choice
            title="Какой светильник"
            label="Вид светильника"
            options={CEILING_KIND_OPTIONS}
            value={draft.light}
            onChange={(light) => onChange({ light })}
            hint="Светильник ставится на плане комнаты: нажмите место на плане, потом его можно передвинуть пальцем. Точные «мм от стен» — в карточке светильника."
          />
        ) : (
          <>
            <View style={{ gap: space.md }}>
              <Choice
                title="На какой стене"
                label="Стена"
                options={room.walls.map(({ id }, i) => ({ value: id, label: `Стена ${i + 1}` }))}
                value={draft.wallId}
                onChange={(wallId) => answer({ wallId })}
                inRow={room.walls.length <= WALLS_IN_ROW}
              />
              <ErrorText text={error} />
            </View>
            {kind ? (
              <>
                <KindDetails
                  type={kind}
                  draft={draft}
                  ownGang={element?.gang}
                  onChange={onChange}
                />
                <View ref={sizesRef}>
                  <SizeFields
                    {...sizes}
                    type={kind}
                    draft={draft}
                    onSize={(field, mm) => {
                      // The field's name is the draft's key, so a width of 1400 arrives as `{
                      // width: 1400 }`.
                      onChange({ [field]: mm })
                      // Sizes are required only for a hint. In other forms a typed size answers
                      // nothing that a refused save asked for, so the refusal stays.
                      if (hint) onAnswer()
                    }}
                    onWatts={(ledWatts) => answer({ ledWatts })}
                  />
                </View>
              </>
            ) : (
              <Text style={type.note}>Выберите тип — покажем, какие размеры нужны.</Text>
            )}
          </>
        )}
      </View>
    </>
  )
}
