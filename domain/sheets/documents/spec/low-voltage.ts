// What to buy for the low-voltage panel and its points, and for LED strips.

import type { LedPlan } from '../../../design/led.ts'
import { outputsText } from '../../../design/plumbing/texts.ts'
import { groupBy } from '../../../room/lists.ts'
import {
  LOW_VOLTAGE_CABLE_RESERVE_PCT,
  type LowVoltagePanelPlan,
} from '../../../techplan/low-voltage-panel.ts'
import { TECHPLAN_MATERIALS } from '../../../techplan/materials.ts'
import { modulesText, portsText } from '../counts.ts'
import { type MaterialTotals, wholeUp } from './materials.ts'
import type { SpecItem } from './rows.ts'

export function lowVoltageItems(lv: LowVoltagePanelPlan, totals: MaterialTotals): SpecItem[] {
  const { housing, reservePct, router, switchPorts, poe, patchPanel, tvSplitter, points } = lv
  const cat = `Cat${lv.cable.category}`
  const reserve = `с запасом ${LOW_VOLTAGE_CABLE_RESERVE_PCT} %`
  const pieces: [name: string, type: string, qty: number, note?: string][] = [
    [
      `Щит слаботочный (мультимедийный) на ${modulesText(housing)}`,
      `ЩС, ${housing} мод.`,
      wholeUp(totals.get(TECHPLAN_MATERIALS.lvBox.key)),
      `резерв ${reservePct} %`,
    ],
    ['Роутер Wi-Fi', 'A1', router ? 1 : 0, 'от провайдера или заказчика'],
    [
      `Коммутатор на ${portsText(switchPorts)}${poe ? ' с PoE' : ''}`,
      'A2',
      switchPorts > 0 ? 1 : 0,
    ],
    [`Патч-панель на ${portsText(patchPanel)} RJ45`, 'X1', patchPanel > 0 ? 1 : 0],
    [`Делитель ТВ на ${outputsText(tvSplitter)}`, 'A3', tvSplitter > 0 ? 1 : 0],
    ['Розетка 230 В на DIN-рейку', 'XS1', lv.powerSockets, 'питание оборудования щита'],
    [`Розетка компьютерная RJ45 ${cat}, скрытой установки`, '', points.internet],
    ['Розетка телевизионная оконечная', '', points.tv],
    ['Вывод UTP под точку доступа Wi-Fi (PoE)', '', points.wifi, 'точка — поставка заказчика'],
    ['Вывод UTP под камеру (PoE)', '', points.camera, 'камера — поставка заказчика'],
    ['Вывод под трубку домофона', '', points.intercom, 'от вызывной панели'],
    ['Слаботочная розетка', '', points.other],
  ]
  return [
    ...pieces.map(([name, type, qty, note = '']) => ({ name, type, unit: 'шт', qty, note })),
    {
      name: `Кабель витая пара U/UTP ${cat}, 4 пары`,
      type: `UTP ${cat}`,
      unit: 'м',
      qty: lv.cable.utpM,
      note: reserve,
    },
    {
      name: 'Кабель коаксиальный телевизионный, 75 Ом',
      type: 'RG-6',
      unit: 'м',
      qty: lv.cable.coaxM,
      note: reserve,
    },
  ]
}

export function ledItems({ voltage, drivers }: LedPlan, totals: MaterialTotals): SpecItem[] {
  const sizes = [...groupBy(drivers, ({ watts }) => watts)].sort(([a], [b]) => a - b)
  const strip = { type: '', unit: 'м', note: 'с запасом 5 %' }
  return [
    {
      ...strip,
      name: `Лента светодиодная ${voltage} В`,
      qty: wholeUp(totals.get(TECHPLAN_MATERIALS.ledStrip.key)),
    },
    {
      ...strip,
      name: 'Профиль алюминиевый для LED-ленты с рассеивателем',
      qty: wholeUp(totals.get(TECHPLAN_MATERIALS.ledProfile.key)),
    },
    ...sizes.map(([watts, { length }]) => ({
      name: `Блок питания для LED-ленты ${voltage} В, ${watts} Вт`,
      type: '',
      unit: 'шт',
      qty: length,
      note: 'в доступном месте',
    })),
  ]
}
