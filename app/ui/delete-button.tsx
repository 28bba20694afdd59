// A red button that deletes something for good, after a question.

import { Button } from './button'
import { useConfirm } from './confirm'

interface Props {
  title: string
  about?: string
  question: string
  /** What goes with it. */
  message?: string
  onDelete: () => void | Promise<void>
  compact?: boolean
  allowReadOnly?: boolean
}

export function DeleteButton({ question, message, onDelete, ...button }: Props) {
  const confirm = useConfirm()

  async function ask() {
    const sure = await confirm({
      title: question,
      ...(message && { message }),
      confirm: 'Удалить',
      destructive: true,
    })
    if (sure) await onDelete()
  }

  return <Button {...button} variant="danger" icon="trash" onPress={() => void ask()} />
}
