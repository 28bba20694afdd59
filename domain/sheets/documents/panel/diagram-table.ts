// The table below the columns of the panel's free-size diagram. Pixels.

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import { breakerText } from '../../../design/power-panel.ts'
import { CABLE_SECTION_LABELS } from '../../../records/tech-plan.ts'
import { charactersIn, diagramTextWidth, groupLengthText, wrapWords } from '../diagram-texts.ts'
import type { SvgSheet } from '../svg-sheet.ts'

export interface DiagramTableRow {
  key: 'no' | 'dev' | 'cable' | 'len' | 'pts' | 'name'
  label: string
  h: number
}

export function tableRows(nameHeight: number): DiagramTableRow[] {
  return [
    { key: 'no', label: 'Группа', h: 22 },
    { key: 'dev', label: 'Аппарат', h: 38 },
    { key: 'cable', label: 'Кабель', h: 38 },
    { key: 'len', label: 'Длина, м', h: 22 },
    { key: 'pts', label: 'Точек', h: 22 },
    { key: 'name', label: 'Назначение', h: nameHeight },
  ]
}

const NAME = { leastHeight: 200, margin: 14, linePitch: 15 }

export interface NameLayout {
  /** Of each label. */
  lines: string[][]
  /** Of the row that holds the names reading upward. */
  rowH: number
}

/** Wraps all labels at one width, the least at which each takes no more lines than its column has. */
export function nameLayout(labels: readonly string[], columnWidth: number): NameLayout {
  const maxLines = Math.max(2, Math.floor((columnWidth - 8) / NAME.linePitch))
  let limit = charactersIn(NAME.leastHeight - NAME.margin)
  for (const label of labels) {
    limit = Math.max(limit, ...label.split(/\s+/).map((word) => word.length))
    while (wrapWords(label, limit).length > maxLines) limit++
  }
  const length = limit * diagramTextWidth(' ')
  return {
    lines: labels.map((label) => wrapWords(label, limit)),
    rowH: Math.max(NAME.leastHeight, Math.ceil(length + NAME.margin)),
  }
}

/** The cells of one group's column, `top` being that of the table. */
export function drawCells(
  svg: SvgSheet,
  x: number,
  top: number,
  rows: readonly DiagramTableRow[],
  group: CircuitGroup,
  nameLines: readonly string[],
): void {
  const small = { anchor: 'middle', cls: 't-s' } as const
  const muted = { anchor: 'middle', cls: 't-s t-m' } as const
  const { number, edited, protection, rcdMa, breaker, cable, kind, points, label } = group
  const isRcbo = protection === 'rcbo'
  const draw: Record<DiagramTableRow['key'], (middle: number, bottom: number) => void> = {
    no: (y) => {
      const cls = edited ? 't-b edited' : 't-b'
      svg.text(x, y, `гр.${number}${edited ? '*' : ''}`, { anchor: 'middle', cls })
    },
    dev: (y) => {
      const trips = isRcbo && rcdMa ? `/${rcdMa}` : ''
      svg
        .text(x, y - 7, isRcbo ? 'дифавт.' : 'автомат', muted)
        .text(x, y + 7, `${breakerText(breaker)}${trips}`, small)
    },
    cable: (y) => {
      svg.text(x, y - 7, 'ВВГнг-LS', muted).text(x, y + 7, CABLE_SECTION_LABELS[cable], small)
    },
    len: (y) => svg.text(x, y, groupLengthText(group), small),
    pts: (y) => svg.text(x, y, String(kind === 'line' ? 1 : points), small),
    name: (_, bottom) => {
      nameLines.forEach((line, i) => {
        const lineX = x + (i - (nameLines.length - 1) / 2) * NAME.linePitch
        svg.text(lineX, bottom - 6, line, { rotate: -90, title: label })
      })
    },
  }
  let y = top
  for (const { key, h } of rows) {
    draw[key](y + h / 2, y + h)
    y += h
  }
}

/** Rules and row titles; returns the table's bottom. */
export function drawGrid(
  svg: SvgSheet,
  top: number,
  rows: readonly DiagramTableRow[],
  columns: { left: number; width: number; count: number },
): number {
  const { left, width, count } = columns
  const right = left + width * count
  svg.line(8, top, right, top)
  let y = top
  for (const { key, label, h } of rows) {
    svg.text(14, y + Math.min(h / 2, 12), label, { cls: 't-s t-m' })
    y += h
    svg.line(8, y, right, y, key === 'name' ? 'ln' : 'thin')
  }
  svg.line(8, top, 8, y)
  for (let i = 0; i < count; i++) svg.line(left + i * width, top, left + i * width, y, 'thin')
  svg.line(right, top, right, y)
  return y
}
