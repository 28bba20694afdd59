// What stands in the low-voltage panel, and the lines from it to every point of the flat.
//
//              ┌ ─ ─ ─ ─ ─ ─ ─ ─ ─ ─ ─ ─ ─ ┐
//   Интернет ──→ роутер ─ коммутатор ─ панель ├─── @ Розетка RJ45 — Кабинет, стена 2
//   ТВ ────────────────────────── делитель ├─ ─ ─ TV Розетка ТВ — Гостиная, стена 2
//   ~230 В ────→ розетки                   │
//              └ ─ ─ ─ ─ ─ ─ ─ ─ ─ ─ ─ ─ ─ ┘
//   Домофон ──────────────────────────────────── D Трубка домофона — Прихожая, стена 3

import { pluralRu } from '../../../language/words.ts'
import type { LowVoltagePanelPlan } from '../../../techplan/low-voltage-panel.ts'
import { INK, LW, PAPER } from '../../base/inks.ts'
import { drawPlanSymbol } from '../../base/point-symbols.ts'
import { arrowHead, junction } from '../../base/schematic-symbols.ts'
import type { Sheet } from '../../base/sheet.ts'
import { portsWord } from '../counts.ts'
import type { RowLayout } from './layout.ts'
import { ENDPOINT_LOOKS, type LowVoltageEndpoint, type LowVoltageRows } from './points.ts'

/**
 * Network and TV lines share this ink; what tells them apart is the dash in `COAX`. Mains lines
 * use `MAIN`, without the ink.
 */
const INK_LV = INK.lowVoltage
const MAIN = { w: LW.main }
const SOLID = { w: LW.main, color: INK_LV }
const COAX = { ...SOLID, dash: '1.6 0.8' }
const NOTE = { h: 1.8, color: INK.gray }

/** Left and right edge of the panel's outline. */
export const PANEL_X = { left: 96, right: 210 }
/**
 * Names of incoming services start at `text`, and their lines at `line`, both left of the panel's
 * outline at 96.
 */
const SOURCES = { text: 28, line: 50 }
/**
 * Its right edge, 180 + 24 = 204, is where the lines to the points begin, 6 mm inside the panel's
 * outline. The network's last device and the TV splitter both stand here, so their outputs line
 * up.
 */
const LAST_DEVICE = { left: 180, width: 24 }
const DEVICE = { width: 28, height: 14 }
/** From one device's left edge to the next one's. */
const DEVICE_STEP = 38
const WALL_X = 282

interface Scheme {
  sheet: Sheet
  lv: LowVoltagePanelPlan
  rows: LowVoltageRows
  layout: RowLayout
  /** Such as «UTP Cat5e». */
  utp: string
}

/**
 * Each part finds its own rows in `layout` and draws nothing when it has none. `rows` and `layout`
 * must come from the same points, because a point and its y are matched by index.
 */
export function drawEquipment(scheme: Scheme): void {
  drawNetwork(scheme)
  drawTv(scheme)
  drawPowerSockets(scheme)
  drawIntercoms(scheme)
}

/** Something that comes into the flat, beside the line y. */
function source(sheet: Sheet, y: number, name: string, from: string): void {
  sheet.text(SOURCES.text, y - 1.2, name, { h: 2.2 })
  sheet.text(SOURCES.text, y + 2.6, from, NOTE)
}

interface DeviceText {
  position: string
  title: string
  subtitle?: string
}

function device(
  sheet: Sheet,
  left: number,
  top: number,
  width: number,
  height: number,
  { position, title, subtitle }: DeviceText,
): void {
  // The paper fill hides whatever was drawn under the box earlier, so lines that should stay
  // visible are drawn after it or end at its edge.
  sheet.rect(left, top, width, height, { ...MAIN, fill: PAPER })
  sheet.text(left + 0.6, top - 1, position, { h: 2 })
  const [x, y] = [left + width / 2, top + height / 2]
  // A lone title sits on the middle of the box; with a subtitle it moves up to make room for the
  // second line.
  sheet.text(x, subtitle ? y - 0.6 : y + 1.1, title, { h: 2.2, anchor: 'middle' })
  if (subtitle) sheet.text(x, y + 3.4, subtitle, { ...NOTE, anchor: 'middle' })
}

