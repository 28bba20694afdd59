// One question of a form, answered by a chip.

import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { Chips } from './chips'
import { Text } from './text'
import { space, type } from './theme'
import type { Option } from './vocabulary/option'

interface Props<Value extends string | number> {
  title: string
  /** What is chosen, read aloud, where the title alone doesn't tell. */
  label?: string
  badge?: ReactNode
  options: readonly Option<Value>[]
  value: Value | undefined
  onChange: (value: Value) => void
  hint?: string | undefined
}

export function Choice<Value extends string | number>({
  title,
  label = title,
  badge,
  options,
  value,
  onChange,
  hint,
}: Props<Value>) {
  return (
    <View style={styles.column}>
      <View style={styles.head}>
        <Text style={type.strong}>{title}</Text>
        {badge}
      </View>
      <Chips options={options} value={value} onChange={onChange} label={label} />
      {hint && <Text style={type.note}>{hint}</Text>}
    </View>
  )
}

const styles = StyleSheet.create({
  column: { gap: space.sm },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: space.sm },
})
