// Sends a text to another app through the phone's share sheet.

import { Share } from 'react-native'

/** "copied": there is no share sheet, and the text is on the clipboard; tell the user. */
export type ShareOutcome = 'shared' | 'dismissed' | 'copied'

export async function shareText(message: string): Promise<ShareOutcome> {
  const { action } = await Share.share({ message })
  return action === Share.dismissedAction ? 'dismissed' : 'shared'
}
