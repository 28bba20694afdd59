/*
 * Checks the SVG text made from single shapes and from a whole drawing. Full strings are compared,
 * so the order of attributes and the spacing count as well. The whole drawing has no shapes, which
 * leaves the root element, an optional title and the style sheet. That sheet is taken from
 * `SVG_STYLE` itself, so of the role colours just the floor's is spelled out here.
 */
import { describe, expect, it } from 'vitest'
import type { Drawing, Shape } from './shapes.ts'
import { escapeXml, shapeToSvg, toSvg } from './svg.ts'
import { SVG_STYLE } from './svg-style.ts'

describe('shapeToSvg', () => {
  // Title, shape and expected markup.
  const cases: [string, Shape, string][] = [
    [
      'writes numbers to a tenth, and 0 for what is no number',
      { kind: 'line', role: 'wall', x1: 12.25, y1: -12.25, x2: Number.NaN, y2: -0.04 },
      '<line class="tv-wall" data-role="wall" x1="12.3" y1="-12.2" x2="0" y2="0"/>',
    ],
    [
      'marks an approximate shape and its record',
      {
        kind: 'polygon',
        role: 'wall',
        refId: 'w"1',
        approx: true,
        points: [
          { x: 0, y: 1 },
          { x: 2, y: 3 },
        ],
      },
      '<polygon class="tv-wall tv-approx" data-role="wall" data-ref="w&quot;1" points="0,1 2,3"/>',
    ],
    [
      'never writes a negative size',
      { kind: 'rect', role: 'box', x: 1, y: 2, width: -5, height: 3 },
      '<rect class="tv-box" data-role="box" x="1" y="2" width="0" height="3"/>',
    ],
    [
      'writes a circle',
      { kind: 'circle', role: 'label', cx: 1, cy: 2, r: -1 },
      '<circle class="tv-label" data-role="label" cx="1" cy="2" r="0"/>',
    ],
    [
      'turns a text about its anchor',
      {
        kind: 'text',
        role: 'note',
        x: 5,
        y: 6,
        text: 'a < b',
        size: 10,
        anchor: 'middle',
        bold: true,
        rotate: -90,
      },
      '<text class="tv-note" data-role="note" x="5" y="6" font-size="10" font-weight="600" text-anchor="middle" dominant-baseline="central" transform="rotate(-90 5 6)">a &lt; b</text>',
    ],
  ]
  it.each(cases)('%s', (_, shape, svg) => {
    expect(shapeToSvg(shape)).toBe(svg)
  })
})

describe('escapeXml', () => {
  it('escapes markup and keeps letters, line breaks and emoji', () => {
    // The input is plain text, not markup: an `&amp;` already in it is escaped again, to
    // `&amp;amp;`.
    expect(escapeXml(`<a href="x">'&amp;'</a>\n\tпол 🛁`)).toBe(
      '&lt;a href=&quot;x&quot;&gt;&#39;&amp;amp;&#39;&lt;/a&gt;\n\tпол 🛁',
    )
  })

  it('leaves out what XML forbids', () => {
    // The two surrogates are the halves of the bathtub emoji above. As a pair they stay; parted by
    // a letter, each is dropped.
    expect(escapeXml('a\u0000b\u000Bc\uD83Dd\uDEC1e\uFFFEf')).toBe('abcdef')
  })
})

describe('toSvg', () => {
  const drawing: Drawing = { viewBox: { x: 0, y: 0, width: 1000, height: 500 }, items: [] }
  // With no items the sheet is followed directly by the closing tag.
  const style = `<style>${SVG_STYLE}</style></svg>`

  it('fills its container by default', () => {
    expect(toSvg(drawing)).toBe(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1000 500" class="tvd" role="img" width="100%" style="height:auto;display:block">${style}`,
    )
  })

  it('takes a width, a class and a title', () => {
    // The height follows from the view box: 300 × 500 / 1000 = 150. The title appears twice, as
    // `aria-label` and as an element, escaped in both.
    expect(toSvg(drawing, { width: 300, className: 'plan', title: 'Кухня <1> & 2' })).toBe(
      `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1000 500" class="tvd plan" role="img" aria-label="Кухня &lt;1&gt; &amp; 2" width="300" height="150"><title>Кухня &lt;1&gt; &amp; 2</title>${style}`,
    )
    // A view box of zero width has no usable ratio, as 500 / 0 is infinite; the picture is then
    // expected to be square.
    const flat = { ...drawing, viewBox: { x: 0, y: 0, width: 0, height: 500 } }
    expect(toSvg(flat, { width: 300 })).toContain('width="300" height="300"')
  })

  it('has a look for every role', () => {
    expect(SVG_STYLE).toContain('.tvd .tv-floor{fill:#f8fafc;stroke:none}')
    // A template string prints a missing value as the word "undefined", so this catches a rule
    // built from a paint field that its role leaves out, such as the stroke of `junction-box`.
    expect(SVG_STYLE).not.toContain('undefined')
  })
})
