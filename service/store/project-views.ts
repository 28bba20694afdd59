// What the brigade's web client has set for a project.

import type { ProjectView } from './model.ts'
import type { Store } from './store.ts'

export function projectView(store: Store, projectId: string): ProjectView {
  return (
    store.get('projectView', projectId) ?? {
      id: projectId,
      hiddenLines: [],
      secondEstimate: false,
      buyer: 'brigade',
      prices: true,
      marks: [],
    }
  )
}
