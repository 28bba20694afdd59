import { describe, expect, it } from 'vitest'
import type { SegmentPresetsOverride } from '../records/segments.ts'
import { resolvePresets } from './own-presets.ts'
import { SEGMENT_PRESETS } from './segment-presets.ts'

describe('the quality classes of a brigade', () => {
  it('are the built-in ones without an override', () => {
    expect(resolvePresets(null)).toEqual(SEGMENT_PRESETS)
  })

  it('take the valid fields of an override and pass over the others', () => {
    // As an older phone or a hand-written body might have stored it.
    const stored: unknown = {
      standard: { paintCoats: 4, plaster: { kind: 'high' }, paintPrep: 'Q9', constructor: 1 },
      elite: { paintCoats: 2.5, floorBase: 'local' },
    }
    const presets = resolvePresets(stored as SegmentPresetsOverride)
    expect(presets).toEqual({
      ...SEGMENT_PRESETS,
      standard: { ...SEGMENT_PRESETS.standard, paintCoats: 4 },
      elite: { ...SEGMENT_PRESETS.elite, floorBase: 'local' },
    })
  })
})
