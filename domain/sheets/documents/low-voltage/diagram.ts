// A flat's low-voltage panel as a diagram for web pages and chats: its devices in rows, and the cables
// from it to the rooms. Pixels.

import { formatNumberRu, pluralRu } from '../../../language/words.ts'
import type { LowVoltagePanelPlan, RoomLowVoltage } from '../../../techplan/low-voltage-panel.ts'
import { modulesText, portsWord } from '../counts.ts'
import { type DiagramOptions, diagramTextWidth } from '../diagram-texts.ts'
import { SvgSheet, type TechDiagram } from '../svg-sheet.ts'

/**
 * Pixels. With a `step` of 170 a device 136 wide leaves 34 for the arrow to its neighbour, and
 * with `ROW_STEP` 62 a device 40 high leaves 22 between rows. A change to one of these numbers
 * needs a look at the others.
 */
const DEVICE = { width: 136, height: 40 }
const PLACES = { left: 16, step: 170 }
const FIRST_ROW = 40
const ROW_STEP = 62
const CABLES = { top: 46, step: 18 }
/** The size of letters with the class `t-s`. */
const SMALL = 11

type DeviceText = readonly [title: string, subtitle: string]

export function lowVoltageSvg(
  lv: LowVoltagePanelPlan,
  roomNames: ReadonlyMap<string, string>,
  { title = 'Слаботочный щит', disclaimer }: DiagramOptions = {},
): TechDiagram {
  const svg = new SvgSheet()
  const chain = networkChain(lv)
  // The second TV device is pushed only onto a row that has the inlet, so a splitter is not shown
  // without TV points.
  const tv: DeviceText[] = lv.points.tv > 0 ? [['ТВ-ввод', 'антенна / кабельное']] : []
  if (tv.length > 0 && lv.tvSplitter > 0) tv.push([`Делитель на ${lv.tvSplitter}`, 'ТВ'])
  // Intercoms alone need no panel.
  const hasPanel = lv.housing > 0
  const sockets: DeviceText[] = hasPanel
    ? [[`Розетки питания ${lv.powerSockets}`, '220 В в щите']]
    : []

  // `y` is where the next row goes, `lastRow` where the latest one went. An empty row is skipped
  // before `y` moves, so it leaves no gap: without TV the sockets stand at 102, not 164. With no
  // rows `lastRow` stays at 40, and the summary below still gets a sensible place.
  let y = FIRST_ROW
  let lastRow = FIRST_ROW
  for (const row of [chain, tv, sockets]) {
    if (row.length === 0) continue
    drawRow(svg, y, row)
    lastRow = y
    y += ROW_STEP
  }

  // The cables start to the right of the longest row. The TV row has at most two devices and the
  // sockets one, so counting at least two places covers them: 16 + 170 × 2 + 10 = 366, or 706 for
  // a chain of four.
  const cablesX = PLACES.left + PLACES.step * Math.max(chain.length, 2) + 10
  // A room without points gets no line. A room missing from `roomNames` still gets one, under a
  // general word.
  const cables = lv.byRoom
    .filter(({ points }) => points > 0)
    .map((room) => `${roomNames.get(room.roomId) ?? 'Комната'}: ${cablesText(room)}`)
  drawCables(svg, cablesX, hasPanel ? 'Кабели звездой от щита' : 'Кабели', cables)
  if (hasPanel) {
    const size = `корпус на ${modulesText(lv.housing)} (резерв ${lv.reservePct}%)`
    // Width and height, not corners: the frame ends at `cablesX` − 14, just left of the cable
    // ticks, and at `lastRow` + 50, which is 10 below the last device.
    svg
      .rect(8, 30, cablesX - 22, lastRow + 20, 'frame')
      .text(8, 16, `Слаботочный щит: ${size}`, { cls: 't-s t-b' })
  }

  const { category, utpM, coaxM } = lv.cable
  const metres = `${formatNumberRu(utpM)} м, коаксиальный RG-6 — ${formatNumberRu(coaxM)} м`
  const summary = `Кабель с запасом: UTP Cat${category} — ${metres}`
  // The summary stands below whichever column is longer. Three rows of devices give 164 + 60 =
  // 224; ten cables give 40 + 180 + 20 = 240 and push it lower.
  const summaryY = Math.max(lastRow + 60, FIRST_ROW + CABLES.step * cables.length + 20)
  const rule =
    'Домофон — своя линия от вызывной панели; датчики протечки — к контроллеру узла ввода'
  svg.text(8, summaryY, summary, { cls: 't-s' }).text(8, summaryY + 16, rule, { cls: 't-s t-m' })
  if (disclaimer) svg.text(8, summaryY + 34, disclaimer, { cls: 't-l t-w t-b' })

  // The width follows the longest line of text. The constant 160 also keeps `Math.max` finite when
  // there are no cables.
  const cablesWidth = Math.max(160, ...cables.map((text) => diagramTextWidth(text, SMALL) + 8))
  const width = Math.max(cablesX + cablesWidth + 8, diagramTextWidth(summary, SMALL) + 24, 420)
  return svg.toSvg(width, summaryY + (disclaimer ? 50 : 32) + 8, title, 'lv-diagram')
}

