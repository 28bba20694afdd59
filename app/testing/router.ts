// Stands in for Expo's router in tests of screens: it holds the route's parameters and writes down
// where a screen wanted to go, such as "push /login/code".

import type { Href } from 'expo-router'
import { useEffect } from 'react'

/** What the screen did, in order, and the last route that it named, with its parameters. */
export const visits: string[] = []
export let lastHref: Href | undefined

let params: Record<string, string> = {}
let history = false

/** Before a screen is drawn: its route parameters, and whether another screen lies below it. */
export function openRoute(next: Record<string, string> = {}, { canGoBack = false } = {}): void {
  params = next
  history = canGoBack
  visits.length = 0
  lastHref = undefined
}

function go(how: string) {
  return (href: Href) => {
    lastHref = href
    visits.push(`${how} ${typeof href === 'string' ? href : href.pathname}`)
  }
}

export const router = {
  push: go('push'),
  /** Opens a screen on top too, but only once for a double press. */
  navigate: go('push'),
  replace: go('replace'),
  dismissTo: go('dismissTo'),
  setParams: (changes: Record<string, string>) => {
    params = { ...params, ...changes }
  },
  back: () => void visits.push('back'),
  canGoBack: () => history,
  canDismiss: () => false,
  dismissAll: () => {},
}

export const useRouter = () => router
export const useLocalSearchParams = () => params
export const useSegments = () => []

export function useFocusEffect(effect: () => undefined | (() => void)): void {
  useEffect(effect, [effect])
}

export function Redirect({ href }: { href: Href }): null {
  useEffect(() => go('redirect')(href), [href])
  return null
}

export function Stack(): null {
  return null
}
