// The quality classes as a brigade has set them. Its own values replace whole fields; a field that
// does not validate is passed over.

import * as v from 'valibot'
import { type Segment, SegmentPreset, type SegmentPresetsOverride } from '../records/segments.ts'
import { SEGMENT_PRESETS } from './segment-presets.ts'
import type { SegmentPresets } from './segments.ts'

/** The four classes with the brigade's own values in place. */
export function resolvePresets(override: SegmentPresetsOverride | null): SegmentPresets {
  return {
    economy: presetWith('economy', override),
    standard: presetWith('standard', override),
    comfort: presetWith('comfort', override),
    elite: presetWith('elite', override),
  }
}

function presetWith(segment: Segment, override: SegmentPresetsOverride | null): SegmentPreset {
  const own: Record<string, unknown> = override?.[segment] ?? {}
  const valid = Object.entries(SegmentPreset.entries).flatMap(([field, schema]) =>
    v.is(schema, own[field]) ? [[field, own[field]]] : [],
  )
  return v.parse(SegmentPreset, { ...SEGMENT_PRESETS[segment], ...Object.fromEntries(valid) })
}
