// The frame of every screen from the brigade's choice on: header, strips, body and footer bar.
// On an archived project the body and footer are read-only; the header and the strips always work.

import type { LockKind } from '@crew/data/project-lock'
import { type Href, useRouter } from 'expo-router'
import type { ReactNode, Ref } from 'react'
import {
  KeyboardAvoidingView,
  type ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Backdrop, Logo } from './brand'
import { IconButton } from './icon-button'
import { LockStrip } from './lock-strip'
import { ReadOnlyProvider } from './read-only'
import { NOBODY, type RedTexts, RedTextsProvider } from './red-texts'
import { ScrolledBody } from './scrolled-body'
import { SyncStatusBar } from './sync-bar'
import { Text } from './text'
import { colors, space, type } from './theme'
import { titleStyle } from './title-style'

interface HeaderProps {
  title: string
  subtitle?: string | undefined
  /** Where the back button leads when no screen lies below this one. */
  back?: Href | undefined
  /** Shows the logo where no back button stands. */
  brand?: boolean
  right?: ReactNode
}

interface Props extends HeaderProps {
  sync?: boolean
  lock?: LockKind | null | undefined
  /** Stays in place between the header and the scrolling body. */
  below?: ReactNode
  footer?: ReactNode
  /** Without it the body is a plain area that the screen lays out itself. */
  scroll?: boolean
  scrollEnabled?: boolean
  scrollRef?: Ref<ScrollView>
  /** Hears of the body's red texts. */
  redTexts?: Pick<RedTexts, 'report'>
  contentStyle?: StyleProp<ViewStyle>
  children?: ReactNode
}

export function Screen({
  sync = true,
  lock,
  below,
  footer,
  scroll = true,
  scrollEnabled = true,
  scrollRef,
  redTexts = NOBODY,
  contentStyle,
  children,
  ...header
}: Props) {
  const insets = useSafeAreaInsets()
  return (
    // Android lays the app out behind the keyboard; the padding keeps the field in use above it.
    <KeyboardAvoidingView behavior="padding" style={[styles.frame, { paddingTop: insets.top }]}>
      <Backdrop />
      <Header {...header} />
      {sync && <SyncStatusBar />}
      {lock && <LockStrip lock={lock} />}
      {below}
      <ReadOnlyProvider value={!!lock}>
        <RedTextsProvider value={redTexts.report}>
          {scroll ? (
            <ScrolledBody
              ref={scrollRef}
              scrollEnabled={scrollEnabled}
              keyboardShouldPersistTaps="handled"
              style={styles.fill}
              contentContainerStyle={[styles.content, contentStyle]}
            >
              {children}
            </ScrolledBody>
          ) : (
            <View style={[styles.fill, contentStyle]}>{children}</View>
          )}
        </RedTextsProvider>
        {footer && (
          <View style={[styles.footer, { paddingBottom: Math.max(insets.bottom, space.md) }]}>
            {footer}
          </View>
        )}
      </ReadOnlyProvider>
    </KeyboardAvoidingView>
  )
}

function Header({ title, subtitle, back, brand = false, right }: HeaderProps) {
  const router = useRouter()

  function goBack(target: Href) {
    if (router.canGoBack()) router.back()
    else router.replace(target)
  }

  return (
    // What is no button in it lets touches through to the sync bar, which is too low for a thumb.
    <View pointerEvents="box-none" style={styles.header}>
      {back ? (
        <IconButton icon="back" label="Назад" onPress={() => goBack(back)} />
      ) : (
        <View pointerEvents="none" style={styles.mark}>
          {brand && <Logo size={34} />}
        </View>
      )}
      <View pointerEvents="none" style={styles.titles}>
        <Text
          accessibilityRole="header"
          aria-level={1}
          numberOfLines={1}
          style={[titleStyle(26, title), styles.title]}
        >
          {title}
        </Text>
        {subtitle ? (
          <Text numberOfLines={1} style={type.note}>
            {subtitle}
          </Text>
        ) : null}
      </View>
      {right && (
        <View pointerEvents="box-none" style={styles.right}>
          {right}
        </View>
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { flex: 1, backgroundColor: colors.bg },
  header: {
    zIndex: 1,
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    paddingHorizontal: space.xs,
    paddingVertical: space.xs,
    backgroundColor: colors.card,
    borderBottomWidth: 1,
    borderBottomColor: colors.border,
  },
  mark: { paddingHorizontal: space.sm },
  titles: { flex: 1, minWidth: 0 },
  // The slanted letters lean out of their box, which cuts them.
  title: { marginLeft: -3, paddingHorizontal: 3, color: colors.text },
  right: { flexDirection: 'row', alignItems: 'center' },
  fill: { flex: 1 },
  content: { gap: space.lg, padding: space.lg, paddingBottom: 48 },
  footer: {
    gap: space.sm,
    paddingHorizontal: space.lg,
    paddingTop: space.md,
    backgroundColor: colors.card,
    borderTopWidth: 1,
    borderTopColor: colors.border,
  },
})
