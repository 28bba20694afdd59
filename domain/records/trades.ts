// The trades of a crew, and the finest class of work that a master takes on in each.

import * as v from 'valibot'
import { Segment } from './segments.ts'

/** In the order in which trades are shown and counted. */
export const Trade = v.picklist([
  'helper',
  'demolition',
  'plasterer',
  'painter',
  'tiler',
  'drywall',
  'electrician',
  'plumber',
  'welder',
  'floorer',
  'carpenter',
  'external',
])
export type Trade = v.InferOutput<typeof Trade>

export const MemberTrade = v.object({ trade: Trade, level: Segment })
export type MemberTrade = v.InferOutput<typeof MemberTrade>

export const MemberTrades = v.pipe(
  v.array(MemberTrade),
  v.maxLength(Trade.options.length),
  v.check(
    (trades) => new Set(trades.map(({ trade }) => trade)).size === trades.length,
    'Специальность указана дважды.',
  ),
)
export type MemberTrades = v.InferOutput<typeof MemberTrades>
