/*
 * Checks how routed cables become polylines on a plan sheet, and where junction boxes stand among
 * them. Rooms and paths are given in plan millimetres, expected points in sheet millimetres at
 * 1:50, so 1000 becomes 20. Simple paths go through one helper that builds plan and context; cases
 * with boxes, a turned room or a group filter call `sheetRuns` themselves. No case passes wall
 * symbols, so cables here keep off bare walls.
 */
import { describe, expect, it } from 'vitest'
import { roomAt } from '../../../design/wiring/test-flats.ts'
import type { JunctionBox } from '../../../design/wiring/wiring.ts'
import type { SheetPoint } from '../../base/boxes.ts'
import { sheetRuns } from './runs.ts'
import { contextOf, planOf, run } from './test-wiring.ts'

const hall = roomAt('hall', [0, 0, 4000, 3000])
const door = { id: 'd', type: 'door', wallId: 'w0', offset: 1000, width: 800 } as const
/**
 * Begins 100 mm beyond the hall's far side at y 3000, which leaves a wall 2 mm thick on the sheet.
 */
const kitchen = roomAt('kitchen', [0, 3100, 4000, 3000], { elements: [door] })

/**
 * Rounds to tenths, so that floating-point noise from scaling doesn't break the exact comparison.
 */
const pointsOf = (ends: string, room: string, path: SheetPoint[]) =>
  sheetRuns(planOf([run(ends, room, path)]), contextOf([hall, kitchen])).runs[0]!.pts.map((point) =>
    point.map((value) => Math.round(value * 10) / 10),
  )

describe('sheetRuns', () => {
  // An end at y 0 lies on the wall and is moved off it: 2.8 at the panel, 3.2 at a point. An end
  // 500 mm into the room just scales to 10.
  it.each<[string, string, SheetPoint[], number[][]]>([
    [
      'leaves the panel off its wall',
      'panel → a',
      [
        [1000, 0],
        [1000, 500],
      ],
      [
        [20, 2.8],
        [20, 10],
      ],
    ],
    [
      'ends off the wall of its point',
      'a → b',
      [
        [1000, 500],
        [1000, 0],
      ],
      [
        [20, 10],
        [20, 3.2],
      ],
    ],
    [
      'keeps its way over the floor',
      'a → b',
      [
        [900, 500],
        [1900, 500],
      ],
      [
        [18, 10],
        [38, 10],
      ],
    ],
  ])('%s', (_, ends, path, points) => {
    expect(pointsOf(ends, 'hall', path)).toEqual(points)
  })

  it('goes straight through a doorway, close to both faces of the wall', () => {
    const path: SheetPoint[] = [
      [1400, 2800],
      [1400, 3000],
      [1400, 3100],
      [1400, 3300],
    ]
    // The wall's faces lie at 60 and 62, so the cable bends 1.2 before and 1.2 after them.
    expect(pointsOf('panel → a', 'kitchen', path)).toEqual([
      [28, 56],
      [28, 58.8],
      [28, 63.2],
      [28, 66],
    ])
  })

  // A vertex is led here if its cable has the same `groupKey` and it lies within 30 mm of `at`.
  const box: JunctionBox = {
    ...{ id: 'jb:hall:g', roomId: 'hall', wallId: 'w0', offset: 2000, elevation: 2500 },
    ...{ at: { x: 2000, y: 0 }, groupKey: 'g', kind: 'light', pointIds: [] },
  }

  it('leads cables to where their own junction box is drawn', () => {
    const path: SheetPoint[] = [
      [2000, 0],
      [2000, 1000],
    ]
    // Both start at the box's spot, but the second is of group "h" and comes from the panel, so it
    // stays at 2.8.
    const runs = [run('jb:hall:g → a', 'hall', path), run('h/panel → b', 'hall', path)]
    const drawn = sheetRuns(planOf(runs, [box]), contextOf([hall]))
    expect(drawn.boxes[0]!.at).toEqual([40, 5.2])
    expect(drawn.runs.map(({ pts }) => pts[0])).toEqual([
      [40, 5.2],
      [40, 2.8],
    ])
  })

  it('leads a cable from the panel to a box that hangs right over it', () => {
    const path: SheetPoint[] = [
      [2000, 0],
      [2000, 200],
      [2000, 0],
    ]
    const plan = planOf([run('panel → jb:hall:g', 'hall', path)], [box])
    const { pts } = sheetRuns(plan, contextOf([hall])).runs[0]!
    // Both ends of the path lie at the box's spot; the first must still stay at the panel.
    expect([pts[0], pts.at(-1)]).toEqual([
      [40, 2.8],
      [40, 5.2],
    ])
  })

  it('draws two boxes of one switch side by side', () => {
    // 50 mm along the wall is just 1 mm on the sheet, so the symbols have to be moved apart.
    const other = { ...box, id: 'jb:hall:h', offset: 2050, groupKey: 'h' }
    const [a, b] = sheetRuns(planOf([], [box, other]), contextOf([hall])).boxes
    expect(Math.abs(a!.at[0] - b!.at[0])).toBeGreaterThan(2.6)
  })

  it('draws the cables of the only room on the plan in that room', () => {
    // Wall 0 runs up the flat's plan: its start is the lower right corner.
    const turned = roomAt('hall', [9000, 7000, 4000, 3000], {}, 1)
    const path: SheetPoint[] = [
      [13000, 8000],
      [12000, 8000],
    ]
    const [drawn] = sheetRuns(planOf([run('panel → a', 'hall', path)]), contextOf([turned])).runs
    // 1000 mm along the turned wall becomes x 20, and 1000 mm into the room y 20; the 3 is 2.8
    // rounded.
    expect(drawn!.pts.map((point) => point.map(Math.round))).toEqual([
      [20, 3],
      [20, 20],
    ])
  })

  it('shows power cables of the wanted groups only', () => {
    const path: SheetPoint[] = [
      [1000, 0],
      [1000, 500],
    ]
    // The last is of the wanted group "g" too, so its kind alone excludes it.
    const runs = [
      run('panel → a', 'hall', path),
      run('h/panel → b', 'hall', path),
      { ...run('panel → c', 'hall', path), kind: 'lowvoltage' as const },
    ]
    const drawn = sheetRuns(planOf(runs), contextOf([hall]), new Set(['g']))
    expect(drawn.runs.map((drawnRun) => drawnRun.run.to)).toEqual(['a'])
    expect(sheetRuns({ groups: [], wiring: null }, contextOf([hall]))).toEqual({
      runs: [],
      boxes: [],
    })
  })
})
