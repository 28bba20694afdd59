// The switches under /_dev, for tests and for whoever tries the app. The app never calls them.

import * as v from 'valibot'
import { forAnybody } from '../http/callers.ts'
import type { Route } from '../http/route.ts'
import { AiSwitches, ForcedPush, PullSwitch, Trouble } from '../switches.ts'
import { CodeQuery, lastCode, log, reset, state } from './state.ts'
import {
  Archiving,
  addPayout,
  archiveProject,
  changeMember,
  changePurchases,
  changeRate,
  changeWorks,
  finishSiteSteps,
  MemberChange,
  MemberRemoval,
  NewPayout,
  PurchasesChange,
  RateChange,
  Review,
  removeMember,
  reviewReport,
  SiteSteps,
  WorksChange,
} from './web-client.ts'

const anything = v.unknown()

export const DEV_ROUTES: readonly Route[] = [
  forAnybody('POST /reset', {}, reset),
  forAnybody('GET /code', { query: CodeQuery, answer: anything }, lastCode),
  forAnybody('GET /state', { answer: anything }, state),
  forAnybody('GET /log', { answer: anything }, log),

  forAnybody('POST /fail', { body: Trouble }, ({ context, body }) => {
    context.switches.trouble = body
  }),
  forAnybody('DELETE /fail', {}, ({ context }) => {
    context.switches.trouble = null
  }),
  forAnybody('POST /push', { body: ForcedPush }, ({ context, body }) => {
    context.switches.push = body.status === 'applied' ? null : body
  }),
  forAnybody('POST /pull', { body: PullSwitch }, ({ context, body }) => {
    context.switches.pullPageSize = body.pageSize
  }),
  forAnybody('POST /ai', { body: AiSwitches }, ({ context, body }) => {
    context.switches.ai = { ...context.switches.ai, ...body }
  }),

  forAnybody('POST /members', { body: MemberChange }, changeMember),
  forAnybody('DELETE /members', { body: MemberRemoval }, removeMember),
  forAnybody('POST /archive', { body: Archiving }, archiveProject),
  forAnybody('POST /review', { body: Review }, reviewReport),
  forAnybody('POST /works', { body: WorksChange }, changeWorks),
  forAnybody('POST /purchases', { body: PurchasesChange }, changePurchases),
  forAnybody('POST /pay', { body: RateChange }, changeRate),
  forAnybody('POST /payout', { body: NewPayout }, addPayout),
  forAnybody('POST /onboarding', { body: SiteSteps }, finishSiteSteps),
]
