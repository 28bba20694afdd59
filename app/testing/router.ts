// Stands in for Expo's router in tests of screens: it holds the route's parameters and writes down
// where a screen wanted to go, such as "push /login/code".

import type { Href } from 'expo-router'
import { useEffect, useSyncExternalStore } from 'react'

/** What the screen did, in order, and the last route that it named, with its parameters. */
export const visits: string[] = []
export let lastHref: Href | undefined

type Step = () => void
type Guard = (event: { data: { action: Step } }) => void
const guards = new Set<Guard>()

let params: Record<string, string | undefined> = {}
const readers = new Set<() => void>()
let history = false

/** Before a screen is drawn: its route parameters, and whether another screen lies below it. */
export function openRoute(next: Record<string, string> = {}, { canGoBack = false } = {}): void {
  params = next
  history = canGoBack
  visits.length = 0
  lastHref = undefined
}

/** Leaves the screen, unless the screen wants to be asked first. */
function leave(step: () => void): void {
  if (guards.size === 0) step()
  for (const ask of guards) ask({ data: { action: step } })
}

function go(how: string) {
  return (href: Href) => {
    const step = () => {
      lastHref = href
      visits.push(`${how} ${typeof href === 'string' ? href : href.pathname}`)
    }
    if (how === 'push') step()
    else leave(step)
  }
}

export const router = {
  push: go('push'),
  /** Opens a screen on top too, but only once for a double press. */
  navigate: go('push'),
  replace: go('replace'),
  dismissTo: go('dismissTo'),
  setParams: (changes: Record<string, string | undefined>) => {
    params = { ...params, ...changes }
    for (const read of readers) read()
  },
  back: () => leave(() => void visits.push('back')),
  canGoBack: () => history,
  canDismiss: () => false,
  dismissAll: () => {},
}

export const useRouter = () => router
export const useNavigation = () => ({ dispatch: (step: Step) => step() })

export function usePreventRemove(prevents: boolean, ask: Guard): void {
  useEffect(() => {
    if (!prevents) return
    guards.add(ask)
    return () => void guards.delete(ask)
  })
}

function followParams(read: () => void) {
  readers.add(read)
  return () => void readers.delete(read)
}
export const useLocalSearchParams = () => useSyncExternalStore(followParams, () => params)
export const useSegments = () => []
export const useIsFocused = () => true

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
