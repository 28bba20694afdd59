// The one line that says why an action failed, and the code by which the crew can name a failure.
// Both can be selected, to be copied.

import { ERROR_CODE_LABEL } from '@crew/domain/contract/errors/ids'
import { Text } from './text'
import { colors, family, type } from './theme'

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
      accessibilityLiveRegion="assertive"
      style={[type.strong, { color: colors.danger, textAlign: center ? 'center' : 'auto' }]}
    >
      {text}
    </Text>
  )
}

export function ErrorCode({ id }: { id: string }) {
  return (
    <Text selectable style={type.soft}>
      {`${ERROR_CODE_LABEL} `}
      <Text style={{ fontFamily: family.mono }}>{id}</Text>
    </Text>
  )
}
