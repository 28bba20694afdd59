// A line of text behind an icon: how far something is, or what there is to know of it.

import { ActivityIndicator, type StyleProp, StyleSheet, type TextStyle, View } from 'react-native'
import { Icon, type IconName } from './icon'
import { Text } from './text'
import { colors, space, type } from './theme'

interface Props {
  /** None while something is under way. */
  icon?: IconName
  /** Of the icon. */
  color?: string
  text: string
  textStyle?: StyleProp<TextStyle>
}

export function StatusLine({ icon, color = colors.muted, text, textStyle }: Props) {
  return (
    <View style={styles.line}>
      <View style={styles.icon}>
        {icon ? (
          <Icon name={icon} size={18} color={color} />
        ) : (
          <ActivityIndicator size={18} color={colors.primary} />
        )}
      </View>
      <Text style={[type.note, styles.text, textStyle]}>{text}</Text>
    </View>
  )
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', gap: space.sm },
  icon: { marginTop: 1 },
  text: { flex: 1 },
})
