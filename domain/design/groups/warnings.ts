// What a master should mend in the circuit groups: a breaker too high for its cable, sockets and wet
// rooms without residual-current protection, overfull groups, and lines that lose voltage.

import { roundTo } from '../../estimate/money.ts'
import { formatNumberRu, pluralRu } from '../../language/words.ts'
import { CABLE_SECTION_LABELS, type CableSection } from '../../records/tech-plan.ts'
import { MAX_BREAKER_FOR_CABLE } from './breakers.ts'
import type { CircuitGroup } from './circuit-group.ts'
import { SOCKETS_PER_GROUP } from './drafts.ts'

/** The longest run of a dedicated line; its appliance draws the line's full current. */
const MAX_LINE_M: Record<CableSection, number> = {
  '3x1.5': 50,
  '3x2.5': 50,
  '3x4': 55,
  '3x6': 60,
}
/** The longest run of any other group. */
const MAX_GROUP_M = 100

/** `reach` holds the metres from the panel to a group's farthest point, by its key. */
export function groupWarnings(
  groups: readonly CircuitGroup[],
  reach?: ReadonlyMap<string, number>,
): string[] {
  return groups.flatMap((group) => {
    const title = `Группа ${group.number} «${group.label}»`
    return [
      breakerWarning(group),
      protectionWarning(group),
      crowdWarning(group),
      lengthWarning(group, reach?.get(group.key)),
    ].flatMap((warning) => (warning === null ? [] : [`${title}: ${warning}`]))
  })
}

function breakerWarning({ breaker, cable }: CircuitGroup): string | null {
  const max = MAX_BREAKER_FOR_CABLE[cable]
  if (breaker.amps <= max) return null
  return `на кабель ${CABLE_SECTION_LABELS[cable]} мм² — автомат не больше ${max} А (ПУЭ табл. 1.3.4)`
}

function protectionWarning({ kind, wet, protection }: CircuitGroup): string | null {
  if (protection !== 'none') return null
  if (kind === 'sockets') {
    return 'розетки без УЗО — нужно УЗО или дифавтомат 30 мА (ПУЭ 7.1.79)'
  }
  return wet ? 'мокрая зона без УЗО — нужно УЗО или дифавтомат (ПУЭ 7.1.88)' : null
}

/** Only the crew's own doing: groups made by rule are never this full. */
function crowdWarning({ kind, edited, points }: CircuitGroup): string | null {
  if (kind !== 'sockets' || !edited || points <= SOCKETS_PER_GROUP) return null
  const sockets = `${points} ${pluralRu(points, 'гнездо', 'гнезда', 'гнёзд')}`
  return `${sockets} — обычно не больше ${SOCKETS_PER_GROUP} на группу`
}

function lengthWarning(
  { kind, cable, lengthM }: CircuitGroup,
  reach: number | undefined,
): string | null {
  const routed = reach !== undefined && Number.isFinite(reach)
  const length = routed ? roundTo(reach, 1) : lengthM
  if (length <= (kind === 'line' ? MAX_LINE_M[cable] : MAX_GROUP_M)) return null

  const metres = `около ${formatNumberRu(length)} м`
  const what =
    routed && kind !== 'line' ? `до дальней точки ${metres} по трассе` : `линия ${metres}`
  return `${what} — проверьте потерю напряжения или возьмите сечение больше`
}
