// The plain frame of the two sign-in screens: one narrow column over the pattern of tools.

import { type ReactNode, useRef } from 'react'
import { KeyboardAvoidingView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { Backdrop } from '../ui/brand'
import { Card } from '../ui/card'
import { ScrolledBody, useInSight } from '../ui/scrolled-body'
import { colors, space } from '../ui/theme'

export function SignInFrame({ children }: { children: ReactNode }) {
  const insets = useSafeAreaInsets()
  return (
    <KeyboardAvoidingView behavior="padding" style={styles.frame}>
      <Backdrop />
      <ScrolledBody
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[
          styles.content,
          { paddingTop: insets.top + space.xl, paddingBottom: insets.bottom + space.xl },
        ]}
      >
        <View style={styles.column}>{children}</View>
      </ScrolledBody>
    </KeyboardAvoidingView>
  )
}

interface CardProps {
  /** What is being typed in the card, if anything: its button then shows above the keyboard, too. */
  typed?: string | undefined
  children: ReactNode
}

export function SignInCard({ typed, children }: CardProps) {
  const card = useRef<View>(null)
  useInSight(card, typed !== undefined, typed ?? '')
  return (
    <View ref={card}>
      <Card style={styles.card}>{children}</Card>
    </View>
  )
}

const styles = StyleSheet.create({
  frame: { flex: 1, backgroundColor: colors.bg },
  content: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: space.lg },
  card: { padding: space.xl, gap: space.lg },
  column: { width: '100%', maxWidth: 480, alignSelf: 'center', gap: space.xl },
})
