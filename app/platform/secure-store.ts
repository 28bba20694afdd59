// Texts under a key of Android's own key store.

import type { SecureStore } from '@crew/data/ports'
import { deleteItemAsync, getItemAsync, setItemAsync } from 'expo-secure-store'

export const secureStore: SecureStore = {
  get: (key) => getItemAsync(key),
  set: (key, text) => setItemAsync(key, text),
  remove: (key) => deleteItemAsync(key),
}
