// What rooms and their outlines are called on the screens.

import type { RoomKind } from '@crew/domain/records/room'
import type { SolveStatus } from '@crew/domain/room/solver'
import type { ToneName } from '../theme'
import type { Option } from './option'

/** The kinds that a form offers. Older rooms may also be a toilet, which no form offers. */
export const ROOM_KINDS: readonly Option<RoomKind>[] = [
  { value: 'kitchen', label: 'Кухня' },
  { value: 'bathroom', label: 'Санузел' },
  { value: 'bedroom', label: 'Спальня' },
  { value: 'living', label: 'Гостиная' },
  { value: 'corridor', label: 'Коридор' },
  { value: 'hall', label: 'Прихожая' },
  { value: 'balcony', label: 'Балкон' },
  { value: 'other', label: 'Другое' },
]

export function roomKindLabel(kind: RoomKind | undefined): string | undefined {
  if (kind === 'toilet') return 'Туалет'
  return ROOM_KINDS.find((option) => option.value === kind)?.label
}

/** How far a room's outline could be drawn. */
export const SOLVE_STATUS_LABELS: Record<SolveStatus, { text: string; tone: ToneName }> = {
  ok: { text: 'Контур построен', tone: 'ok' },
  approximate: { text: 'Контур приблизительный', tone: 'warning' },
  inconsistent: { text: 'Замеры не сходятся', tone: 'error' },
  underdetermined: { text: 'Не хватает замеров', tone: 'warning' },
  invalid: { text: 'Контур не построить', tone: 'error' },
}
