import { describe, expect, it } from 'vitest'
import { plumbingScheme } from '../../../design/plumbing/scheme.ts'
import { plumbingSchemeSvg } from './diagram.ts'
import { fixtureLabelLines, schemeGroups } from './diagram-fixtures.ts'
import { plumbedFlat } from './test-flats.ts'

const flat = plumbedFlat({ Кухня: ['kitchen_sink'], Ванная: ['sink', 'toilet', 'boiler'] })

describe('plumbingSchemeSvg', () => {
  it('shows the inlet, each fixture with its pipes, and what all pipes come to', () => {
    const { svg } = plumbingSchemeSvg(plumbingScheme(flat, { segment: 'economy' }, null)!, {
      disclaimer: 'Черновик',
    })
    expect(svg.match(/data-fixture=/g)).toHaveLength(4)
    expect(svg).toContain('aria-label="Схема сантехники: 4 прибора"')
    for (const text of ['Стояк ХВС', 'СЧ', 'РД', 'Кухня: тройники', 'Унитаз — Ванная, ст. 2']) {
      expect(svg).toContain(`${text}</text>`)
    }
    expect(svg).toMatch(/>Ø110 · [\d,]+ м</)
    expect(svg).toMatch(/>Трубы с запасом 10%: ППР 20 — [\d,]+ м, Ø50 — /)
    // A heater makes the hot water, so only the cold riser has a node.
    expect(svg).not.toContain('Стояк ГВС')
  })

  it('has a sewer only where a fixture needs it', () => {
    const draw = (fixtures: Parameters<typeof plumbedFlat>[0]) =>
      plumbingSchemeSvg(plumbingScheme(plumbedFlat(fixtures), null, null)!)
    const [sink, boiler] = [draw({ Ванная: ['sink'] }), draw({ Ванная: ['boiler'] })]
    expect(sink.svg).toContain('Стояк канализации')
    expect(boiler.svg).not.toMatch(/Стояк канализации|ln sewer/)
    expect(boiler.width).toBeLessThan(sink.width)
  })
})

describe('schemeGroups', () => {
  it('names the manifolds of a flat that has them', () => {
    const [group, ...others] = schemeGroups(plumbingScheme(flat, { segment: 'elite' }, null)!)
    expect(others).toEqual([])
    expect(group?.title).toBe('Коллектор: гребёнки ХВС на 4, ГВС на 3 (выходов занято 4 и 3)')
  })
})

describe('fixtureLabelLines', () => {
  it('breaks a label of more than 62 characters behind its dash', () => {
    const room = 'я'.repeat(62 - 'Раковина — , ст. 1'.length)
    expect(fixtureLabelLines('раковина', room, 1)).toEqual([`Раковина — ${room}, ст. 1`])
    expect(fixtureLabelLines('раковина', `${room}я`, 1)).toEqual(['Раковина —', `${room}я, ст. 1`])
  })
})
