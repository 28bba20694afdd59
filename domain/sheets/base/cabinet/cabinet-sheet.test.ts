/*
 * Draws whole cabinet sheets, for named flats and for many random cabinets, and collects whatever
 * a plumber could not read or find on them. The helpers return lists of faults, where an empty
 * list means success, so one assertion can report the faults of all seeds together. Further tests
 * fix the chosen scale and the error for a flat without plumbing.
 */
import { describe, expect, it } from 'vitest'
import { resolvePresets } from '../../../estimate/own-presets.ts'
import { buildTechPlan } from '../../../techplan/tech-plan.ts'
import { LW } from '../inks.ts'
import { PIPE_SYSTEM_CODE } from '../pipe-systems.ts'
import { legibilityFaults } from '../test-legibility.ts'
import { cabinetSheet, drawCabinetSheet } from './cabinet-sheet.ts'
import { CABINET_FLATS, CABINET_FRAME, cabinetFlat, randomCabinet } from './test-cabinet-flats.ts'

/**
 * Uses `drawCabinetSheet` because `cabinetSheet` returns just the SVG and the scale, while the
 * checks need layout, positions and missing numbers.
 */
const drawn = (flat: Parameters<typeof cabinetFlat>[0]) =>
  drawCabinetSheet(cabinetFlat(flat), CABINET_FRAME)

/** Sides on which the measured place is too small without the view saying so. */
function unmarkedLimits({ sheet, layout }: ReturnType<typeof drawn>): string[] {
  const notes = { width: 'стена по замеру', height: 'потолок', depth: '' }
  const short = layout.mount === 'over_installation' ? (layout.fit?.short ?? []) : []
  return short.filter((side) => !sheet.texts.some(({ text }) => text.startsWith(notes[side])))
}

/** Pipes through the walls of the niche that the view does not name. */
function unnamedPipes({ sheet, layout }: ReturnType<typeof drawn>): string[] {
  // The scheme's title marks its left edge. Only texts that begin left of it count, so a pipe
  // named just in the scheme or the table is still reported.
  const schemeX = sheet.texts.find(({ text }) => text === 'СХЕМА ПОДКЛЮЧЕНИЙ')!.box.x0
  const names = sheet.texts.filter(({ box }) => box.x0 < schemeX).map(({ text }) => text)
  const outputs = layout.manifolds.flatMap(({ water, outputs }) =>
    outputs
      .filter(({ used }) => used)
      .map(({ n, label }) => [`${PIPE_SYSTEM_CODE[water]}.${n}`, label ?? '']),
  )
  const ports = layout.ports.map(({ water, label }) => [
    label,
    `${PIPE_SYSTEM_CODE[water]} ${label}`,
  ])
  // Either name of a pair is enough. The fault quotes the first one, and an empty array drops the
  // pair from the result.
  return [...outputs, ...ports].flatMap((either) =>
    either.some((name) => names.includes(name)) ? [] : `${either[0]} has no name`,
  )
}

describe('the sheet of the water cabinet', () => {
  it.each(Object.entries(CABINET_FLATS))('can be read: %s', (_, flat) => {
    const { sheet, missing } = drawn(flat)
    expect(legibilityFaults(sheet, LW.thin)).toEqual([])
    expect(missing).toEqual([])
  })

  it('can be read and numbers every part, whatever the crew puts into the cabinet', () => {
    // Lines ran through texts in the last three.
    const seeds = [...Array(80).keys(), 1274, 1556, 2587]
    // Each fault carries its seed, so `randomCabinet(seed)` rebuilds the failing cabinet.
    const faults = seeds.flatMap((seed) => {
      const result = drawn(randomCabinet(seed))
      const { sheet, layout, positions, missing } = result
      // A part is listed when its `spec` equals the key of a position; several parts may share
      // one.
      const listed = new Set<string>(positions.map(({ key }) => key))
      const unlisted = layout.parts.filter(({ spec }) => !listed.has(spec)).map(({ id }) => id)
      const unsaid = [...unmarkedLimits(result), ...unnamedPipes(result)]
      const found = [...legibilityFaults(sheet, LW.thin), ...missing, ...unlisted, ...unsaid]
      return found.map((fault) => `${seed}: ${fault}`)
    })
    expect(faults).toEqual([])
  })

  it('is drawn as large as it fits beside the scheme, and says its scale', () => {
    const { svg, scale } = cabinetSheet(cabinetFlat(CABINET_FLATS['standard-floor']), CABINET_FRAME)
    expect(scale).toBe('1:10')
    // The angle brackets make this match a complete text element, the scale beside the view's
    // title.
    expect(svg).toContain('>М 1:10<')
    expect(drawn(CABINET_FLATS['elite-over']).scale).toBe('1:20')
  })

  it('is not there for a flat without plumbing', () => {
    const plan = buildTechPlan([], null, resolvePresets(null), null)
    expect(() => cabinetSheet({ plan, rooms: [] }, CABINET_FRAME)).toThrow('no cabinet')
  })
})
