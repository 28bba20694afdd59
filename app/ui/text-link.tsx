// A control that is nothing but its words, for a step aside: "Обновить", "Все (12)".

import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { Text } from './text'
import { colors, space, type } from './theme'

interface Props {
  title: string
  /** What it acts on, read aloud after the title. */
  about?: string
  onPress: () => void
  /** Of a control that shows and hides more. */
  expanded?: boolean
  style?: StyleProp<ViewStyle>
}

export function TextLink({ title, about, onPress, expanded, style }: Props) {
  return (
    <Pressable
      onPress={onPress}
      accessibilityRole="button"
      accessibilityLabel={about ? `${title}, ${about}` : title}
      aria-expanded={expanded}
      style={({ pressed }) => [styles.link, style, pressed && { opacity: 0.6 }]}
    >
      <Text style={[type.label, { color: colors.primary }]}>{title}</Text>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  link: { minHeight: 48, justifyContent: 'center', paddingHorizontal: space.md },
})
