// A text that changes with every move of a finger. An empty one takes no room.

import { useSyncExternalStore } from 'react'
import { Text, type TextStyle } from 'react-native'

interface Props {
  /** Calls back at every move; returns how to stop that. */
  subscribe: (onMove: () => void) => () => void
  read: () => string
  /** With its font family. */
  style: TextStyle
}

export function LiveText({ subscribe, read, style }: Props) {
  const text = useSyncExternalStore(subscribe, read, read)
  return text === '' ? null : <Text style={style}>{text}</Text>
}
