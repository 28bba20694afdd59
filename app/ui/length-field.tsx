// The box into which the crew types lengths. It shows at once what it understood («= 3200 мм») and
// hands the screen whole millimetres, never a text that it refuses.

import { type ReactNode, type Ref, useEffect, useState } from 'react'
import { onBackground } from '../platform/foreground'
import { Field } from './field'
import { LengthHandOver } from './length-hand-over'
import { formatExactMetres, formatMm, lengthError, parseLength } from './lengths'
import { Text, type TextInputHandle } from './text'
import { colors, family, font } from './theme'

/** In millimetres. Outside of these a zero is missing or too many, where nothing else may tell. */
const ROOM_SIZES = {
  ceiling: { min: 1800, max: 6000 },
  wall: { min: 0, max: 20_000 },
  diagonal: { min: 0, max: 30_000 },
}

interface Props {
  label: string
  /** As of a `Field`. */
  about?: string
  /** Whole millimetres. */
  value: number | undefined
  onChange: (mm: number | undefined) => void
  /** Refuses 0. */
  positive?: boolean
  placeholder?: string
  badge?: ReactNode
  hint?: ReactNode
  highlight?: boolean
  autoFocus?: boolean
  /** Hands over with every key instead of after a pause. */
  immediate?: boolean
  /** Of a room, whose sizes people know in metres: a wrong unit then shows at once. */
  ofRoom?: keyof typeof ROOM_SIZES | undefined
  /** Takes the focus to the next box when the keyboard's enter key is pressed. */
  onNext?: (() => void) | undefined
  ref?: Ref<TextInputHandle> | undefined
}

export function LengthField({
  label,
  about,
  value,
  onChange,
  positive = true,
  placeholder = 'например, 3,20 или 3200',
  badge,
  hint,
  highlight = false,
  autoFocus = false,
  immediate = false,
  ofRoom,
  onNext,
  ref,
}: Props) {
  const [text, setText] = useState(() => formatMm(value))
  const [focused, setFocused] = useState(false)
  const [handOver] = useState(() => new LengthHandOver(value))

  useEffect(() => {
    handOver.receive = onChange
    handOver.positive = positive
  })

  useEffect(() => {
    const unsubscribe = onBackground(() => handOver.flush())
    return () => {
      unsubscribe()
      handOver.flush()
    }
  }, [handOver])

  useEffect(() => {
    if (!focused && handOver.follow(value)) setText(formatMm(value))
  }, [handOver, value, focused])

  const reading = parseLength(text)

  function type(next: string) {
    setText(next)
    if (immediate) handOver.now(next)
    else handOver.afterPause(next)
  }

  function submit() {
    handOver.now(text)
    onNext?.()
  }

  function leave() {
    setFocused(false)
    handOver.now(text)
    if (reading.kind === 'ok') setText(formatMm(reading.mm))
  }

  return (
    <Field
      ref={ref}
      label={label}
      about={about}
      value={text}
      onChangeText={type}
      onFocus={() => setFocused(true)}
      onBlur={leave}
      onSubmitEditing={submit}
      error={lengthError(reading, positive)}
      hint={
        reading.kind === 'ok' ? (
          <Understood mm={reading.mm} ofRoom={ofRoom} isTyping={focused} />
        ) : (
          hint
        )
      }
      placeholder={placeholder}
      badge={badge}
      highlight={highlight}
      autoFocus={autoFocus}
      mono
      inputMode="decimal"
      returnKeyType={onNext ? 'next' : 'done'}
      submitBehavior={onNext ? 'submit' : 'blurAndSubmit'} // the keyboard stays up for the next box
      selectTextOnFocus
    />
  )
}

interface UnderstoodProps {
  mm: number
  ofRoom: Props['ofRoom']
  isTyping: boolean
}

function Understood({ mm, ofRoom, isTyping }: UnderstoodProps) {
  const usual = ofRoom && ROOM_SIZES[ofRoom]
  // "27" may still become "270".
  const isOdd = usual && (mm > usual.max || (mm < usual.min && !isTyping))
  const text = `= ${ofRoom ? formatExactMetres(mm) : `${mm} мм`}`
  return (
    <Text
      style={{
        fontFamily: family.mono,
        fontSize: font.small,
        color: isOdd ? colors.warning : colors.success,
      }}
    >
      {isOdd ? `${text} — проверьте замер` : text}
    </Text>
  )
}
