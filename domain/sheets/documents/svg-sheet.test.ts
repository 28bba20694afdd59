import { describe, expect, it } from 'vitest'
import { cableText, fitText, groupLengthText, wrapWords } from './diagram-texts.ts'
import { SvgSheet } from './svg-sheet.ts'

describe('SvgSheet', () => {
  it('writes shapes, texts and groups in the order in which they were drawn', () => {
    const sheet = new SvgSheet()
      .line(10.25, -10.25, 0, 5, 'ln bus')
      .text(1, 2, 'А < Б', { cls: 't-s', rotate: -90, title: 'Щит "ЩР"' })
      .group({ 'data-group': 'a&b' }, (inner) => inner.circle(1, 1, 2.4, 'dot'))
      .text(3, 4, 'В', { anchor: 'end', title: '' })
    expect(sheet.body()).toBe(
      '<line class="ln bus" x1="10.3" y1="-10.2" x2="0" y2="5"/>' +
        '<text class="t-s" x="1" y="2" text-anchor="start" transform="rotate(-90 1 2)"><title>Щит &quot;ЩР&quot;</title>А &lt; Б</text>' +
        '<g data-group="a&amp;b"><circle class="dot" cx="1" cy="1" r="2.4"/></g>' +
        '<text x="3" y="4" text-anchor="end">В</text>',
    )
  })

  it('ends as a document of whole pixels that tells its title', () => {
    const { width, height, svg } = new SvgSheet().toSvg(100.2, 50, 'Щит & <план>', 'panel')
    expect([width, height]).toEqual([101, 50])
    expect(svg).toMatch(
      /^<svg xmlns="http:\/\/www.w3.org\/2000\/svg" class="tpd" viewBox="0 0 101 50" width="101" height="50" role="img" aria-label="Щит &amp; &lt;план&gt;" data-testid="panel"><title>Щит &amp; &lt;план&gt;<\/title><style>\.tpd\{font-family:/,
    )
  })
})

describe('texts of diagrams', () => {
  it.each([
    ['щит на стене', 5, ['щит', 'на', 'стене']],
    ['щит на стене', 6, ['щит на', 'стене']],
    ['переключатель', 5, ['переключатель']],
    ['  ', 5, []],
  ])('wrap «%s» at %i characters', (text, limit, lines) => {
    expect(wrapWords(text, limit)).toEqual(lines)
  })

  it('are cut to a width, but never to nothing', () => {
    expect(fitText('Гостиная', 52)).toBe('Гостиная')
    expect(fitText('Большая гостиная', 58)).toBe('Большая…')
    expect(fitText('Гостиная', 1)).toBe('Г…')
  })

  it('tell the cable of a group and its metres', () => {
    expect(cableText('3x2.5')).toBe('ВВГнг(А)-LS 3×2,5')
    expect(groupLengthText({ lengthM: 12.6, lengthBy: 'route' })).toBe('13')
    expect(groupLengthText({ lengthM: 12.6, lengthBy: 'formula' })).toBe('≈ 13')
  })
})
