/*
 * Checks when the checklist is complete or hidden, and which records from the site count as a done
 * step. The first part starts from a state with everything done and switches single steps off; the
 * second builds small sets of projects, rooms and photos.
 */
import { describe, expect, it } from 'vitest'
import { roomOf } from '../room/test-rooms.ts'
import {
  fieldOnboardingSteps,
  onboardingProgress,
  onboardingSteps,
  showOnboarding,
} from './onboarding.ts'

const ALL = {
  project: true,
  measure: true,
  photos: true,
  catalog: true,
  draft: true,
  send: true,
  team: true,
}

describe('the checklist', () => {
  it('stands until the required steps are done or it is dismissed', () => {
    // The team step isn't required, so the total is 6 of the 7 steps.
    const withoutTeam = onboardingSteps({ ...ALL, team: false })
    expect(onboardingProgress(withoutTeam)).toEqual({ done: 6, total: 6, complete: true })
    expect(showOnboarding({ steps: withoutTeam, dismissed: false })).toBe(false)

    const withoutPrices = onboardingSteps({ ...ALL, catalog: false })
    expect(onboardingProgress(withoutPrices)).toEqual({ done: 5, total: 6, complete: false })
    expect(showOnboarding({ steps: withoutPrices, dismissed: false })).toBe(true)
    expect(showOnboarding({ steps: withoutPrices, dismissed: true })).toBe(false)
    // Steps missing from the list count as not done, so an empty list still shows the checklist.
    expect(showOnboarding({ steps: [], dismissed: false })).toBe(true)
  })
})

describe('fieldOnboardingSteps', () => {
  const square = roomOf([3000, 3000, 3000, 3000])
  // Has both a room and a wall and no report, which is what the photo step asks for.
  const wallPhoto = { projectId: 'p', roomId: square.id, wallId: 'w0' }

  it('counts measured rooms and wall photos of real projects', () => {
    const records = {
      projects: [{ id: 'p' }],
      rooms: [{ projectId: 'p', room: square }],
      photos: [wallPhoto],
    }
    expect(fieldOnboardingSteps(records)).toEqual({ project: true, measure: true, photos: true })
    // With its only project a sample, the same room and photo count for nothing.
    expect(fieldOnboardingSteps({ ...records, projects: [{ id: 'p', sample: true }] })).toEqual({
      project: false,
      measure: false,
      photos: false,
    })
  })

  it('counts neither doubtful rooms nor other photos', () => {
    // The walls become 3000, 3200, 3400 and 3600 mm, so opposite sides differ by 400 mm. The other
    // room below keeps two walls, fewer than the three required.
    const crooked = {
      ...square,
      walls: square.walls.map((wall, i) => ({ ...wall, length: 3000 + i * 200 })),
    }
    const steps = fieldOnboardingSteps({
      projects: [{ id: 'p' }],
      rooms: [
        { projectId: 'p', room: crooked },
        { projectId: 'p', room: { ...square, walls: square.walls.slice(2) } },
      ],
      photos: [
        { ...wallPhoto, reportId: 'day' },
        { projectId: 'p', roomId: 'r' },
      ],
    })
    expect(steps).toEqual({ project: true, measure: false, photos: false })
  })
})
