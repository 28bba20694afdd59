// The one line that says why an action failed. It can be selected, since it may hold an error code.

import { Text } from './text'
import { colors, type } from './theme'

interface Props {
  text: string | null | undefined
  center?: boolean
}

export function ErrorText({ text, center = false }: Props) {
  if (!text) return null

  return (
    <Text
      selectable
      accessibilityRole="alert"
      style={[type.strong, { color: colors.danger, textAlign: center ? 'center' : 'auto' }]}
    >
      {text}
    </Text>
  )
}
