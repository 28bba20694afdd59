// Archiving a project, or returning it to work.

import * as v from 'valibot'

export const UpdateProjectBody = v.object({ archived: v.boolean() })
export type UpdateProjectBody = v.InferOutput<typeof UpdateProjectBody>
