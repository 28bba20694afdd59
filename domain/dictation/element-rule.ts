// The rule for things on a wall: windows, doors, radiators, pipes, sockets, plumbing. Decides on
// which wall a thing stands.

import { isCenteredType } from '../room/kinds.ts'
import { readAttribute } from './attributes.ts'
import { type DictationSizes, type ElementCommand, TECHPOINT_NOT_DICTATED } from './commands.ts'
import type { ElementDraft } from './element-draft.ts'
import { readLead, readOrder } from './element-lead.ts'
import { readSizes } from './element-sizes.ts'
import { readElementWall } from './element-wall.ts'
import { isLandmark, isMissing, readLandmark } from './landmarks.ts'
import { type Reader, WALL_NOT_NAMED } from './reader.ts'

/** Ends of nouns in the plural that a bare "вторая" may go on with: "две двери, первая 80 …". */
const SEVERAL = /(?:[ыи]|ок|ей)$/

/** "на стене 2 двойная розетка 30 от угла высота 30" */
export function element(r: Reader): boolean {
  const start = r.pos
  const wall = readElementWall(r)
  readLandmark(r)
  const { isNew, ...order } = readOrder(r)
  const lead = isLandmark(r) ? undefined : readLead(r)
  if (!lead || isMissing(r)) return r.decline(start)

  r.beginRow(SEVERAL.test(r.word(-1) ?? '') ? 'things' : 'walls')

  const draft: ElementDraft = { ...order, ...lead, sizes: new Map() }
  if (wall !== undefined) draft.wall = wall
  if (draft.type === 'radiator' && isNew) draft.radiatorWork = 'new'

  // Separators that lead to no further attribute stay outside the statement.
  let end = r.pos
  do {
    end = r.pos
    while (r.takeSeparator()) {}
  } while (readAttribute(r, draft))
  r.pos = end

  finishElement(r, start, draft)
  return true
}

function finishElement(r: Reader, start: number, draft: ElementDraft): void {
  const text = r.textFrom(start)
  const { type } = draft
  const namesWall = typeof draft.wall === 'number'

  if (type === 'lowvoltage' || type === 'led') {
    if (!namesWall) r.acceptRef()
    r.problems.push({ text, message: TECHPOINT_NOT_DICTATED })
    return
  }

  // A socket on the wall of the last length would be a guess: the AI is asked instead.
  const onReference = draft.wall === undefined && r.isUnderReference && !r.wallUnclear
  if (isCenteredType(type) && !namesWall && !onReference) {
    r.leaveUnread()
    return
  }

  const wall = typeof draft.wall === 'number' ? draft.wall : r.context
  if (!namesWall) r.acceptRef()
  if (wall === undefined || (!namesWall && r.wallUnclear)) {
    r.problems.push({ text, message: WALL_NOT_NAMED })
    return
  }
  if (!r.wallNumberOk(start, wall)) return

  const sizes = readSizes(r, text, draft)
  r.speakOfWall(wall, draft.wallTrails)
  r.command(elementCommand(draft, wall, sizes, text))
}

function elementCommand(
  draft: ElementDraft,
  wall: number,
  sizes: DictationSizes,
  text: string,
): ElementCommand {
  const { type, gang, nth, add } = draft
  const command: ElementCommand = { kind: 'element', type, wall, sizes, text }
  if (gang !== undefined) command.gang = gang
  if (nth !== undefined) command.nth = nth
  if (add) command.add = true
  if (type === 'plumbing') {
    command.fixture = draft.fixture ?? 'sink'
    if (command.fixture === 'toilet' && draft.installation) command.installation = true
  }
  if (type === 'radiator') {
    if (draft.radiatorKind) command.radiatorKind = draft.radiatorKind
    if (draft.radiatorConnection) command.radiatorConnection = draft.radiatorConnection
    if (draft.radiatorWork) command.radiatorWork = draft.radiatorWork
  }
  if (type === 'riser' && draft.medium) command.medium = draft.medium
  return command
}
