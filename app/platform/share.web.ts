// Sends a text through the browser's share sheet; where it has none, the text goes to the clipboard.

import { UserFacingError } from '@crew/data/errors'
import type { ShareOutcome } from './share'

export async function shareText(message: string): Promise<ShareOutcome> {
  try {
    if (navigator.share) {
      await navigator.share({ text: message })
      return 'shared'
    }
  } catch (error) {
    if ((error as Error).name === 'AbortError') return 'dismissed'
  }

  try {
    await navigator.clipboard.writeText(message)
    return 'copied'
  } catch {
    throw new UserFacingError('Браузер не дал ни отправить, ни скопировать текст.')
  }
}
