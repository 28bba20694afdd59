import { describe, expect, it } from 'vitest'
import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import { circuitGroup } from '../../../design/groups/test-groups.ts'
import { buildPowerPanel } from '../../../design/power-panel.ts'
import type { Segment } from '../../../records/segments.ts'
import { powerPanelSvg } from './diagram.ts'
import { nameLayout } from './diagram-table.ts'

function svgOf(fields: readonly Partial<CircuitGroup>[], segment: Segment = 'standard'): string {
  const groups = fields.map((group, i) => circuitGroup({ key: `g${i}`, number: i + 1, ...group }))
  const panel = buildPowerPanel(groups, segment)
  return powerPanelSvg({ panel, groups: panel.groups, disclaimer: 'Черновик' }).svg
}

describe('powerPanelSvg', () => {
  it('draws a column for each group, and a shared device over its groups', () => {
    const svg = svgOf([
      { edited: true, lengthM: 12.6 },
      { protection: 'rcbo', rcdMa: 10, lengthBy: 'route', lengthM: 7.4 },
      {},
    ])
    // The two groups on one device stand side by side.
    const columns = [...svg.matchAll(/data-number="(\d)"/g)].map(([, number]) => number)
    expect(columns).toEqual(['1', '3', '2'])
    expect(svg).toContain('<g data-rcd="rcd1">')
    for (const text of ['гр.1*', '≈ 13', 'C16/10', 'УЗО 40 А', '* — группу поправил бригадир']) {
      expect(svg).toContain(`>${text}</text>`)
    }
  })

  it('has every input device of its class', () => {
    const svg = svgOf([{}], 'elite')
    for (const text of ['C40 2P', 'реле напряжения', 'УЗО 100 мА S', 'УЗИП тип 2']) {
      expect(svg).toContain(`>${text}</text>`)
    }
  })

  it('says so when there are no groups', () => {
    expect(svgOf([])).toContain('Групп нет — на развёртках нет точек')
  })
})

describe('nameLayout', () => {
  it('wraps all names at the width that the longest one needs', () => {
    expect(nameLayout(['Розетки: Кухня — 1'], 84)).toEqual({
      lines: [['Розетки: Кухня — 1']],
      rowH: 200,
    })
    const long =
      'Розетки: гостиная, кабинет, большая детская, прихожая, гардеробная, коридор, кладовая, балкон'
    const { lines, rowH } = nameLayout([long, 'Свет: гостиная, кухня и ванная'], 64)
    expect(lines.map(({ length }) => length)).toEqual([3, 1])
    expect(rowH).toBeGreaterThan(200)
  })
})
