// The app's one yes/no question, asked before anything that can't be taken back:
// `if (await confirm({title: 'Удалить комнату?', destructive: true})) …`
// Closing it in any other way than by its yes button counts as no.

import { createContext, type ReactNode, useCallback, useContext, useRef, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { Button } from './button'
import { Overlay, Scrim } from './overlay'
import { Text } from './text'
import { sheet, space, type } from './theme'

interface ConfirmRequest {
  title: string
  message?: string
  confirm?: string
  /** An empty text leaves only the yes button: there is nothing to decide. */
  cancel?: string
  destructive?: boolean
}

type Confirm = (request: ConfirmRequest) => Promise<boolean>

const ConfirmContext = createContext<Confirm>(async () => false)

export function useConfirm(): Confirm {
  return useContext(ConfirmContext)
}

export function ConfirmProvider({ children }: { children: ReactNode }) {
  const settle = useRef<((yes: boolean) => void) | null>(null)
  const [open, setOpen] = useState(false)
  const [asked, setAsked] = useState(0)
  // Stays while the dialog fades out, so that it doesn't lose its words on the way.
  const [shown, setShown] = useState<ConfirmRequest>({ title: '' })

  const confirm = useCallback<Confirm>((request) => {
    settle.current?.(false)
    setShown(request)
    setOpen(true)
    setAsked((count) => count + 1)
    return new Promise((resolve) => {
      settle.current = resolve
    })
  }, [])

  function close(yes: boolean) {
    settle.current?.(yes)
    settle.current = null
    setOpen(false)
  }

  return (
    <ConfirmContext value={confirm}>
      {children}
      {/* A browser stacks dialogs in the order of their making: each question needs a new one to lie on top. */}
      <Overlay key={asked} visible={open} onClose={() => close(false)}>
        <View style={styles.frame}>
          <Scrim onPress={() => close(false)} />
          <View role="alertdialog" aria-label={shown.title} style={styles.card}>
            <Text accessibilityRole="header" aria-level={2} style={type.title}>
              {shown.title}
            </Text>
            {shown.message ? (
              <ScrollView style={styles.message}>
                <Text style={type.soft}>{shown.message}</Text>
              </ScrollView>
            ) : null}
            <View style={styles.buttons}>
              <Button
                title={shown.confirm ?? 'Да'}
                variant={shown.destructive ? 'danger' : 'primary'}
                onPress={() => close(true)}
              />
              {shown.cancel !== '' && (
                <Button
                  title={shown.cancel ?? 'Отмена'}
                  variant="ghost"
                  onPress={() => close(false)}
                />
              )}
            </View>
          </View>
        </View>
      </Overlay>
    </ConfirmContext>
  )
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: space.lg },
  card: {
    ...sheet,
    width: '100%',
    maxWidth: 440,
    maxHeight: '100%',
    padding: space.xl,
    gap: space.md,
  },
  // A long list of rooms scrolls, so that the buttons stay in view.
  message: { flexGrow: 0, flexShrink: 1 },
  buttons: { gap: space.sm, marginTop: space.sm },
})
