// Writes a drawing as one self-contained SVG document on one line.
// Numbers are rounded to 0.1; every text from outside passes `escapeXml`.

import type { Vec2 } from '../room/geometry.ts'
import { type Drawing, round1, type Shape, type TextShape } from './shapes.ts'
import { SVG_ROOT_CLASS, SVG_STYLE } from './svg-style.ts'

export interface SvgOptions {
  /** Added to the root's class. */
  className?: string
  /** Read out by assistive technology, shown as a tooltip. */
  title?: string
  /** Output width; without it the drawing fills its container. */
  width?: number
}

export function toSvg(drawing: Drawing, options: SvgOptions = {}): string {
  const { x, y, width, height } = drawing.viewBox
  const classes = options.className ? `${SVG_ROOT_CLASS} ${options.className}` : SVG_ROOT_CLASS
  const title = options.title ? escapeXml(options.title) : ''
  const root = [
    '<svg xmlns="http://www.w3.org/2000/svg"',
    ` viewBox="${number(x)} ${number(y)} ${number(width)} ${number(height)}"`,
    ` class="${escapeXml(classes)}" role="img"`,
    title && ` aria-label="${title}"`,
    sizeAttributes(options.width, width, height),
    '>',
    title && `<title>${title}</title>`,
  ]
  return `${root.join('')}<style>${SVG_STYLE}</style>${drawing.items.map(shapeToSvg).join('')}</svg>`
}

function sizeAttributes(width: number | undefined, boxWidth: number, boxHeight: number): string {
  if (width === undefined) return ' width="100%" style="height:auto;display:block"'

  const height = boxWidth > 0 ? (width * boxHeight) / boxWidth : width
  return ` width="${number(width)}" height="${number(height)}"`
}

/** The shape's element; nothing for a shape of an unknown kind. */
export function shapeToSvg(shape: Shape): string {
  const tag = `<${shape.kind}${commonAttributes(shape)}`
  switch (shape.kind) {
    case 'line':
      return `${tag} x1="${number(shape.x1)}" y1="${number(shape.y1)}" x2="${number(shape.x2)}" y2="${number(shape.y2)}"/>`
    case 'polyline':
    case 'polygon':
      return `${tag}${attribute('points', pointList(shape.points))}/>`
    case 'rect':
      return `${tag} x="${number(shape.x)}" y="${number(shape.y)}" width="${size(shape.width)}" height="${size(shape.height)}"/>`
    case 'circle':
      return `${tag} cx="${number(shape.cx)}" cy="${number(shape.cy)}" r="${size(shape.r)}"/>`
    case 'path':
      return `${tag}${attribute('d', escapeXml(shape.d))}/>`
    case 'text':
      return `${tag}${textAttributes(shape)}>${escapeXml(shape.text)}</text>`
    default:
      return ''
  }
}

function commonAttributes({ role, refId, approx }: Shape): string {
  const style = `class="tv-${role}${approx ? ' tv-approx' : ''}" data-role="${role}"`
  return refId ? ` ${style} data-ref="${escapeXml(refId)}"` : ` ${style}`
}

function textAttributes({ x, y, size, bold, anchor, rotate }: TextShape): string {
  const place = `${number(x)} ${number(y)}`
  return [
    ` x="${number(x)}" y="${number(y)}" font-size="${number(size)}"`,
    bold ? ' font-weight="600"' : '',
    attribute('text-anchor', anchor),
    ' dominant-baseline="central"',
    rotate ? ` transform="rotate(${number(rotate)} ${place})"` : '',
  ].join('')
}

/** An attribute with a value already safe to write; an empty one is left out. */
function attribute(name: string, value: string | undefined): string {
  return value ? ` ${name}="${value}"` : ''
}

function pointList(points: readonly Vec2[]): string {
  return points.map(({ x, y }) => `${number(x)},${number(y)}`).join(' ')
}

function number(value: number): string {
  return Number.isFinite(value) ? String(round1(value)) : '0'
}

/** A length, which SVG refuses below 0. */
function size(value: number): string {
  return number(Math.max(0, value))
}

const ESCAPES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
}

/** What XML forbids even escaped: control characters, lone surrogates. */
export const XML_FORBIDDEN = /[^\t\n\r\u0020-\uD7FF\uE000-\uFFFD\u{10000}-\u{10FFFF}]/gu

const UNSAFE = new RegExp(`[&<>"']|${XML_FORBIDDEN.source}`, 'gu')

/** The text as XML, without characters that XML forbids. */
export function escapeXml(text: string): string {
  return text.replace(UNSAFE, (character) => ESCAPES[character] ?? '')
}
