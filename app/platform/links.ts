// Opens an address outside the app: a messenger's chat, a phone number to call.
// Rejects when nothing on the device takes it.

import { Linking } from 'react-native'

export async function openLink(address: string): Promise<void> {
  await Linking.openURL(address)
}
