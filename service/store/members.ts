// Who belongs to a brigade and which of its projects they may see.

import type { Role } from '@crew/domain/records/account'
import type { Member } from './model.ts'
import type { Store } from './store.ts'

interface Rights {
  role: Role
  allProjects: boolean
  projectIds: string[]
}

export function memberId(brigadeId: string, userId: string): string {
  return `${brigadeId}/${userId}`
}

export function seesProject(member: Rights, projectId: string): boolean {
  return member.role === 'foreman' || member.allProjects || member.projectIds.includes(projectId)
}

/** Adds the user to the brigade or changes their rights. */
export function saveMember(
  store: Store,
  brigadeId: string,
  userId: string,
  { role, allProjects, projectIds }: Rights,
): void {
  const id = memberId(brigadeId, userId)
  const old = store.get('member', id)
  const rights = { role, allProjects, projectIds }
  const same = old && !old.left && rightsText(old) === rightsText(rights)
  if (old?.left) store.remove('member', id) // whoever comes back joins as the latest

  const access = (old?.access ?? 0) + (same ? 0 : 1)
  store.put('member', { id, brigadeId, userId, ...rights, access, left: false })
}

function rightsText({ role, allProjects, projectIds }: Rights): string {
  return JSON.stringify([role, allProjects, projectIds.toSorted()])
}

/** Lets a master see the project that they have just made. Their phone has it already. */
export function addOwnProject(store: Store, member: Member, projectId: string): void {
  if (seesProject(member, projectId)) return
  store.put('member', { ...member, projectIds: [...member.projectIds, projectId] })
}
