// Builds an SVG diagram of whatever size its content needs, for web pages and chats. Units are CSS
// pixels: x runs to the right, y down. Classes carry the look, see diagram-style.ts.
//
//   new SvgSheet().line(10, 20, 90, 20).text(50, 12, 'ЩР', { anchor: 'middle' }).toSvg(100, 40, 'Щит')

import { escapeXml } from '../../drawing/svg.ts'
import type { SheetPoint } from '../base/boxes.ts'
import { TECH_DIAGRAM_CLASS, TECH_DIAGRAM_STYLE } from './diagram-style.ts'

export interface DiagramTextOptions {
  anchor?: 'start' | 'middle' | 'end'
  cls?: string
  /** Degrees about the text's own point. */
  rotate?: number
  /** Shown when the pointer rests on the text. */
  title?: string
}

/** A finished diagram with its size in whole pixels. */
export interface TechDiagram {
  width: number
  height: number
  svg: string
}

/** Each drawing function returns the builder, for the next one. */
export class SvgSheet {
  readonly parts: string[] = []

  raw(fragment: string): this {
    this.parts.push(fragment)
    return this
  }

  line(x1: number, y1: number, x2: number, y2: number, cls = 'ln'): this {
    return this.#element('line', cls, { x1, y1, x2, y2 })
  }

  polyline(points: readonly SheetPoint[], cls = 'ln'): this {
    const list = points.map(([x, y]) => `${coordinate(x)},${coordinate(y)}`).join(' ')
    return this.raw(`<polyline class="${cls}" points="${list}"/>`)
  }

  rect(x: number, y: number, width: number, height: number, cls = 'box'): this {
    return this.#element('rect', cls, { x, y, width, height })
  }

  circle(cx: number, cy: number, r: number, cls = 'ln'): this {
    return this.#element('circle', cls, { cx, cy, r })
  }

  ellipse(cx: number, cy: number, rx: number, ry: number, cls = 'ln'): this {
    return this.#element('ellipse', cls, { cx, cy, rx, ry })
  }

  text(x: number, y: number, content: string, options: DiagramTextOptions = {}): this {
    const { anchor = 'start', cls, rotate = 0, title } = options
    const [px, py] = [coordinate(x), coordinate(y)]
    const look = cls ? ` class="${cls}"` : ''
    const turn = rotate === 0 ? '' : ` transform="rotate(${rotate} ${px} ${py})"`
    const hint = title ? `<title>${escapeSvgText(title)}</title>` : ''
    return this.raw(
      `<text${look} x="${px}" y="${py}" text-anchor="${anchor}"${turn}>${hint}${escapeSvgText(content)}</text>`,
    )
  }

  /** Draws into a group that carries data attributes, by which a page finds it. */
  group(attributes: Readonly<Record<string, string>>, draw: (inner: SvgSheet) => void): this {
    const inner = new SvgSheet()
    draw(inner)
    const list = Object.entries(attributes).map(
      ([name, value]) => ` ${name}="${escapeSvgText(value)}"`,
    )
    return this.raw(`<g${list.join('')}>${inner.body()}</g>`)
  }

  body(): string {
    return this.parts.join('')
  }

  /** The finished document; `testId` may be empty. */
  toSvg(width: number, height: number, title: string, testId: string): TechDiagram {
    const [w, h] = [Math.ceil(width), Math.ceil(height)]
    const name = escapeSvgText(title)
    const root = [
      `xmlns="http://www.w3.org/2000/svg" class="${TECH_DIAGRAM_CLASS}" viewBox="0 0 ${w} ${h}"`,
      `width="${w}" height="${h}" role="img" aria-label="${name}"`,
      ...(testId ? [`data-testid="${escapeSvgText(testId)}"`] : []),
    ].join(' ')
    const head = `<title>${name}</title><style>${TECH_DIAGRAM_STYLE}</style>`
    return { width: w, height: h, svg: `<svg ${root}>${head}${this.body()}</svg>` }
  }

  #element(tag: string, cls: string, numbers: Readonly<Record<string, number>>): this {
    const list = Object.entries(numbers).map(([name, value]) => ` ${name}="${coordinate(value)}"`)
    return this.raw(`<${tag} class="${cls}"${list.join('')}/>`)
  }
}

/** To a tenth of a pixel, halves up. */
function coordinate(value: number): string {
  return String(Math.round(value * 10) / 10)
}

/** The text as it may stand in an element or an attribute. */
export function escapeSvgText(text: string): string {
  return escapeXml(text)
}
