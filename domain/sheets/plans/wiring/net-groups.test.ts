/*
 * Pins the exact text, row order and colours that the cable label helpers return, typography
 * included.
 */
import { expect, it } from 'vitest'
import {
  bundleLabel,
  GROUP_INK,
  groupInk,
  panelRowLabel,
  trunkLabel,
  wrapRows,
} from './net-groups.ts'

it('names cables', () => {
  const group = { number: 3, cable: '3x2.5' } as const
  expect(trunkLabel(group)).toBe('гр.3 ВВГнг-LS 3×2,5')
  expect(panelRowLabel(group)).toBe('ВВГнг-LS 3×2,5, гр.3')
})

it('names a bundle by section, the thickest first', () => {
  const cable = (number: number | null, cable: '3x1.5' | '3x2.5' | '3x6', count = 1) => ({
    ...{ number, cable, count },
  })
  // The two 3x2.5 entries merge into one row: counts 1 + 2 give 3 cables, and the group numbers
  // are sorted.
  expect(bundleLabel([cable(12, '3x2.5'), cable(13, '3x6'), cable(3, '3x2.5', 2)])).toEqual([
    'ВВГнг-LS 3×6 (гр.13)',
    '3каб. ВВГнг-LS 3×2,5 (гр.3, 12)',
  ])
  expect(bundleLabel([cable(null, '3x1.5'), cable(null, '3x1.5')])).toEqual([
    '2каб. ВВГнг-LS 3×1,5',
  ])
})

it('names the groups of a harness in ranges', () => {
  const cables = [1, 2, 4, 5, 6, 6, 9].map((number) => {
    return { number, cable: '3x2.5', count: 1 } as const
  })
  // Group 6 counts twice towards the 7 cables but is listed once; 1 and 2 stay separate, as a
  // range takes three numbers.
  expect(bundleLabel(cables, true)).toEqual(['7каб. ВВГнг-LS 3×2,5 (гр.1, 2, 4–6, 9)'])
})

it('wraps only long rows, before their groups', () => {
  const long = '3каб. ВВГнг-LS 3×2,5 (гр.3, 4, 12)'
  // The first row has no text before its groups, so it could not be split at any length.
  expect(wrapRows(['(гр.1)', long])).toEqual(['(гр.1)', '3каб. ВВГнг-LS 3×2,5', '(гр.3, 4, 12)'])
})

it('repeats the colours after the last one', () => {
  // With 12 colours, group 13 gets index 12 % 12 = 0.
  expect(groupInk(GROUP_INK.length + 1)).toBe(groupInk(1))
  expect(groupInk(null)).toBe('#6b6b6b')
})
