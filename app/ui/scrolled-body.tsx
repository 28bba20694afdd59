// The part of a screen or sheet that scrolls. A field in it that is being typed in shows whole, with the line
// under it: the footer or the keyboard would hide what the app understood.

import {
  createContext,
  type ReactNode,
  type Ref,
  type RefObject,
  useCallback,
  useContext,
  useEffect,
  useRef,
} from 'react'
import { ScrollView, type ScrollViewProps, StyleSheet, View } from 'react-native'
import { space } from './theme'
import { type Measured, showWhole } from './use-places'

type ShowWhole = (view: Measured | null) => void

const Body = createContext<ShowWhole>(() => {})

interface Props extends ScrollViewProps {
  ref?: Ref<ScrollView> | undefined
  children: ReactNode
}

export function ScrolledBody({ ref, children, ...props }: Props) {
  const scroller = useRef<ScrollView>(null)
  const top = useRef<View>(null)
  const show = useCallback<ShowWhole>((view) => showWhole(scroller.current, top.current, view), [])
  const share = useCallback(
    (handle: ScrollView | null) => {
      scroller.current = handle
      if (typeof ref === 'function') return ref(handle)
      if (ref) ref.current = handle
    },
    [ref],
  )

  return (
    <ScrollView {...props} ref={share}>
      <View ref={top} pointerEvents="none" style={styles.top} />
      <Body value={show}>{children}</Body>
    </ScrollView>
  )
}

export function useShowWhole(): ShowWhole {
  return useContext(Body)
}

/** Keeps the view in sight from now on, and after every change of the text. */
export function useInSight(view: RefObject<View | null>, isTyping: boolean, text: string): void {
  const show = useShowWhole()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the line below comes and goes with the text
  useEffect(() => {
    if (isTyping) show(view.current)
  }, [show, view, isTyping, text])
}

const styles = StyleSheet.create({
  /** Where the content begins, inside the usual padding. */
  top: { position: 'absolute', top: space.lg },
})