/** The line to a point, with its symbol on the point's wall. */
function endpointLine(
  { sheet, layout: { pitch } }: Scheme,
  from: number,
  y: number,
  { kind, room, wallNo }: LowVoltageEndpoint,
  cable: string,
  style: typeof SOLID = SOLID,
): void {
  const { label, symbol } = ENDPOINT_LOOKS[kind]
  // `wallNo` is 0 when the point's wall was not found; the label then names the room alone.
  const wall = wallNo > 0 ? `, стена ${wallNo}` : ''
  // The line stops 3.2 mm before the wall, leaving room for the symbol.
  sheet.line(from, y, WALL_X - 3.2, y, style)
  // The symbol's own axes are turned here: `u` runs down along the wall, and `v` away from it to
  // the left, towards the panel.
  drawPlanSymbol(sheet, symbol, (u, v) => [WALL_X - v, y + u])
  sheet.line(WALL_X, y - 2.2, WALL_X, y + 2.2, { color: INK.gray })
  // Rows that stand close have smaller letters.
  const name = `${label} — ${room}${wall}`
  // Full size holds down to a pitch of about 3 mm. At a pitch of 1.5 the name is 1.5 × 0.73 ≈ 1.1
  // mm high, so neighbouring rows do not overlap.
  sheet.text(WALL_X + 3, y + 1, name, { h: Math.min(2.2, 0.73 * pitch) })
  // Cable names start outside the panel in one column: a line from 204 and an intercom's line from
  // 58 both get 213.
  const cableX = Math.max(from, PANEL_X.right) + 3
  sheet.text(cableX, y - 0.9, cable, { ...NOTE, h: Math.min(1.8, 0.6 * pitch) })
}

/** From half a row above the first point to half a row below the last one. */
function spanOf(rows: readonly number[], pitch: number) {
  // Needs at least one row, so callers return early on none. For n rows the height is n × pitch −
  // 2: four rows at 6 mm give 22. One row gives its own y as `middle`, and a height that may be
  // too small for text, which is why callers set a minimum.
  const top = rows[0]! - pitch / 2 + 1
  const bottom = rows.at(-1)! + pitch / 2 - 1
  return { top, middle: (top + bottom) / 2, height: bottom - top }
}

function networkDevices(lv: LowVoltagePanelPlan): DeviceText[] {
  const { router, switchPorts, poe, patchPanel } = lv
  // Listed in the order of the signal, since `drawNetwork` places them from left to right and
  // treats the last one as the device that feeds the points.
  const devices: (DeviceText | false)[] = [
    router && { position: 'A1', title: 'Роутер', subtitle: 'Wi-Fi, от провайдера' },
    switchPorts > 0 && {
      position: 'A2',
      title: `Коммутатор ${switchPorts}`,
      subtitle: `${portsWord(switchPorts)}${poe ? ', PoE' : ''}`,
    },
    patchPanel > 0 && {
      position: 'X1',
      title: `Патч-панель ${patchPanel}`,
      subtitle: `${portsWord(patchPanel)} RJ45`,
    },
  ]
  const present = devices.filter((entry) => entry !== false)
  // Never returns an empty list: without equipment the cables end on a plain strip. It can share
  // the position X1 with the patch panel because the two never appear together.
  return present.length > 0 ? present : [{ position: 'X1', title: 'Кросс RJ45' }]
}

/** The last device reaches along all points that it feeds. */
function drawNetwork(scheme: Scheme): void {
  const { sheet, lv, rows, layout, utp } = scheme
  // Must come before `spanOf`, which reads the first and last row.
  if (rows.rj45.length === 0) return

  const { top, middle, height } = spanOf(layout.rj45, layout.pitch)
  const devices = networkDevices(lv)
  // Counted back from the last device, whose place is fixed, so a shorter chain starts further
  // right. Three devices stand at 104, 142 and 180; a single one at 180.
  const leftOf = (i: number) => LAST_DEVICE.left - DEVICE_STEP * (devices.length - 1 - i)
  devices.forEach((text, i) => {
    const left = leftOf(i)
    if (i === devices.length - 1) {
      // The box covers its rows but is never lower than an ordinary device. One row at a pitch of
      // 6 gives a height of 4, so the box becomes 14 high, centred on the row; four such rows give
      // 22, and it starts at `top`.
      const reach = Math.max(height, DEVICE.height)
      const start = Math.min(top, middle - DEVICE.height / 2)
      device(sheet, left, start, LAST_DEVICE.width, reach, text)
    } else {
      device(sheet, left, middle - DEVICE.height / 2, DEVICE.width, DEVICE.height, text)
    }
    if (i > 0) {
      // Joins this device to the previous one across the 10 mm between them. Both ends lie on
      // `middle`, the height at which the ordinary devices are centred.
      const start = leftOf(i - 1) + DEVICE.width
      sheet.line(start, middle, left, middle, SOLID)
      const cord = { h: 1.5, color: INK.gray, anchor: 'middle' } as const
      sheet.text((start + left) / 2, middle - 1.2, 'патч-корд', cord)
    }
  })
  sheet.line(SOURCES.line, middle, leftOf(0), middle, SOLID)
  arrowHead(sheet, leftOf(0), middle, 'right', INK_LV)
  source(sheet, middle, 'Интернет', 'от провайдера')

  const from = LAST_DEVICE.left + LAST_DEVICE.width
  rows.rj45.forEach((point, i) => {
    // `rowLayout` gives one y for each network point in the same order, so the index always
    // exists.
    const y = layout.rj45[i]!
    junction(sheet, from, y, INK_LV, 0.4)
    endpointLine(scheme, from, y, point, utp)
  })
}

