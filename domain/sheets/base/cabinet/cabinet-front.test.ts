import { describe, expect, it } from 'vitest'
import { cabinetLayout } from '../../../design/cabinet/cabinet-layout.ts'
import type { CabinetLayout } from '../../../design/cabinet/layout.ts'
import type { LayoutScheme } from '../../../design/cabinet/layout-needs.ts'
import { cabinetWith, PLAIN_ITEMS, TEES } from '../../../design/cabinet/test-cabinets.ts'
import { A3 } from '../frames.ts'
import { INK } from '../inks.ts'
import { Sheet } from '../sheet.ts'
import { drawFront } from './cabinet-front.ts'
import { wallBands } from './front-pen.ts'
import { drawInstallFront } from './install-front.ts'
import { installView } from './install-view.ts'
import { outputText } from './manifolds.ts'

const COLLECTOR: LayoutScheme = {
  system: 'collector',
  manifolds: [{ water: 'cold', outputs: 2, size: 3 }],
  branches: [{ roomName: 'Кухня', name: 'мойка', outlets: [{ role: 'cold' }] }],
}
const PLAIN = { tags: false, stickers: false }

function front(layout: CabinetLayout, scale = 10, options = PLAIN) {
  const sheet = new Sheet(A3.width, A3.height)
  const result = drawFront(sheet, layout, { scale, ox: 60, oy: 200 }, options)
  return { sheet, result, texts: sheet.texts.map(({ text }) => text) }
}

describe('the front view of a cabinet on the floor', () => {
  it('says where each pipe leads, and how the sizes add up', () => {
    const { texts } = front(cabinetLayout(cabinetWith(PLAIN_ITEMS), TEES))
    expect(texts).toEqual(
      [...['к магистрали', 'к магистрали'], ...['171', '136', '193', '500', '900']].toSpliced(
        0,
        0,
        'В1 от стояка',
        'Т3 от стояка',
      ),
    )
  })

  it('plugs spare outputs and names the others', () => {
    const layout = cabinetLayout(cabinetWith([]), COLLECTOR)
    const labels = [1, 2, 3, 4].map((n) => outputText(layout, 'cold', n, true))
    expect(labels).toEqual(['Кухня — мойка', 'В1.2', 'резерв', null])
    expect(outputText(layout, 'cold', 1, false)).toBe('В1.1')
    const spare = front(layout).sheet.parts.filter((part) => part.includes(`fill="${INK.black}"`))
    expect(spare.length).toBeGreaterThan(0)
  })

  it('remembers where everything stands', () => {
    const items = [...PLAIN_ITEMS, 'node_frame:profile', 'access:door', 'labels:stickers']
    const layout = cabinetLayout(cabinetWith(items), TEES)
    const { boxes } = front(layout, 10, { tags: false, stickers: true }).result
    expect([...boxes.keys()]).toEqual(
      expect.arrayContaining([
        ...layout.parts.map(({ id }) => id),
        ...['node_frame', 'access', 'labels'],
      ]),
    )
    expect(boxes.get('access')).toEqual({ x0: 60, y0: 110, x1: 110, y1: 200 })
  })

  it('draws walls and slabs thinner than they are only where scale asks for it', () => {
    expect([5, 20, 40].map(wallBands)).toEqual([
      { wall: 25, slab: 20, stub: 20 },
      { wall: 100, slab: 80, stub: 80 },
      { wall: 100, slab: 80, stub: 160 },
    ])
  })
})

describe('the front view over a toilet’s installation', () => {
  const view = (widthMm: number) =>
    installView({ bottomMm: 1200, widthMm, heightMm: 400 }, [
      { key: 'backup_heater', roomName: 'Кладовая' },
    ])
  const textsOver = (widthMm: number) => {
    const layout = cabinetLayout(cabinetWith(PLAIN_ITEMS), TEES, { mount: 'over_installation' })
    const sheet = new Sheet(A3.width, A3.height)
    const placement = { scale: 15, ox: 60, oy: 200 }
    drawInstallFront(sheet, layout, view(widthMm), placement, PLAIN)
    return sheet.texts.map(({ text }) => text)
  }

  it('shows the toilet, what hangs elsewhere, and sizes from the clean floor', () => {
    const texts = textsOver(1000)
    expect(texts).toEqual(
      expect.arrayContaining([
        'рама инсталляции 1120',
        'короб ГКЛ',
        'вне шкафа: «Кладовая»',
        'ЭВН',
      ]),
    )
    expect(texts).toEqual(expect.arrayContaining(['20', '850', '170', '1 040', '1 120', '80']))
  })

  it('marks in red what the measured place is short of', () => {
    const texts = textsOver(700)
    expect(texts).toContain('стена по замеру — ниша до 700')
    expect(texts.some((text) => /^потолок.* 1 650$/.test(text))).toBe(true)
  })
})
