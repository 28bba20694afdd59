/*
 * Checks how proposals are sorted into applied and dismissed, from readings that changesOf turns
 * into changes up to the records for statistics. One set of changes serves both tests; the second
 * copies the floor change and gives its options different files, to check the filter by file.
 */
import { describe, expect, it } from 'vitest'
import type { DesignChange, DesignOption } from './change-options.ts'
import { designOutcomes } from './outcomes.ts'
import { changesOf, guess, sure } from './test-designs.ts'

describe('designOutcomes', () => {
  // The base finish has a laminate floor and a stretch ceiling. So the ceiling read here changes
  // nothing, while the floor gets two options, a guessed parquet and a sure SPC.
  const changes = changesOf(
    {},
    { floor: { kind: guess('parquet') }, ceiling: { kind: sure('stretch') } },
    { floor: { kind: sure('spc') }, walls: { kind: sure('decor'), accents: [] } },
  )

  it('tells what was applied and what was passed over, but not what was there already', () => {
    expect(designOutcomes(changes, { walls: { option: 'walls#1' } })).toEqual({
      applied: [
        {
          change: 'walls',
          field: 'walls',
          option: 'walls#1',
          confidence: 'sure',
          after: 'Декоративная штукатурка',
          defaultOn: true,
        },
      ],
      dismissed: [
        {
          change: 'floor',
          field: 'floor',
          option: null,
          confidence: 'sure',
          after: 'Паркет / SPC (кварцвинил)',
          defaultOn: false,
        },
      ],
    })
    // A chosen option stands alone: the result is "guess" and «Паркет», though the other floor
    // option is sure.
    const { applied } = designOutcomes(changes, { floor: { option: 'floor#1' } })
    expect(applied).toMatchObject([{ confidence: 'guess', after: 'Паркет' }])
  })

  it('tells of one file only what that file proposed', () => {
    const [, floor] = changes as [DesignChange, DesignChange]
    // changesOf gives all its readings one file id, so the sources are replaced to tell the files
    // apart.
    const from = (option: DesignOption, refId: string) => ({
      ...option,
      sources: [{ refId, page: 1 }],
    })
    const [first, second] = floor.options as [DesignOption, DesignOption]
    const change = { ...floor, options: [from(first, 'a'), from(second, 'b')] }
    const count = (refId: string, option = 'none') => {
      const picks = { floor: { option } }
      const { applied, dismissed } = designOutcomes([change], picks, refId)
      return [applied.length, dismissed.length]
    }
    // "none" picks no option, so both were proposed, one of them by "b".
    expect(count('b')).toEqual([0, 1])
    expect(count('c')).toEqual([0, 0])
    expect(count('b', 'floor#2')).toEqual([1, 0])
    // The option chosen came from "a", so for "b" the change is neither applied nor dismissed.
    expect(count('b', 'floor#1')).toEqual([0, 0])
  })
})
