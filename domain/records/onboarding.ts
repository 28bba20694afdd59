// The first steps of a new brigade, and the sample project.

import * as v from 'valibot'

/** In the order in which the checklist shows them. */
export const OnboardingStepId = v.picklist([
  'project',
  'measure',
  'photos',
  'catalog',
  'draft',
  'send',
  'team',
])
export type OnboardingStepId = v.InferOutput<typeof OnboardingStepId>

export const OnboardingStep = v.object({ id: OnboardingStepId, done: v.boolean() })
export type OnboardingStep = v.InferOutput<typeof OnboardingStep>

export const OnboardingResponse = v.object({
  steps: v.array(OnboardingStep),
  dismissed: v.boolean(),
  /** The project to which the service ties the steps. */
  projectId: v.nullable(v.string()),
})
export type OnboardingResponse = v.InferOutput<typeof OnboardingResponse>

export const SampleResponse = v.object({ projectId: v.string() })
export type SampleResponse = v.InferOutput<typeof SampleResponse>
