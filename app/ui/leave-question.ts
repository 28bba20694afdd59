// A form with its own save button asks before it drops what was filled in, whichever way back is taken.

import { useRef } from 'react'
import { useConfirm } from './confirm'
import { useHeldBack } from './held-back'

/**
 * `onStay` may show what would have been dropped, where it is out of sight.
 * Gives what to call right before the form itself leads on: saved or deleted, there is nothing to ask.
 * False when it does already: a second press must not save again.
 */
export function useLeaveQuestion(isFilled: boolean, onStay = () => {}): () => boolean {
  const confirm = useConfirm()
  const isSettled = useRef(false)

  async function ask() {
    isSettled.current = await confirm({
      title: 'Выйти без сохранения?',
      message: 'То, что вы заполнили, пропадёт.',
      confirm: 'Выйти',
      cancel: 'Остаться',
      destructive: true,
    })
    if (!isSettled.current) onStay()
    return isSettled.current
  }
  useHeldBack(isFilled, () => isSettled.current || ask())

  return () => {
    const isFirst = !isSettled.current
    isSettled.current = true
    return isFirst
  }
}
