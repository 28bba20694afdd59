// Which elements that the AI saw on photos are still questions to the crew.
// An element of the same kind that already stands on the wall answers one suggestion of each photo,
// the surest first.

import type { PhotoSuggestion } from '../records/photo-ai.ts'
import type { Room, WallElement } from '../records/room.ts'
import { isComplete, type RoomAnalysis } from './analysis.ts'
import { ELEMENT_ACCUSATIVES, ELEMENT_NAMES } from './element-names.ts'
import { bySeverity, type RoomIssue, wallNumber } from './issues.ts'
import { groupBy } from './lists.ts'
import { PLUMBING_FIXTURES, RISER_MEDIA } from './plumbing.ts'

export type SuggestionState = 'dismissed' | 'accepted' | 'covered' | 'open'

/** From this confidence on, an open suggestion keeps the room incomplete. */
export const PHOTO_SUGGESTION_SURE = 0.5

/** The state of each suggestion by its id. Those on a wall that the room lacks have none. */
export function suggestionStates(
  room: Room,
  suggestions: readonly PhotoSuggestion[],
): Map<string, SuggestionState> {
  const states = new Map<string, SuggestionState>()
  const onWalls = suggestions.filter(({ wallId }) => wallNumber(room, wallId) > 0)
  for (const { id, status } of onWalls) if (status === 'dismissed') states.set(id, 'dismissed')

  const groups = groupBy(
    onWalls.filter(({ status }) => status !== 'dismissed'),
    (suggestion) =>
      JSON.stringify([suggestion.photoId, suggestion.wallId, suggestionKind(suggestion)]),
  )
  for (const group of groups.values()) {
    const present = (room.elements ?? []).filter(
      (element) =>
        element.wallId === group[0].wallId && suggestionKind(element) === suggestionKind(group[0]),
    )
    const likeliest = [...group].sort(
      (a, b) =>
        Number(b.status === 'accepted') - Number(a.status === 'accepted') ||
        Number(matchesRiser(b, present)) - Number(matchesRiser(a, present)) ||
        b.confidence - a.confidence,
    )
    likeliest.forEach(({ id, status }, i) => {
      states.set(id, status === 'accepted' ? status : i < present.length ? 'covered' : 'open')
    })
  }
  return states
}

/** One question for each kind of element on each wall, however many photos show it. */
export function photoSuggestionIssues(
  room: Room,
  suggestions: readonly PhotoSuggestion[],
): RoomIssue[] {
  const states = suggestionStates(room, suggestions)
  const open = suggestions.filter(({ id }) => states.get(id) === 'open')
  const groups = groupBy(open, (suggestion) =>
    JSON.stringify([
      suggestion.wallId,
      suggestionKind(suggestion),
      suggestion.type === 'riser' ? (suggestion.medium ?? '') : '',
    ]),
  )
  return [...groups.values()].map((group) => {
    const surest = group.reduce((best, next) => (next.confidence > best.confidence ? next : best))
    return {
      code: 'photo_suggestion',
      severity: surest.confidence >= PHOTO_SUGGESTION_SURE ? 'error' : 'warning',
      roomId: room.id,
      wallId: surest.wallId,
      suggestionId: surest.id,
      data: { confidence: surest.confidence },
      message:
        `${room.name}: на фото стены ${wallNumber(room, surest.wallId)} похоже на ` +
        `${suggestionAccusative(surest)}. ${suggestionQuestion(surest)}`,
    }
  })
}

/** The analysis with the open suggestions among its issues; the very same one without any. */
export function withPhotoSuggestions(
  analysis: RoomAnalysis,
  suggestions: readonly PhotoSuggestion[],
): RoomAnalysis {
  const added = photoSuggestionIssues(analysis.room, suggestions)
  if (added.length === 0) return analysis

  const issues = bySeverity([...analysis.issues, ...added])
  return { ...analysis, issues, complete: isComplete(issues) }
}

/** The element's type, for plumbing with its fixture. */
function suggestionKind({ type, fixture }: Pick<WallElement, 'type' | 'fixture'>): string {
  return type === 'plumbing' ? `plumbing:${fixture ?? 'sink'}` : type
}

/** Whether one of the wall's risers may be the suggested one. */
function matchesRiser({ type, medium }: PhotoSuggestion, present: readonly WallElement[]): boolean {
  return type === 'riser' && present.some((riser) => !riser.medium || riser.medium === medium)
}

function suggestionAccusative({ type, medium, fixture, installation }: PhotoSuggestion): string {
  if (type === 'riser' && medium) return RISER_MEDIA[medium].accusative
  if (type === 'plumbing' && fixture) {
    return PLUMBING_FIXTURES[fixture].accusative + (installation ? ' на инсталляции' : '')
  }
  return ELEMENT_ACCUSATIVES[type]
}

function suggestionQuestion({ type, medium, fixture, installation }: PhotoSuggestion): string {
  if (type === 'riser' && medium) return `Это ${RISER_MEDIA[medium].question}? Сколько от угла?`
  if (type === 'plumbing' && fixture) {
    const name = PLUMBING_FIXTURES[fixture].name + (installation ? ' на инсталляции' : '')
    return `Это ${name}? Сколько от угла?`
  }
  return `Это ${ELEMENT_NAMES[type]}? Какие размеры?`
}
