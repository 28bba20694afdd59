import { describe, expect, it } from 'vitest'
import { SEGMENT_PRESETS } from './segment-presets.ts'
import { segmentIncludes } from './segment-texts.ts'

describe('segmentIncludes', () => {
  it('tells a client what the standard class includes', () => {
    expect(segmentIncludes('standard', SEGMENT_PRESETS.standard)).toEqual([
      'Штукатурка по маякам, слой до 15 мм',
      'Под покраску — шпаклёвка в 2 слоя, уровень Q3',
      'Под обои — шпаклёвка в 1 слой, уровень Q2',
      'Покраска в 2 слоя',
      'Углы 90° на кухне и в санузле',
      'Плиточный клей C1T на стены, C2 на пол',
      'Наливной пол под покрытие',
      'Электрика: точки по нормам класса',
    ])
  })

  it('tells what the elite class adds', () => {
    expect(segmentIncludes('elite', SEGMENT_PRESETS.elite)).toEqual([
      'Высококачественная штукатурка по маякам, слой до 22 мм',
      'Под покраску — стеклохолст и шпаклёвка в 3 слоя, уровень Q4',
      'Под обои — шпаклёвка в 2 слоя, уровень Q3',
      'Покраска в 3 слоя',
      'Углы 90° во всех комнатах, кроме балкона',
      'Плиточный клей C2TE S1 на стены и пол, система выравнивания плитки',
      'Стяжка и финишный наливной пол под покрытие, тёплый пол во всех комнатах, кроме балкона',
      'Электрика: точки по нормам класса',
    ])
  })

  it('leaves out what the economy class does not have', () => {
    const preset = {
      ...SEGMENT_PRESETS.economy,
      plaster: { kind: 'rule', thicknessMm: 0 } as const,
    }
    const lines = segmentIncludes('economy', preset)
    expect(lines[0]).toBe('Штукатурка под правило')
    expect(lines).toHaveLength(7)
  })
})
