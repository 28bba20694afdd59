// The first steps of a new brigade: which are done, and whether the checklist still stands.
// The phone counts the steps done on site from its own records; the sample project never counts.

import { type OnboardingStep, OnboardingStepId } from '../records/onboarding.ts'
import type { Room } from '../records/room.ts'
import { solveRoom } from '../room/solver.ts'

export const ONBOARDING_STEPS = OnboardingStepId.options

/** Inviting masters is for a foreman who has a team. */
export const REQUIRED_ONBOARDING_STEPS = ONBOARDING_STEPS.filter((id) => id !== 'team')

/** The steps that the phone counts from its own records. */
export const FIELD_ONBOARDING_STEPS = ['project', 'measure', 'photos'] as const
export type FieldOnboardingStep = (typeof FIELD_ONBOARDING_STEPS)[number]

export interface OnboardingProgress {
  done: number
  total: number
  complete: boolean
}

export interface FieldRecords {
  projects: readonly { id: string; sample?: boolean | undefined }[]
  rooms: readonly { projectId: string; room: Room }[]
  photos: readonly {
    projectId: string
    roomId?: string | undefined
    wallId?: string | undefined
    reportId?: string | undefined
  }[]
}

export function onboardingSteps(done: Record<OnboardingStepId, boolean>): OnboardingStep[] {
  return ONBOARDING_STEPS.map((id) => ({ id, done: done[id] }))
}

export function onboardingProgress(steps: readonly OnboardingStep[]): OnboardingProgress {
  const total = REQUIRED_ONBOARDING_STEPS.length
  const done = REQUIRED_ONBOARDING_STEPS.filter(
    (id) => steps.find((step) => step.id === id)?.done,
  ).length
  return { done, total, complete: done === total }
}

export function showOnboarding(state: {
  steps: readonly OnboardingStep[]
  dismissed: boolean
}): boolean {
  return !state.dismissed && !onboardingProgress(state.steps).complete
}

/** A room whose outline is certain, so that its plan can be drawn. */
export function roomMeasured(room: Room): boolean {
  return room.walls.length >= 3 && solveRoom(room).status === 'ok'
}

export function fieldOnboardingSteps({
  projects,
  rooms,
  photos,
}: FieldRecords): Record<FieldOnboardingStep, boolean> {
  const real = new Set(projects.filter(({ sample }) => !sample).map(({ id }) => id))

  return {
    project: real.size > 0,
    measure: rooms.some(({ projectId, room }) => real.has(projectId) && roomMeasured(room)),
    photos: photos.some(
      ({ projectId, roomId, wallId, reportId }) =>
        real.has(projectId) && !!roomId && !!wallId && !reportId,
    ),
  }
}
