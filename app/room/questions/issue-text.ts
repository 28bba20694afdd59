// A question about a room as it reads on the room's own screen: without the room's name.

import { capitalize } from '@crew/domain/estimate/text'
import type { Room, RoomIssue } from '@crew/domain/rooms'

export function issueText({ message }: RoomIssue, { name }: Room): string {
  const lead = [`${name}, `, `${name}: `].find((start) => message.startsWith(start)) ?? ''
  return capitalize(message.slice(lead.length))
}
