// A flat's water supply and sewer as a diagram for web pages and chats: the inlet above, the mains on the
// left, a box for each fixture, the sewer riser on the right. Pixels.

import { type BranchOutlet, PIPE_LABELS } from '../../../design/plumbing/branches.ts'
import { formatNumberRu, pluralRu } from '../../../language/words.ts'
import type { DiagramOptions } from '../diagram-texts.ts'
import { diagramTextWidth } from '../diagram-texts.ts'
import { SvgSheet, type TechDiagram } from '../svg-sheet.ts'
import { boxWidth, fixtureLabelLines, type SchemeGroup, schemeGroups } from './diagram-fixtures.ts'
import { drawInlet, type InletLine } from './diagram-inlet.ts'
import type { DrawnScheme } from './sections.ts'

/** The mains run down here, and each outlet leaves its main this far from its fixture's middle. */
const MAINS = { cold: { x: 40, dy: -5 }, hot: { x: 58, dy: 5 } }
const BOX = { x: 270, textX: 278, lineHeight: 26, lineStep: 15 }
const LEAST_ROW = 46
const SMALL = 11

export function plumbingSchemeSvg(scheme: DrawnScheme, options: DiagramOptions = {}): TechDiagram {
  const { branches, inlet, fromInlet } = scheme
  const svg = new SvgSheet()
  const { lines, right: inletRight, bottom } = drawInlet(svg, inlet, 12)

  const groups = schemeGroups(scheme)
  const labels = new Map(
    branches.map((branch) => {
      const { name, roomName, wallNo } = branch
      return [branch, fixtureLabelLines(name, roomName, wallNo)]
    }),
  )
  const width = boxWidth([...labels.values()])
  const sewerX = BOX.x + width + 150
  const top = bottom + 18
  drawFeeds(svg, lines, inletRight, top)

  let y = top + 10
  let titlesRight = 0
  for (const group of groups) {
    titlesRight = Math.max(titlesRight, BOX.x + diagramTextWidth(group.title) + 16)
    y = drawGroup(svg, group, y, { labels, width, sewerX }) + 12
  }
  const hasSewer = branches.some(({ outlets }) => outlets.some(({ role }) => role === 'sewer'))
  if (hasSewer) {
    svg
      .line(sewerX, top + 4, sewerX, y - 12, 'ln bus sewer')
      .text(sewerX + 6, top + 10, 'Стояк канализации', { cls: 't-s sewer-t' })
  }

  const summary = pipesSummary(scheme)
  y += 8
  if (summary) {
    svg.text(16, y, summary, { cls: 't-s' })
    y += 16
  }
  const ways = fromInlet ? 'от узла ввода, от стояка' : 'от стояка'
  const rule = `Метры у выводов — без запаса, по трассе ${ways} или типовые`
  svg.text(16, y, rule, { cls: 't-s t-m' })
  y += 16
  const { disclaimer } = options
  if (disclaimer) {
    svg.text(16, y + 2, disclaimer, { cls: 't-l t-w t-b' })
    y += 18
  }

  const fixtures = `${branches.length} ${pluralRu(branches.length, 'прибор', 'прибора', 'приборов')}`
  const title = options.title ?? `Схема сантехники: ${fixtures}`
  const fullWidth = Math.max(
    sewerX + (hasSewer ? 110 : 20),
    titlesRight,
    inletRight + 40,
    diagramTextWidth(summary, SMALL) + 30,
  )
  return svg.toSvg(fullWidth, y + 8, title, 'plumbing-diagram')
}

/** From the ends of the inlet's lines round to the mains. */
function drawFeeds(svg: SvgSheet, lines: readonly InletLine[], from: number, top: number): void {
  for (const { water, y } of lines) {
    const turn = from + (water === 'cold' ? 10 : 22)
    const level = top - (water === 'cold' ? 12 : 6)
    const { x } = MAINS[water]
    const way = [
      [from, y],
      [turn, y],
      [turn, level],
      [x, level],
      [x, top + 4],
    ] as const
    svg.polyline(way, `ln ${water}`)
  }
}

interface Boxes {
  labels: ReadonlyMap<SchemeGroup['branches'][number], readonly string[]>
  width: number
  sewerX: number
}

/** Returns the y below its last fixture. */
function drawGroup(svg: SvgSheet, group: SchemeGroup, top: number, boxes: Boxes): number {
  const { title, coldM, hotM, branches } = group
  svg.text(BOX.x, top + 6, title, { cls: 't-b' })
  const mains = [
    ...(coldM ? [`магистраль ХВС ${formatNumberRu(coldM)} м`] : []),
    ...(hotM ? [`ГВС ${formatNumberRu(hotM)} м`] : []),
  ].join(', ')
  if (mains) svg.text(BOX.x, top + 20, mains, { cls: 't-s t-m' })

  let y = top + (mains ? 32 : 20)
  let middle = top
  for (const branch of branches) {
    const lines = boxes.labels.get(branch)!
    const height = BOX.lineHeight + BOX.lineStep * (lines.length - 1)
    const rowHeight = Math.max(LEAST_ROW, height + 20)
    middle = y + rowHeight / 2
    svg.group({ 'data-fixture': branch.elementId }, (inner) => {
      const hint = `${branch.name} — ${branch.roomName}, стена ${branch.wallNo}`
      inner.rect(BOX.x, middle - height / 2, boxes.width, height)
      lines.forEach((line, i) => {
        const lineY = middle + (i - (lines.length - 1) / 2) * BOX.lineStep
        inner.text(BOX.textX, lineY, line, { title: hint })
      })
      for (const outlet of branch.outlets) drawOutlet(inner, outlet, middle, boxes)
    })
    y += rowHeight
  }
  for (const water of ['cold', 'hot'] as const) {
    const { x, dy } = MAINS[water]
    const isUsed = branches.some(({ outlets }) => outlets.some(({ role }) => role === water))
    if (isUsed) svg.line(x, top, x, middle + dy, `ln bus ${water}`)
  }
  return y
}

function drawOutlet(
  svg: SvgSheet,
  { role, pipe, lengthM }: BranchOutlet,
  middle: number,
  { width, sewerX }: Boxes,
): void {
  const name = PIPE_LABELS[pipe].replace('канализация ', '')
  const text = `${name} · ${formatNumberRu(lengthM)} м`
  const cls = `t-s ${role}-t`
  if (role === 'sewer') {
    const from = BOX.x + width
    svg.line(from, middle, sewerX, middle, 'ln sewer').text(from + 8, middle - 8, text, { cls })
    return
  }
  const { x, dy } = MAINS[role]
  const y = middle + dy
  svg
    .circle(x, y, 2.2, 'dot')
    .line(x, y, BOX.x, y, `ln ${role}`)
    .text(BOX.x - 6, y + Math.sign(dy) * 7, text, { anchor: 'end', cls })
}

/** Empty without pipes. */
function pipesSummary({ pipes, reservePct }: DrawnScheme): string {
  const metres = [
    ['PEX 16', pipes.pex16],
    ['ППР 20', pipes.ppr20],
    ['ППР 25', pipes.ppr25],
    ['Ø50', pipes.sewer50],
    ['Ø110', pipes.sewer110],
  ] as const
  const list = metres
    .filter(([, length]) => length > 0)
    .map(([name, length]) => `${name} — ${formatNumberRu(length)} м`)
  return list.length > 0 ? `Трубы с запасом ${reservePct}%: ${list.join(', ')}` : ''
}
