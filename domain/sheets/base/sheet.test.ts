import { describe, expect, it } from 'vitest'
import type { SheetPoint } from './boxes.ts'
import { INK } from './inks.ts'
import { Sheet } from './sheet.ts'

const drawn = (draw: (sheet: Sheet) => void): string => {
  const sheet = new Sheet(420, 297)
  draw(sheet)
  return sheet.parts.join('\n').replaceAll(/hc\d+-/g, 'hc-')
}

describe('a sheet as a document', () => {
  it('is white and carries the typeface and its definitions', () => {
    expect(new Sheet(420, 297).toString()).toBe(
      [
        '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 420 297" width="420mm" height="297mm">',
        "<style>text{font-family:'Tevlan Chertezh','Open GOST Type A',sans-serif;}</style>",
        '<defs></defs>',
        '<rect x="0" y="0" width="420" height="297" fill="#fff"/>',
        '</svg>',
      ].join('\n'),
    )
  })
})

describe('shapes', () => {
  const cases: [string, (sheet: Sheet) => void, string][] = [
    [
      'writes numbers to a hundredth, halves upward',
      (sheet) => sheet.line(-0.004, 20, 30.456, 2.675, { dash: '0.8 0.6', cap: 'round' }),
      '<line x1="0" y1="20" x2="30.46" y2="2.68" stroke="#1a1a1a" stroke-width="0.18" stroke-dasharray="0.8 0.6" stroke-linecap="round"/>',
    ],
    [
      'closes a polyline to a polygon',
      (sheet) =>
        sheet.polyline(
          [
            [1, 2],
            [3, 4],
          ],
          { close: true, fill: '#fff' },
        ),
      '<polygon points="1,2 3,4" fill="#fff" stroke="#1a1a1a" stroke-width="0.18" stroke-linejoin="miter"/>',
    ],
    ['needs two points for a polyline', (sheet) => sheet.polyline([[1, 2]]), ''],
    [
      'leaves the outline of weight 0 out',
      (sheet) => sheet.rect(1, 2, 3, 4, { w: 0, dash: '1 1' }),
      '<rect x="1" y="2" width="3" height="4" fill="none" stroke="none"/>',
    ],
    [
      'draws in groups',
      (sheet) => sheet.group('rotate(90 5 5)', () => sheet.circle(5, 5, 1, { color: INK.cold })),
      '<g transform="rotate(90 5 5)">\n<circle cx="5" cy="5" r="1" fill="none" stroke="#1f6fe0" stroke-width="0.18"/>\n</g>',
    ],
  ]
  it.each(cases)('%s', (_, draw, svg) => {
    expect(drawn(draw)).toBe(svg)
  })
})

describe('texts', () => {
  it('stand on their baseline and take their place', () => {
    const sheet = new Sheet(420, 297)
    const box = sheet.text(50, 60, 'A')
    expect(sheet.parts).toEqual(['<text x="50" y="60" font-size="3.93" fill="#1a1a1a">A</text>'])
    expect(box).toEqual({ x0: 50, y0: 57.5, x1: expect.closeTo(51.607, 3), y1: 60.75 })
    expect(sheet.occupied).toEqual([box])

    sheet.text(50, 60, 'B', { free: true })
    expect(sheet.occupied).toHaveLength(1)
    expect(sheet.texts.map(({ text, s, h, free }) => [text, s, h, free])).toEqual([
      ['A', 'A', 2.5, false],
      ['B', 'B', 2.5, true],
    ])
  })

  it.each([
    ['middle', 0, { x0: 48, y0: 58, x1: 52, y1: 60.6 }],
    ['middle', 45, { x0: 48, y0: 58, x1: 52, y1: 60.6 }],
    ['start', -90, { x0: 48, y0: 56, x1: 50.6, y1: 60 }],
    ['end', 90, { x0: 49.4, y0: 56, x1: 52, y1: 60 }],
  ] as const)(
    'anchored at the %s and turned by %d degrees cover their letters',
    (anchor, rotate, box) => {
      const sheet = new Sheet(420, 297)
      const width = sheet.text(0, 0, 'мм', { h: 2 }).x1
      const placed = sheet.text(50, 60, 'мм', { h: 2, anchor, rotate })
      // The expected boxes are those of a text 4 mm long.
      const slack = (4 - width) / 2
      const { x0, y0, x1, y1 } = placed
      expect(x1 - x0 + y1 - y0).toBeCloseTo(width + 2.6)
      for (const [value, wanted] of [
        [x0, box.x0],
        [y0, box.y0],
        [x1, box.x1],
        [y1, box.y1],
      ] as const) {
        expect(Math.abs(value - wanted)).toBeLessThanOrEqual(2 * Math.abs(slack) + 1e-9)
      }
    },
  )

  it('keeps markup and what XML forbids out of the document', () => {
    expect(drawn((sheet) => sheet.text(1, 2, '</text><a b="&\u0007">'))).toContain(
      '>&lt;/text&gt;&lt;a b=&quot;&amp;&quot;&gt;</text>',
    )
  })

  it('draws signs that the typeface lacks as strokes between measured runs', () => {
    const svg = drawn((sheet) => sheet.text(10, 20, 'К1 Ø 50', { anchor: 'end', rotate: -90 }))
    expect(svg).toMatch(
      /^<g transform="rotate\(-90 10 20\)"><text x="-?[\d.]+" y="20" font-size="3.93" fill="#1a1a1a">К1 <\/text><polyline [^>]*\/><line [^>]*\/><text x="[\d.]+" [^>]*>50<\/text><\/g>$/,
    )
    // The last run ends where the text is anchored: two digits of 0.364 and 0.409 before x = 10.
    const lastRun = Number(/<text x="([\d.]+)"[^>]*>50/.exec(svg)?.[1])
    expect(lastRun).toBeCloseTo(10 - (0.773 * 2.5 * 11) / 7, 2)
    expect(drawn((sheet) => sheet.text(0, 0, '±0')).match(/<line /g)).toHaveLength(3)
  })
})

