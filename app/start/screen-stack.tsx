// A stack of screens without headers of its own, each guarded against its own failure. Those under
// the uppermost one rest.

import { Coverable } from '@crew/data/react/subscribed'
import { Stack, useIsFocused } from 'expo-router'
import type { ReactNode } from 'react'
import { AfterDoubleTap } from '../platform/double-tap'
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
        <ScreenBoundary>
          <Resting>{children}</Resting>
        </ScreenBoundary>
      )}
    />
  )
}

function Resting({ children }: { children: ReactNode }) {
  const covered = !useIsFocused()
  return (
    <Coverable covered={covered}>
      <AfterDoubleTap isOpen={!covered}>{children}</AfterDoubleTap>
    </Coverable>
  )
}
