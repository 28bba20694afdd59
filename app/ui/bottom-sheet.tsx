// A sheet that rises from the lower edge over the dimmed screen. Back and a press beside it close
// it; its own buttons lie in `footer`, which stays in view above the keyboard. One of them, or the
// cross, closes it too: screen readers don't hear of the free area beside it.

import { type ReactNode, type Ref, useEffect, useState } from 'react'
import {
  Animated,
  KeyboardAvoidingView,
  Platform,
  type ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { IconButton } from './icon-button'
import { Overlay, Scrim } from './overlay'
import { ScrolledBody } from './scrolled-body'
import { Text } from './text'
import { colors, space, type } from './theme'

interface Props {
  visible: boolean
  onClose: () => void
  title: string
  children: ReactNode
  footer?: ReactNode
  /** Shows a cross beside the title. */
  closeIcon?: boolean
  /** For sheets to work in: leaves only a strip of the screen free. */
  tall?: boolean
  scrollRef?: Ref<ScrollView>
}

export function BottomSheet({
  visible,
  onClose,
  title,
  children,
  footer,
  closeIcon = false,
  tall = false,
  scrollRef,
}: Props) {
  const insets = useSafeAreaInsets()
  return (
    <Overlay visible={visible} onClose={onClose}>
      <KeyboardAvoidingView behavior="padding" style={styles.frame}>
        <Scrim onPress={onClose} />
        <Rising style={[styles.sheet, tall && styles.tall]}>
          <View
            role="dialog"
            aria-label={title}
            style={[styles.content, { paddingBottom: Math.max(insets.bottom, space.md) }]}
          >
            <View style={styles.head}>
              <Text accessibilityRole="header" aria-level={2} style={[type.title, styles.title]}>
                {title}
              </Text>
              {closeIcon && (
                <IconButton icon="close" label="Закрыть" color={colors.muted} onPress={onClose} />
              )}
            </View>
            <ScrolledBody
              ref={scrollRef}
              keyboardShouldPersistTaps="handled"
              style={styles.scroll}
              contentContainerStyle={styles.body}
            >
              {children}
            </ScrolledBody>
            {footer && <View style={styles.footer}>{footer}</View>}
          </View>
        </Rising>
      </KeyboardAvoidingView>
    </Overlay>
  )
}

/** Slides its content up from below once, when it first shows. */
function Rising({ children, style }: { children: ReactNode; style: StyleProp<ViewStyle> }) {
  const [shift] = useState(() => new Animated.Value(48))
  useEffect(() => {
    Animated.timing(shift, {
      toValue: 0,
      duration: 180,
      useNativeDriver: Platform.OS !== 'web',
    }).start()
  }, [shift])

  return (
    <Animated.View style={[style, { transform: [{ translateY: shift }] }]}>
      {children}
    </Animated.View>
  )
}

const styles = StyleSheet.create({
  frame: { flex: 1, justifyContent: 'flex-end' },
  sheet: { width: '100%', maxWidth: 640, maxHeight: '85%', alignSelf: 'center' },
  tall: { maxHeight: '94%' },
  content: {
    flexShrink: 1,
    backgroundColor: colors.card,
    borderTopLeftRadius: 14,
    borderTopRightRadius: 14,
  },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.md,
    paddingHorizontal: space.lg,
    paddingTop: space.lg,
    paddingBottom: space.sm,
  },
  title: { flex: 1 },
  scroll: { flexGrow: 0, flexShrink: 1 },
  body: { gap: space.md, paddingHorizontal: space.lg, paddingBottom: space.lg },
  footer: {
    gap: space.sm,
    paddingHorizontal: space.lg,
    paddingTop: space.md,
    borderTopWidth: 1,
    borderTopColor: colors.border,
  },
})
