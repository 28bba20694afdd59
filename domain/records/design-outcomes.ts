// Which proposals of a designer's project a user applied to a room, and which they passed over.

import * as v from 'valibot'
import { DesignConfidence } from './design-readings.ts'
import { textBetween, textUpTo } from './fields.ts'

/** The parts of a room's finish that a design can change. */
export const DesignField = v.picklist([
  'segment',
  'walls',
  'wallsZone',
  'apron',
  'accent',
  'floor',
  'ceiling',
])
export type DesignField = v.InferOutput<typeof DesignField>

/** The longest texts of an outcome. */
export const DESIGN_OUTCOME_MAX = { change: 40, option: 60, after: 200 }

export const DesignOutcome = v.object({
  /** The id of the proposal. */
  change: textUpTo(DESIGN_OUTCOME_MAX.change),
  field: DesignField,
  /** The id of the applied option. */
  option: v.nullable(textUpTo(DESIGN_OUTCOME_MAX.option)),
  confidence: DesignConfidence,
  /** What was proposed, as the user read it. */
  after: textUpTo(DESIGN_OUTCOME_MAX.after),
  /** An option was chosen before the user looked. */
  defaultOn: v.boolean(),
})
export type DesignOutcome = v.InferOutput<typeof DesignOutcome>

const Outcomes = v.pipe(v.array(DesignOutcome), v.maxLength(60))

export const DesignAppliedBody = v.object({
  roomId: textBetween(1, 100),
  applied: Outcomes,
  dismissed: Outcomes,
})
export type DesignAppliedBody = v.InferOutput<typeof DesignAppliedBody>
