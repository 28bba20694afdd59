import { act, renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useBrandFonts } from './fonts'

const fonts = vi.hoisted(() => ({ state: [true, null] as [boolean, Error | null] }))
vi.mock('expo-font', () => ({ useFonts: () => fonts.state }))

it('waits three seconds for fonts that neither load nor fail, and never closes again', () => {
  vi.useFakeTimers()
  fonts.state = [false, null]
  const { result, rerender } = renderHook(() => useBrandFonts())
  act(() => void vi.advanceTimersByTime(2999))
  expect(result.current).toBe(false)
  act(() => void vi.advanceTimersByTime(1))
  expect(result.current).toBe(true)

  rerender()
  expect(result.current).toBe(true)
})

it('opens at once when a font is missing', () => {
  fonts.state = [false, new Error('no such file')]
  expect(renderHook(() => useBrandFonts()).result.current).toBe(true)
})
