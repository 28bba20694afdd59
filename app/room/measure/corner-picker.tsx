// Chooses a corner of the room. Corners are stored from 0 and shown from 1: corner N is where wall N starts.

import { StyleSheet, View } from 'react-native'
import { Chips } from '../../ui/chips'
import { Text } from '../../ui/text'
import { space, type } from '../../ui/theme'

interface Props {
  label: string
  about?: string
  corners: number
  /** From 0. */
  value: number
  onChange: (corner: number) => void
}

export function CornerPicker({ label, about, corners, value, onChange }: Props) {
  const options = Array.from({ length: corners }, (_, i) => ({ value: i, label: String(i + 1) }))
  return (
    <View style={styles.picker}>
      <Text style={type.label}>{label}</Text>
      <Chips
        options={options}
        value={value}
        onChange={onChange}
        label={about ? `${label}, ${about}` : label}
      />
    </View>
  )
}

const styles = StyleSheet.create({ picker: { gap: space.xs } })
