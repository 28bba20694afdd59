// A form with its own save button asks before it drops what was filled in, whichever way back is taken.

import { useNavigation } from 'expo-router'
import { usePreventRemove } from 'expo-router/react-navigation'
import { useCallback, useEffect, useRef } from 'react'
import { holdBrowserBack } from '../platform/browser-back'
import { useConfirm } from './confirm'

/**
 * Gives what to call right before the form itself leads on: saved or deleted, there is nothing to ask.
 * False when it does already: a second press must not save again.
 */
export function useLeaveQuestion(isFilled: boolean): () => boolean {
  const confirm = useConfirm()
  const navigation = useNavigation()
  const isSettled = useRef(false)

  const mayLeave = useCallback(async () => {
    isSettled.current = await confirm({
      title: 'Выйти без сохранения?',
      message: 'То, что вы заполнили, пропадёт.',
      confirm: 'Выйти',
      cancel: 'Остаться',
      destructive: true,
    })
    return isSettled.current
  }, [confirm])

  usePreventRemove(isFilled, async ({ data: { action } }) => {
    if (isSettled.current || (await mayLeave())) navigation.dispatch(action)
  })
  useEffect(() => (isFilled ? holdBrowserBack(mayLeave) : undefined), [isFilled, mayLeave])

  return () => {
    const isFirst = !isSettled.current
    isSettled.current = true
    return isFirst
  }
}
