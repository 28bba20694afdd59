// A form with its own save button asks before it drops what was filled in, whichever way back is taken.

import { useNavigation } from 'expo-router'
import { usePreventRemove } from 'expo-router/react-navigation'
import { useRef } from 'react'
import { useConfirm } from './confirm'

/** Gives what to call right before the form itself leads on: saved or deleted, there is nothing to ask. */
export function useLeaveQuestion(isFilled: boolean): () => void {
  const confirm = useConfirm()
  const navigation = useNavigation()
  const isSettled = useRef(false)

  async function ask(): Promise<boolean> {
    return confirm({
      title: 'Выйти без сохранения?',
      message: 'То, что вы заполнили, пропадёт.',
      confirm: 'Выйти',
      cancel: 'Остаться',
      destructive: true,
    })
  }

  usePreventRemove(isFilled, async ({ data: { action } }) => {
    if (isSettled.current || (await ask())) navigation.dispatch(action)
  })
  return () => {
    isSettled.current = true
  }
}
