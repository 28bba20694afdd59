// The top of the app: the data layer starts, errors are caught, providers wrap every screen, and the
// screens show once the fonts are there.

import { setReportScreen, startDataLayer } from '@crew/data/app'
import { AuthProvider } from '@crew/data/react/auth'
import { SyncProvider } from '@crew/data/react/sync'
import { useSegments } from 'expo-router'
import { StatusBar } from 'expo-status-bar'
import { useEffect } from 'react'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import '../platform/browser-back'
import { device } from '../platform/device'
import '../platform/offline-page'
import { Splash } from '../ui/brand'
import { ConfirmProvider } from '../ui/confirm'
import { installErrorReporting } from './error-hooks'
import { useBrandFonts } from './fonts'
import { ScreenStack } from './screen-stack'

startDataLayer(device)
installErrorReporting()

export function RootLayout() {
  const fontsReady = useBrandFonts()
  return (
    <SafeAreaProvider>
      <AuthProvider>
        <SyncProvider>
          <ConfirmProvider>
            <StatusBar style="dark" />
            <ScreenTracker />
            {fontsReady ? <ScreenStack /> : <Splash />}
          </ConfirmProvider>
        </SyncProvider>
      </AuthProvider>
    </SafeAreaProvider>
  )
}

/** Keeps the error reporter told which screen is open. */
function ScreenTracker() {
  const path = `/${useSegments().join('/')}`
  useEffect(() => setReportScreen(path), [path])
  return null
}