describe('lines that stop for letters', () => {
  /** Where the pieces of a line from (0, 50) to (100, 50) begin and end. */
  const piecesOf = (sheet: Sheet) =>
    sheet
      .elements()
      .filter((element) => element.startsWith('<line'))
      .map((element) => [...element.matchAll(/ x\d="([\d.]+)"/g)].map(([, x]) => Number(x)))

  it.each([
    ['level', { x: 40, y: 51, rotate: 0 }, [39.75, 43.46]],
    ['upright', { x: 41, y: 52, rotate: -90 }, [38.75, 41.25]],
    ['slanted', { x: 40, y: 50, rotate: 45 }, [39.65, 43.18]],
  ])('leave a gap at a %s text, whenever it was written', (_, { x, y, rotate }, gap) => {
    for (const isLater of [false, true]) {
      const sheet = new Sheet(420, 297)
      const write = () => sheet.text(x, y, '150', { h: 2, rotate })
      if (!isLater) write()
      sheet.line(0, 50, 100, 50, { broken: true })
      if (isLater) write()
      expect(piecesOf(sheet)).toEqual([
        [0, expect.closeTo(gap[0]!, 1)],
        [expect.closeTo(gap[1]!, 1), 100],
      ])
    }
  })

  it('pass over and under letters, and leave no specks between two texts', () => {
    const sheet = new Sheet(420, 297)
    sheet.line(0, 50, 100, 50, { broken: true })
    sheet.text(10, 49.8, '150')
    sheet.text(10, 52.6, '150')
    expect(piecesOf(sheet)).toEqual([[0, 100]])

    const { x1 } = sheet.text(40, 51, '150')
    sheet.text(x1 + 0.7, 51, '150')
    expect(piecesOf(sheet)).toHaveLength(2)
  })

  it('leave a shape its fill, and one that meets no letters as it is', () => {
    const sheet = new Sheet(420, 297)
    const square = (x: number): SheetPoint[] => [
      [x, 0],
      [x + 50, 0],
      [x + 50, 50],
      [x, 50],
    ]
    sheet.polyline(square(0), { close: true, fill: '#fff', broken: true })
    sheet.polyline(square(100), { close: true, fill: '#fff', broken: true })
    sheet.text(20, 51, '150')
    const [filled, ...lines] = sheet.elements()
    expect(filled).toMatch(/^<polygon .*fill="#fff" stroke="none"/)
    expect(lines.filter((line) => line.startsWith('<line'))).toHaveLength(5)
    expect(lines).toContain(sheet.parts[1])
  })

  it('are forgotten with what was drawn since a mark', () => {
    const sheet = new Sheet(420, 297)
    const mark = sheet.mark()
    sheet.line(0, 50, 100, 50, { broken: true })
    sheet.restore(mark)
    sheet.text(40, 51, '150')
    expect(sheet.elements()).toEqual(sheet.parts)
  })
})

