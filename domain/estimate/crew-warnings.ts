// Where the brigade falls short of its own timeline: nobody of a trade, nobody fine enough for
// the highest class of its works, or fewer of them than the timeline counts on.

import { capitalize, pluralRu } from '../language/words.ts'
import type { Segment } from '../records/segments.ts'
import type { Crew } from '../records/timeline.ts'
import type { Trade } from '../records/trades.ts'
import { maxSegment, SEGMENT_LABELS } from './segments.ts'
import {
  canWork,
  memberLevel,
  memberTitle,
  TRADE_FORMS,
  TRADES,
  type TradeMember,
} from './trades.ts'

export function crewWarnings(
  works: readonly { trade: Trade; segment: Segment }[],
  crew: Crew,
  members: readonly TradeMember[],
): string[] {
  return TRADES.flatMap((trade) => {
    const highest = maxSegment(works.filter((work) => work.trade === trade).map(segmentOf))
    if (trade === 'helper' || highest === null) return []
    const warning = tradeWarning(trade, highest, crew[trade] ?? 1, members)
    return warning === null ? [] : [warning]
  })
}

function segmentOf({ segment }: { segment: Segment }): Segment {
  return segment
}

function tradeWarning(
  trade: Trade,
  segment: Segment,
  people: number,
  members: readonly TradeMember[],
): string | null {
  const { gen, genPlural } = TRADE_FORMS[trade]
  const level = SEGMENT_LABELS[segment]
  const levels = members.flatMap((member) => {
    const own = memberLevel(member.trades, trade)
    return own === null ? [] : [`${memberTitle(member)} — «${SEGMENT_LABELS[own]}»`]
  })
  const qualified = members.filter(({ trades }) => canWork(trades, trade, segment)).length

  if (levels.length === 0) {
    return `В бригаде нет ${gen} — срок посчитан как для ${mastersGenitive(people)}`
  }
  if (qualified === 0) {
    return (
      `В бригаде нет ${gen} уровня «${level}» (есть: ${levels.join(', ')}). ` +
      'Может повлиять на скорость и качество'
    )
  }
  if (qualified < people) {
    return (
      `${capitalize(genPlural)} уровня «${level}» в бригаде ${qualified}, ` +
      `а в сроке указано ${people}`
    )
  }
  return null
}

function mastersGenitive(people: number): string {
  if (people === 1) return 'одного мастера'
  return `${people} ${pluralRu(people, 'мастера', 'мастеров', 'мастеров')}`
}
