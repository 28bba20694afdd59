// Whether the phone can read Russian aloud.

import { getAvailableVoicesAsync } from 'expo-speech'

/** False only when the phone names its voices and none is Russian; an unasked engine names none. */
export async function hasRussianVoice(): Promise<boolean> {
  const voices = await getAvailableVoicesAsync()
  return voices.length === 0 || voices.some(({ language }) => /^ru/i.test(language))
}
