// Wiring for tests of its drawing: runs in plan millimetres, in rooms of test flats.

import { circuitGroup } from '../../../design/groups/test-groups.ts'
import type { DesignRoom } from '../../../design/project-rooms.ts'
import type { JunctionBox, Wiring, WiringRun } from '../../../design/wiring/wiring.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import { planBlocks } from '../flat-blocks.ts'
import { type DrawContext, drawContext } from '../theme.ts'
import type { WiringPlan } from './runs.ts'

/** The first block of the rooms at 1:50, its least corner at the sheet's origin. */
export function contextOf(rooms: readonly DesignRoom[]): DrawContext {
  return drawContext(planBlocks(rooms).blocks[0]!, { scale: 50, x: 0, y: 0 })
}

/** One cable of group "g", or of the group before a slash: "h/panel" to "a". */
export function run(
  ends: string,
  roomId: string,
  path: readonly SheetPoint[],
  role: WiringRun['role'] = 'room',
): WiringRun {
  const [, groupKey = 'g', from = '', to = ''] = /^(?:(.*)\/)?(.*) → (.*)$/.exec(ends) ?? []
  return {
    groupKey,
    kind: 'power',
    sectionMm2: 2.5,
    role,
    roomId,
    from,
    to,
    path: path.map(([x, y]) => ({ x, y })),
    lengthM: 1,
  }
}

export function planOf(runs: WiringRun[], boxes: JunctionBox[] = []): WiringPlan {
  const groups = ['g', 'h'].map((key, i) => circuitGroup({ key, number: i + 1 }))
  const wiring: Wiring = { runs, boxes, panelAssumed: false, cableByGroupM: {} }
  return { groups, wiring }
}