/** From the provider's cable to the points; none in a flat without them. */
function networkChain(lv: LowVoltagePanelPlan): DeviceText[] {
  const { ports, router, switchPorts, poe, patchPanel } = lv
  // A router alone is enough for a chain, even with no ports counted.
  if (ports === 0 && !router) return []

  const chain: DeviceText[] = [['Ввод интернета', 'оптика / кабель']]
  if (router) chain.push(['Роутер', 'от провайдера или клиента'])
  if (switchPorts > 0) {
    chain.push([`Коммутатор ${switchPorts}`, poe ? 'с PoE' : portsWord(switchPorts)])
  }
  if (patchPanel > 0) chain.push([`Патч-панель ${patchPanel}`, 'RJ45'])
  return chain
}

/** Devices side by side, each joined to the one before it. */
function drawRow(svg: SvgSheet, y: number, devices: readonly DeviceText[]): void {
  devices.forEach(([title, subtitle], i) => {
    const x = PLACES.left + PLACES.step * i
    // The arrow spans the gap from the previous device's right edge, `x` − 34, to this one's left
    // edge, at half their height.
    if (i > 0) drawArrow(svg, x - PLACES.step + DEVICE.width, x, y + DEVICE.height / 2)
    const middle = x + DEVICE.width / 2
    svg
      .rect(x, y, DEVICE.width, DEVICE.height)
      .text(middle, y + 13, title, { anchor: 'middle', cls: 't-b' })
      .text(middle, y + 27, subtitle, { anchor: 'middle', cls: 't-s t-m' })
  })
}

function drawArrow(svg: SvgSheet, from: number, to: number, y: number): void {
  const head = [
    [to - 6, y - 3.5],
    [to, y],
    [to - 6, y + 3.5],
  ] as const
  svg.line(from, y, to, y).polyline(head)
}

/**
 * Cables of zero length are left out, so a room with TV only reads like «1 точка, RG-6 8 м».
 */
function cablesText({ points, utpM, coaxM }: RoomLowVoltage): string {
  return [
    `${points} ${pluralRu(points, 'точка', 'точки', 'точек')}`,
    ...(utpM > 0 ? [`UTP ${formatNumberRu(utpM)} м`] : []),
    ...(coaxM > 0 ? [`RG-6 ${formatNumberRu(coaxM)} м`] : []),
  ].join(', ')
}

function drawCables(svg: SvgSheet, x: number, heading: string, cables: readonly string[]): void {
  svg.text(x, 22, heading, { cls: 't-b' })
  if (cables.length === 0) svg.text(x, CABLES.top, 'Слаботочных точек нет', { cls: 't-s t-m' })
  cables.forEach((text, i) => {
    const y = CABLES.top + CABLES.step * i
    svg.line(x - 8, y, x - 2, y, 'thin').text(x + 2, y, text, { cls: 't-s' })
  })
}
