// The outlet of each appliance that has a power line of its own: how high it stands, and why.
// Millimetres above the floor, on a wall of the given height.

import type { DedicatedLine, Room } from '../../records/room.ts'

interface LineOutlet {
  z: number | ((wallHeight: number) => number)
  /** For the crew, in Russian. */
  reason: string
}

const LINE_OUTLETS: Record<DedicatedLine, LineOutlet> = {
  stove: {
    z: 600,
    reason: 'Линия под варочную панель или электроплиту: кабель 3×6, автомат C32 (СП 256 п. 10.2)',
  },
  oven: { z: 300, reason: 'Линия под духовой шкаф — в соседнем модуле, 300 мм от пола' },
  dishwasher: {
    z: 300,
    reason: 'Линия под посудомоечную машину — рядом с мойкой, 300 мм от пола',
  },
  washer: {
    z: 1000,
    reason:
      'Линия под стиральную машину, 1000 мм от пола — в зоне 3, не ближе 0,6 м от ванны и душа',
  },
  boiler: {
    z: (height) => Math.min(height - 250, 2100),
    reason: 'Линия под водонагреватель — сбоку от бака, под потолком',
  },
  aircon: {
    z: (height) => Math.max(1800, height - 300),
    reason: 'Линия под кондиционер — у окна, под потолком',
  },
  warm_floor: {
    z: 900,
    reason: 'Терморегулятор тёплого пола — у выключателя, 900 мм от пола',
  },
  dryer: { z: 1000, reason: 'Линия под сушильную машину — рядом со стиральной' },
  hood: {
    z: (height) => Math.min(2000, height - 300),
    reason: 'Линия под вытяжку — над плитой',
  },
  flow_heater: {
    z: 1300,
    reason:
      'Линия проточного водонагревателя: вывод кабеля без розетки, 3×4 и C32 (8 кВт — 3×6 и C40), дифавтомат 30 мА',
  },
  gas_boiler: {
    z: 1200,
    reason: 'Линия газового котла: 3×1,5, C10, дифавтомат 30 мА — через стабилизатор и ИБП',
  },
  leak_controller: {
    z: 1200,
    reason:
      'Линия контроллера защиты от протечек: ИБП на DIN-рейке — рядом со сантехшкафом, вне мокрой ниши',
  },
}

export function lineZ(line: DedicatedLine, wallHeight: number): number {
  const { z } = LINE_OUTLETS[line]
  return typeof z === 'number' ? z : z(wallHeight)
}

export function lineReason(line: DedicatedLine): string {
  return LINE_OUTLETS[line].reason
}

/** Whether the outlet is on the room's walls already. */
export function hasOutlet({ elements = [] }: Room, line: DedicatedLine): boolean {
  return elements.some(({ dedicatedLine }) => dedicatedLine === line)
}
