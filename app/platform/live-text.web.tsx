// A text that changes with every move of a finger. The browser gets it straight, without React.
// An empty one takes no room.

import { useLayoutEffect, useRef } from 'react'
import { Text, type TextStyle } from 'react-native'

interface Props {
  /** Calls back at every move; returns how to stop that. */
  subscribe: (onMove: () => void) => () => void
  read: () => string
  /** With its font family. */
  style: TextStyle
}

export function LiveText({ subscribe, read, style }: Props) {
  const text = useRef<Text>(null)
  useLayoutEffect(() => {
    const node = text.current as unknown as HTMLElement
    const letters = document.createTextNode('')
    node.replaceChildren(letters)
    let shown: string | undefined
    const follow = () => {
      const now = read()
      if (now === shown) return
      shown = now
      letters.data = now
      node.style.display = now === '' ? 'none' : ''
    }
    follow()
    return subscribe(follow)
  }, [subscribe, read])
  return <Text ref={text} style={style} />
}
