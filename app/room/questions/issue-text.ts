// A question about a room as it reads on the room's own screen: without the room's name.

import { capitalize } from '@crew/domain/language/words'
import type { Room } from '@crew/domain/records/room'
import type { RoomIssue } from '@crew/domain/room/issues'

export function issueText({ message }: RoomIssue, { name }: Room): string {
  const lead = [`${name}, `, `${name}: `].find((start) => message.startsWith(start)) ?? ''
  return capitalize(message.slice(lead.length))
}
