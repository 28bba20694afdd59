// Loads the brand's fonts. Screens wait for them at most three seconds: a font that is late or
// missing never keeps a crew from its work.

import golos from '@expo-google-fonts/golos-text/400Regular/GolosText_400Regular.ttf'
import golosBold from '@expo-google-fonts/golos-text/600SemiBold/GolosText_600SemiBold.ttf'
import mono from '@expo-google-fonts/ibm-plex-mono/400Regular/IBMPlexMono_400Regular.ttf'
import monoItalic from '@expo-google-fonts/ibm-plex-mono/400Regular_Italic/IBMPlexMono_400Regular_Italic.ttf'
import { loadAsync, useFonts } from 'expo-font'
import { useEffect, useState } from 'react'
import title from '../assets/fonts/tevlan-chertezh-oblique.ttf'
import { family } from '../ui/theme'

const FONTS = {
  [family.text]: golos,
  [family.bold]: golosBold,
  [family.title]: title,
  [family.mono]: mono,
  [family.titleFallback]: monoItalic,
}

const PATIENCE_MS = 3000

/** Begins before anybody waits for them; who does so then hears of a failure. */
export function loadBrandFonts(): void {
  loadAsync(FONTS).catch(() => {})
}

/** True once texts may be drawn; it never turns false again. */
export function useBrandFonts(): boolean {
  const [loaded, failure] = useFonts(FONTS)
  const [late, setLate] = useState(false)
  const ready = loaded || failure !== null || late

  useEffect(() => {
    if (ready) return
    const timer = setTimeout(() => setLate(true), PATIENCE_MS)
    return () => clearTimeout(timer)
  }, [ready])

  return ready
}
