// The top of the app: providers wrap every screen, and the screens show once the fonts are there.

import { setReportScreen } from '@crew/data/app'
import { AuthProvider } from '@crew/data/react/auth'
import { SyncProvider } from '@crew/data/react/sync'
import { useSegments } from 'expo-router'
import { StatusBar } from 'expo-status-bar'
import { useEffect } from 'react'
import { SafeAreaProvider } from 'react-native-safe-area-context'
import '../platform/browser-back'
import '../platform/offline-page'
import { Splash } from '../ui/brand'
import { ConfirmProvider } from '../ui/confirm'
import { useBrandFonts } from './fonts'
import { ScreenStack } from './screen-stack'
import './services'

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
