// Which projects a user could not see at some time: what was done there meanwhile may be lost. `hidden`
// holds "USER PROJECT" for each.

import { memberId, seesProject } from '@crew/service/store/members'
import type { Member } from '@crew/service/store/model'
import type { Store } from '@crew/service/store/store'
import type { DirectService } from '@crew/service/testing/direct-service'

interface Office {
  service: DirectService
}

export function noteHidden(
  { service, hidden }: Office & { hidden: Set<string> },
  brigadeId: string,
  phone: string,
): void {
  const { store } = service.context
  const member = memberOf(store, brigadeId, phone)
  if (!member) return
  for (const { change, projectId } of store.find('record', 'brigadeId', brigadeId)) {
    const isHidden = change.entity === 'project' && !seesProject(member, projectId)
    if (isHidden) hidden.add(`${member.userId} ${projectId}`)
  }
}

/** Whether the user can't see the project, or couldn't at some time. */
export function wasHidden(
  { service, hidden }: Office & { hidden: ReadonlySet<string> },
  brigadeId: string,
  phone: string,
  projectId: string,
): boolean {
  const member = memberOf(service.context.store, brigadeId, phone)
  if (!member || !seesProject(member, projectId)) return true
  return hidden.has(`${member.userId} ${projectId}`)
}

function memberOf(store: Store, brigadeId: string, phone: string): Member | undefined {
  const user = store.all('user').find((one) => one.phone === phone)
  return user && store.get('member', memberId(brigadeId, user.id))
}
