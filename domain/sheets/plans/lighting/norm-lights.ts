// Lights and switches that a technical plan counts by norm, and that nobody has placed yet.

import type { Room } from '../../../records/room.ts'
import { ceilingLights } from '../../../room/ceiling.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { drawCeilingNorm } from '../../base/plan-symbols.ts'
import type { SheetRoom } from '../flat-blocks.ts'
import type { DrawContext, RoomMark } from '../theme.ts'

/** Ceiling lights of the room that still lack a place. */
export function ceilingNormLights(
  plan: Pick<TechPlan, 'electrical'> | null,
  roomId: string,
): number {
  const room = plan?.electrical.rooms.find((room) => room.roomId === roomId)
  return room ? Math.max(0, room.lights - room.lightsPlaced) : 0
}

/** The mark that says it in the room. Where it found a place, its id is among the sheet's used keys. */
export function ceilingNormMark(
  roomId: string,
  text: string,
  { used }: Pick<DrawContext, 'used'>,
): RoomMark {
  const id = ceilingNormMarkId(roomId)
  return {
    id,
    text,
    draw: (sheet, x, y) => {
      drawCeilingNorm(sheet, x, y)
      used.add(id)
    },
    legend: 'ceiling',
  }
}

export function ceilingNormMarkId(roomId: string): string {
  return `${roomId}:ceiling`
}

export function hasCeilingLights(room: Room): boolean {
  return ceilingLights(room).length > 0
}

/** "Кухня — 2" for each room whose switches hang nowhere yet. */
export function normSwitches(
  { electrical }: Pick<TechPlan, 'electrical'>,
  rooms: readonly SheetRoom[],
): string[] {
  const withSwitches = new Set(
    rooms
      .filter(({ room }) => room.elements?.some(({ type }) => type === 'switch'))
      .map(({ id }) => id),
  )
  return electrical.rooms
    .filter(({ roomId, switches }) => switches > 0 && !withSwitches.has(roomId))
    .map(({ name, switches }) => `${name} — ${switches}`)
}

/** What the boxes in corridors are for, with the groups that have one. */
export function branchBoxNote({ groups, wiring }: Pick<TechPlan, 'groups' | 'wiring'>): string {
  const keys = new Set(wiring?.boxes.filter(({ branch }) => branch).map(({ groupKey }) => groupKey))
  const numbers = groups.filter(({ key }) => keys.has(key)).map(({ number }) => number)
  const list = numbers.sort((a, b) => a - b).map((number) => `гр.${number}`)
  return `Ответвительная коробка ${list.join(', ')} в коридоре — тем же знаком, на стене 150–200 мм ниже потолка, без выключателя: от щита — к ней, от неё — кабели в помещения группы.`
}