describe('signs that the typeface lacks', () => {
  it.each(['Ø50', '±0,000'])('in %s keep clear of the letter after them', (text) => {
    const h = 10
    const svg = drawn((sheet) => sheet.text(0, 0, text, { h }))
    const points = [...svg.matchAll(/(?:points="| |x\d="|)(-?[\d.]+)(?:,|" y\d=")(-?[\d.]+)/g)]
    const upright = points.map(
      ([, x, y]) => Number(x) + (Number(y) + h / 2) * Math.tan(Math.PI / 12),
    )
    const next = Number(/<text x="([\d.]+)"/.exec(svg)?.[1])
    expect(points.length).toBeGreaterThan(5)
    expect(Math.max(...upright)).toBeLessThan(next)
  })
})

describe('taken places', () => {
  it('keep later things off, as does the edge of the sheet', () => {
    const sheet = new Sheet(420, 297)
    sheet.occupy({ x0: 10, y0: 10, x1: 20, y1: 20 })
    expect(sheet.isFree({ x0: 20.5, y0: 10, x1: 30, y1: 20 })).toBe(false)
    expect(sheet.isFree({ x0: 20.6, y0: 10, x1: 30, y1: 20 })).toBe(true)
    expect(sheet.isFree({ x0: 20, y0: 10, x1: 30, y1: 20 }, 0)).toBe(true)
    expect(sheet.isFree({ x0: 400, y0: 10, x1: 420, y1: 20 })).toBe(true)
    expect(sheet.isFree({ x0: 400, y0: 10, x1: 420.01, y1: 20 })).toBe(false)
  })

  it('are given back with what was drawn since a mark, while definitions stay', () => {
    const sheet = new Sheet(420, 297)
    const fill = sheet.hatchPattern('wall')
    sheet.text(5, 5, 'остаётся')
    const mark = sheet.mark()
    sheet.rect(10, 10, 5, 5, { fill })
    sheet.text(5, 15, 'уходит')
    sheet.restore(mark)
    expect(sheet.mark()).toEqual({ parts: 1, texts: 1, occupied: 1 })
    expect(sheet.defs).toHaveLength(2)
    expect(sheet.clipN).toBe(1)
  })
})

describe('hatching', () => {
  it('turns a filled shape into clipped lines under its outline', () => {
    const sheet = new Sheet(420, 297)
    const fill = sheet.hatchPattern('wall', 1, INK.gray, 0.13)
    sheet.hatchPattern('wall', 1, INK.gray, 0.13)
    sheet.rect(10, 20, 2, 1, { fill })
    const clip = `hc${sheet.seq}-0`
    expect(sheet.defs).toEqual([
      '<pattern id="wall" patternUnits="userSpaceOnUse" width="1" height="1" patternTransform="rotate(45)"><line x1="0" y1="0" x2="0" y2="1" stroke="#6b6b6b" stroke-width="0.13"/></pattern>',
      `<clipPath id="${clip}"><rect x="10" y="20" width="2" height="1" fill="#000" stroke="none" stroke-width="0.18"/></clipPath>`,
    ])
    expect(sheet.parts).toEqual([
      `<path d="M10,20.71L10.71,20M11.12,21L12,20.12" clip-path="url(#${clip})" fill="none" stroke="#6b6b6b" stroke-width="0.13"/>`,
      '<rect x="10" y="20" width="2" height="1" fill="none" stroke="#1a1a1a" stroke-width="0.18"/>',
    ])
  })

  it('draws no lines beyond the sheet', () => {
    const sheet = new Sheet(4, 4)
    const fill = sheet.hatchPattern('wall', 2)
    sheet.rect(2, -1e9, 1e9, 2e9, { fill, w: 0 })
    expect(sheet.parts).toEqual([expect.stringMatching(/^<path d="M2,1.41L3.41,0M2.24,4L4,2.24" /)])
  })

  it('keeps the holes of a shape without an outline', () => {
    const sheet = new Sheet(420, 297)
    const fill = sheet.hatchPattern('wall')
    sheet.raw(
      `<path d="M0,0L9,0L9,9Z M1,1L2,1L2,2Z" fill="${fill}" fill-rule="evenodd" stroke="none"/>`,
    )
    expect(sheet.parts).toHaveLength(1)
    expect(sheet.defs[1]).toContain('fill="#000" clip-rule="evenodd" stroke="none"')
  })

  it('leaves a shape without readable bounds to the pattern', () => {
    const sheet = new Sheet(420, 297)
    const element = `<circle cx="5" cy="5" r="2" fill="${sheet.hatchPattern('wall')}"/>`
    sheet.raw(element)
    expect(sheet.parts).toEqual([element])
  })
})
