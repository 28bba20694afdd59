// One question of a form, answered by a chip.

import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Chips } from './chips'
import { Segmented } from './segmented'
import { Text } from './text'
import { TextLink } from './text-link'
import { space, type } from './theme'
import type { Option } from './vocabulary/option'
import { lowerFirst } from './vocabulary/words'

interface Props<Value extends string | number> {
  title: string
  /** What is chosen, read aloud, where the title alone doesn't tell. */
  label?: string
  badge?: ReactNode
  options: readonly Option<Value>[]
  value: Value | undefined
  onChange: (value: Value) => void
  hint?: string | undefined
  /** For a few short answers: they share one row. */
  inRow?: boolean
  /** For a rare question with many answers: shows only the chosen one, and this way to the others. */
  more?: string
}

export function Choice<Value extends string | number>({
  title,
  label = title,
  badge,
  options,
  value,
  onChange,
  hint,
  inRow = false,
  more,
}: Props<Value>) {
  const Answers = inRow ? Segmented : Chips
  const [opened, setOpened] = useState(false)
  const chosen = options.find((option) => option.value === value)
  if (more && chosen && !opened) {
    return (
      <View style={styles.line}>
        <Text style={[type.soft, styles.answer]}>
          <Text style={type.strong}>{`${title}: `}</Text>
          {lowerFirst(chosen.label)}
        </Text>
        <TextLink title={more} about={lowerFirst(label)} onPress={() => setOpened(true)} />
      </View>
    )
  }
  return (
    <View style={styles.column}>
      <View style={styles.head}>
        <Text style={type.strong}>{title}</Text>
        {badge}
      </View>
      <Answers options={options} value={value} onChange={onChange} label={label} />
      {hint && <Text style={type.note}>{hint}</Text>}
    </View>
  )
}

const styles = StyleSheet.create({
  column: { gap: space.sm },
  line: { flexDirection: 'row', alignItems: 'center' },
  answer: { flex: 1 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.sm },
})