function drawTv(scheme: Scheme): void {
  const { sheet, lv, rows, layout } = scheme
  const [first] = rows.tv
  if (!first) return

  const { top, middle, height } = spanOf(layout.tv, layout.pitch)
  if (lv.tvSplitter > 0) {
    // As with the network's last device, the splitter stretches along its rows; here the least
    // height is 12.
    const reach = Math.max(height, 12)
    const start = Math.min(top, middle - reach / 2)
    const outputs = pluralRu(lv.tvSplitter, 'выход', 'выхода', 'выходов')
    const text = {
      position: 'A3',
      title: `Делитель ${lv.tvSplitter}`,
      subtitle: `ТВ, ${outputs}`,
    }
    device(sheet, LAST_DEVICE.left, start, LAST_DEVICE.width, reach, text)
    sheet.line(SOURCES.line, middle, LAST_DEVICE.left, middle, COAX)
    arrowHead(sheet, LAST_DEVICE.left, middle, 'right', INK_LV)
    const from = LAST_DEVICE.left + LAST_DEVICE.width
    rows.tv.forEach((point, i) => {
      const y = layout.tv[i]!
      junction(sheet, from, y, INK_LV, 0.4)
      endpointLine(scheme, from, y, point, 'RG-6', COAX)
    })
  } else {
    // Without a splitter the cable passes straight through. This branch draws the first TV point
    // only, so it relies on the plan having a splitter wherever there are more.
    const y = layout.tv[0]!
    // The run is drawn in three pieces: up to the panel, across it, and on to the wall. The
    // junction marks where it leaves the panel.
    sheet.line(SOURCES.line, y, PANEL_X.left, y, COAX)
    junction(sheet, PANEL_X.right, y, INK_LV, 0.4)
    const through = (PANEL_X.left + PANEL_X.right) / 2
    sheet.text(through, y - 1.2, 'транзитом, F-разъём', { ...NOTE, anchor: 'middle' })
    sheet.line(PANEL_X.left, y, PANEL_X.right, y, COAX)
    endpointLine(scheme, PANEL_X.right, y, first, 'RG-6', COAX)
  }
  source(sheet, middle, 'ТВ', 'антенна / кабельное')
}

function drawPowerSockets({ sheet, lv, layout: { socketsTop: top } }: Scheme): void {
  const { powerSockets, router, switchPorts } = lv
  if (powerSockets === 0) return

  // Names what the sockets feed, such as «питание роутера и коммутатора». With neither device the
  // joined string is empty, and `||` falls back to the general wording.
  const fed = [...(router ? ['роутера'] : []), ...(switchPorts > 0 ? ['коммутатора'] : [])]
  const left = 104
  // Half of the box's height of 10, so the mains line enters at its middle.
  const y = top + 5
  device(sheet, left, top, 66, 10, {
    position: 'XS1',
    title: `Розетки 230 В — ${powerSockets} шт.`,
    subtitle: `питание ${fed.join(' и ') || 'оборудования щита'}`,
  })
  sheet.line(SOURCES.line, y, left, y, MAIN)
  arrowHead(sheet, left, y, 'right')
  source(sheet, y, '~230 В', 'от щита ЩР')
}

/** They are joined to the line at the entrance door, and pass below the panel. */
function drawIntercoms(scheme: Scheme): void {
  const { sheet, rows, layout, utp } = scheme
  rows.intercom.forEach((point, i) => {
    // These rows lie below the panel's sockets in `layout`, which lets the lines run from 58 to
    // the wall without crossing the panel. The source is named once, beside the first of them.
    const y = layout.intercom[i]!
    if (i === 0) source(sheet, y, 'Домофон', 'от вызывной панели')
    endpointLine(scheme, 58, y, point, `${utp}, ≈3 м — не через щит`)
  })
}
