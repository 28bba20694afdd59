// The button that deletes a project with all that belongs to it. Only the foreman has it, for archived
// projects too.

import { storage } from '@crew/data/app'
import { deleteProject } from '@crew/data/mutations/projects'
import { useAuth } from '@crew/data/react/auth'
import { useRouter } from 'expo-router'
import { DeleteButton } from '../ui/delete-button'

interface Props {
  projectId: string
  title: string
  /** What goes with it. */
  message: string
  compact?: boolean
  /** Before the screen of the deleted project closes. */
  onDeleted?: () => void
}

export function DeleteProject({ projectId, title, onDeleted, ...props }: Props) {
  const router = useRouter()
  const { brigade } = useAuth()
  if (brigade?.role !== 'foreman') return null

  function remove() {
    deleteProject(storage().db, projectId)
    onDeleted?.()
    router.dismissTo('/projects')
  }

  return (
    <DeleteButton {...props} title={title} question={`${title}?`} allowReadOnly onDelete={remove} />
  )
}
