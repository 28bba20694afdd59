// A stack of screens without headers of its own, each guarded against its own failure.

import { Stack } from 'expo-router'
import type { ReactNode } from 'react'
import { colors } from '../ui/theme'
import { ScreenBoundary } from './crash-view'

export function ScreenStack() {
  return (
    <Stack
      screenOptions={{
        headerShown: false,
        title: 'Tevlan',
        contentStyle: { backgroundColor: colors.bg },
      }}
      screenLayout={({ children }: { children: ReactNode }) => (
        <ScreenBoundary>{children}</ScreenBoundary>
      )}
    />
  )
}
