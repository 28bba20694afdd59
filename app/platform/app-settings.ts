// The app's page in the system settings, where a refused permission can be given after all.

import { Linking } from 'react-native'

export const canOpenAppSettings = true

export function openAppSettings(): void {
  Linking.openSettings().catch(() => {}) // the screen says in words where the setting is
}
