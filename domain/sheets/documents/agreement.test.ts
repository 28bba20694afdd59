// Plan, diagram, specification and estimate of one flat say the same numbers, whatever the flat: a wrong
// metre or breaker costs a crew money. Read as people read them, from what is drawn and listed.

import { describe, expect, it } from 'vitest'
import { ELECTRICAL_MATERIALS } from '../../design/electrical/materials.ts'
import { heatingTechLines } from '../../design/heating/lines.ts'
import { PLUMBING_MATERIALS } from '../../design/plumbing/materials.ts'
import { techLinesForProject } from '../../drafts/project-lines.ts'
import type { MaterialDef } from '../../estimate/default-materials.ts'
import { SEGMENT_PRESETS } from '../../estimate/segment-presets.ts'
import type { TechLine } from '../../estimate/tech-lines.ts'
import type { GroupOverride, ProjectTechPlan } from '../../records/tech-plan.ts'
import { sum } from '../../room/lists.ts'
import { applyProposals } from '../../techplan/placement/apply.ts'
import { autoPlaceProject } from '../../techplan/placement/project.ts'
import { randomHome } from '../../techplan/placement/test-homes.ts'
import { buildTechPlan, type TechPlan } from '../../techplan/tech-plan.ts'
import { drawCabinetSheet } from '../base/cabinet/cabinet-sheet.ts'
import type { Sheet } from '../base/sheet.ts'
import type { SheetRoom } from '../plans/flat-blocks.ts'
import { groupsLightPlanSheet, groupsPowerPlanSheet } from '../plans/groups/group-sheet.ts'
import { lightingPlanSheet } from '../plans/lighting/lighting-sheet.ts'
import { plumbingPlanSheet } from '../plans/plumbing/plumbing-sheet.ts'
import { socketPlanSheet } from '../plans/sockets.ts'
import { drawPanelSheet } from './panel/sheet.ts'
import { drawPlumbingSheet } from './plumbing/sheet.ts'
import { materialTotals } from './spec/materials.ts'
import { type NumberedItem, specRows } from './spec/rows.ts'
import { TEST_FRAME, textsOf } from './test-sheets.ts'

/** Where the tables beside a plan begin. */
const RIGHT_COLUMN = 315
/**
 * Cells that begin right of this hold a group's breaker and cable; groupRows skips what stands
 * between RIGHT_COLUMN and here. Both numbers follow the layout of the plans and must move with
 * it.
 */
const BREAKER_COLUMN = 376

interface Documents {
  seed: number
  rooms: readonly SheetRoom[]
  plan: TechPlan
  /** The points and ceiling lights that the plans of sockets and lighting show. */
  onPlans: ReadonlySet<string>
  diagram: Sheet
  /**
   * Adds up the quantities of the items whose name matches, so a pattern must be tight enough not
   * to catch a neighbouring item.
   */
  specified: (name: RegExp) => number
  /** What the specification says beside its items. */
  notes: string
  /** Pieces of the specification from the manifolds on. */
  atInlet: () => number
  estimate: readonly TechLine[]
  /**
   * The amount may be a fraction, so the tests round it or allow a tolerance. A material that the
   * estimate doesn't list counts as 0.
   */
  bought: (material: MaterialDef) => number
  /** The share of what is bought. */
  forRadiators: (material: MaterialDef) => number
}

/**
 * A random flat, its points placed by norms and its water inlet marked, with all that is made of it. In
 * every other one the crew changed the circuit groups; half of these have no plan.
 */
function documentsOf(seed: number): Documents {
  // The remainder of seed / 4 picks the variant: at 2 the groups are changed, at 0 an appliance
  // gets its own line and the rooms lose their `placement`, at 1 and 3 nothing is altered. Among
  // seeds 1 to 12, for example, 2, 6 and 10 have changed groups, and 4, 8 and 12 have the added
  // line.
  const home = randomHome(seed)
  const spec = { segment: home.segment, rooms: {} }
  const options = { spec, presets: SEGMENT_PRESETS, techPlan: null }
  const rooms = autoPlaceProject(home.rooms, options).map(({ proposals, ceiling }, i) => {
    // Relies on autoPlaceProject returning its results in the order of home.rooms, one for each
    // room.
    const { id, room } = home.rooms[i]!
    const ids = [...proposals, ...ceiling].map((proposal) => proposal.id)
    // `placement` is taken out and put back under a condition, because spreading `false` or
    // `undefined` adds no key.
    const { placement, ...placed } = applyProposals(room, proposals, ids, ceiling).room
    return { id, room: { ...placed, ...(seed % 4 > 0 && placement && { placement }) } }
  })
  // A first plan without the crew's changes is needed because those changes refer to group keys
  // and element ids that come from a built plan. The final plan is then built from the same rooms
  // with `doc`.
  const byRule = buildTechPlan(rooms, spec, SEGMENT_PRESETS, null)
  const doc: ProjectTechPlan = {
    version: 1,
    waterInlet: inletAtRiser(rooms),
    ...(seed % 4 === 2 && { groups: changedGroups(byRule) }),
    ...(seed % 4 === 0 && lineOfItsOwn(byRule)),
  }
  const plan = buildTechPlan(rooms, spec, SEGMENT_PRESETS, doc)
  // The estimate is worked out from rooms and `doc`, not from `plan`, so the tests compare two
  // separate results. It must get the same `doc`, or the changed groups would be missing on one
  // side.
  const { lines: estimate, heating } = techLinesForProject(rooms, spec, SEGMENT_PRESETS, doc)
  const totals = materialTotals(estimate)
  const radiators = materialTotals(heatingTechLines(heating))
  // Rows without a `pos` are not items and carry no quantity to compare.
  const items = specRows({ plan, rooms }).filter((row): row is NumberedItem => 'pos' in row)
  const plans = [socketPlanSheet(rooms, TEST_FRAME), lightingPlanSheet(rooms, plan, TEST_FRAME)]
  return {
    seed,
    rooms,
    plan,
    onPlans: new Set(plans.flatMap(({ svg }) => elementsIn(svg))),
    diagram: drawPanelSheet({ panel: plan.panel, groups: plan.groups }, TEST_FRAME),
    specified: (name) => sum(items.filter((item) => name.test(item.name)).map(({ qty }) => qty)),
    notes: items.map(({ note }) => note).join(),
    // Leans on the order of the specification: counting starts right after the first water outlet
    // and goes to the end of the list. Areas count as 0, since they are not pieces.
    atInlet: () => {
      const from = items.findIndex(({ name }) => name.startsWith('Водорозетка')) + 1
      return sum(items.slice(from).map(({ unit, qty }) => (unit === 'м²' ? 0 : qty)))
    },
    estimate,
    bought: ({ key }) => totals.get(key) ?? 0,
    forRadiators: ({ key }) => radiators.get(key) ?? 0,
  }
}

/** Absent in a flat without risers. */
function inletAtRiser(rooms: readonly SheetRoom[]): ProjectTechPlan['waterInlet'] {
  // Takes the first riser in the order of the rooms; one without an offset counts as standing at
  // 0.
  const [place] = rooms.flatMap(({ id, room }) =>
    (room.elements ?? [])
      .filter(({ type }) => type === 'riser')
      .map(({ wallId, offset = 0 }) => ({ roomId: id, wallId, offset })),
  )
  return place
}

/** What a crew may change of the groups: each one's device or cable in turn. */
function changedGroups({ groups }: TechPlan): ProjectTechPlan['groups'] {
  const changes: GroupOverride[] = [
    { protection: 'rcbo', rcdMa: 10 },
    { breakerA: 25, cable: '3x4' },
    { protection: 'rcd', curve: 'B' },
    { protection: 'none', cable: '3x6' },
  ]
  // The changes go round in turn: with six groups, the fifth and sixth get the first and second
  // change again.
  return Object.fromEntries(groups.map(({ key }, i) => [key, changes[i % changes.length]!]))
}

/** The first appliance gets a group that the crew added, with a thinner cable. */
function lineOfItsOwn({ groups }: TechPlan): Pick<ProjectTechPlan, 'moves' | 'extraGroups'> {
  const [elementId] = groups.flatMap((group) => (group.kind === 'line' ? group.elementIds : []))
  if (elementId === undefined) return {}

  // The same key must stand in `moves` and in `extraGroups`, as it is what ties the appliance to
  // its new group.
  const key = 'custom:own'
  return { moves: { [elementId]: key }, extraGroups: [{ key, kind: 'line', label: 'Своя линия' }] }
}

/** The ids of what a plan shows. */
function elementsIn(svg: string): string[] {
  return [...svg.matchAll(/data-el="([^"]+)"/g)].map(([, id]) => id!)
}

/** What the plans show of a kind of circuit group, and what has no place on them. */
function plannedPoints(
  { rooms, plan, onPlans }: Documents,
  kind: 'sockets' | 'line' | 'light',
): number {
  // A socket with a dedicated line counts as 'line' and not among 'sockets', so no point is
  // counted twice. Gangs count one by one: a socket of three adds 3. Points that the drawn plans
  // leave out are dropped here, so a symbol missing from a plan makes the totals disagree.
  const shown = rooms.flatMap(({ room }) => {
    const lights = (room.ceiling ?? []).map(({ id }) => ({ id, kind: 'light', gang: 1 }))
    const points = (room.elements ?? []).map(({ id, type, dedicatedLine, gang = 1 }) => ({
      id,
      kind: type === 'socket' ? (dedicatedLine ? 'line' : 'sockets') : type,
      gang,
    }))
    return [...points, ...lights].filter((point) => point.kind === kind && onPlans.has(point.id))
  })
  // Items without an element can't be found on a plan, so their points are taken from the groups
  // themselves.
  const unplaced = plan.groups
    .filter((group) => group.kind === kind)
    .flatMap(({ items }) => items.filter(({ elementId }) => elementId === null))
  return sum(shown.map(({ gang }) => gang)) + sum(unplaced.map(({ points }) => points))
}

/** The numbers of one row of the diagram's table, from left to right. */
function rowOf({ texts }: Sheet, title: string): number[] {
  const heading = texts.find(({ text }) => text === title)!
  // The row is recognised by its baseline, within 0.01 mm, and its numbers come in the order in
  // which they were drawn. The decimal comma is turned into a point, since Number('2,5') would be
  // NaN.
  return texts
    .filter((text) => Math.abs(baseline(text) - baseline(heading)) < 0.01 && text !== heading)
    .map(({ text }) => Number(text.replace(',', '.')))
}

/** The table of groups beside a plan: «гр.3 C16 3×2,5». */
function groupRows({ texts }: Sheet): string[] {
  const cells = texts.filter(({ box }) => box.x0 > RIGHT_COLUMN)
  return cells
    .filter(({ text }) => /^гр\.\d+$/.test(text))
    .map((number) => {
      // Long cells take two lines, above and below the middle of the row.
      const isBeside = (cell: Sheet['texts'][number]) =>
        Math.abs(baseline(cell) - baseline(number)) < 2 && cell.box.x0 > BREAKER_COLUMN
      return [number, ...cells.filter(isBeside)].map(({ text }) => text).join(' ')
    })
}

function baseline({ box, h }: Sheet['texts'][number]): number {
  // A level text's box reaches 0.3 letter heights below the baseline: with h = 2.2 the baseline
  // lies 0.66 mm above the box's bottom edge. This doesn't hold for texts that run up the sheet.
  return box.y1 - 0.3 * h
}

/**
 * Built once while the file loads and shared by the tests, so a test must not change a flat; that
 * is why lists are copied before they are sorted.
 */
const FLATS = Array.from({ length: 12 }, (_, i) => documentsOf(i + 1))

describe('the documents of random flats', () => {
  it('say the same number of sockets, lines, breakers and outlets', () => {
    for (const documents of FLATS) {
      const { seed, plan, diagram, specified, estimate, bought } = documents
      const labels = textsOf(diagram)
      const labelled = (pattern: RegExp) => labels.filter((text) => pattern.test(text)).length
      const points = rowOf(diagram, 'Точек')
      const kinds = [...plan.groups].sort((a, b) => a.number - b.number)
      expect(points, `${seed}: groups`).toHaveLength(kinds.length)

      // The estimate gives its count of sockets in words, at the start of a line's basis, and it
      // is read back from there.
      const estimated = estimate.flatMap(({ basis }) => /^розеток (\d+),/.exec(basis)?.[1] ?? [])
      const sockets = plannedPoints(documents, 'sockets')
      expect(
        [specified(/^Розетка с заземляющим/), sum(estimated.map(Number))],
        `${seed}: sockets`,
      ).toEqual([sockets, sockets])

      const lines = plannedPoints(documents, 'line')
      const lineLabels = plan.groups.filter(({ kind }) => kind === 'line').length
      expect([specified(/выделенная линия|^Вывод кабеля/), lineLabels], `${seed}: lines`).toEqual([
        lines,
        lines,
      ])
      const lights = plannedPoints(documents, 'light')
      expect(specified(/^Вывод под светильник/), `${seed}: lights`).toBe(lights)
      // Power supplies are added because the diagram counts them as points, while plannedPoints
      // doesn't include them.
      expect(sum(points), `${seed}: points`).toBe(
        sockets + lines + lights + specified(/^Блок питания/),
      )

      // A rating right after the number marks a plain breaker. Labels with АВДТ in that place
      // don't match and are counted below with the residual-current devices.
      const breakers = labelled(/^QF\d+ [BC]\d/)
      expect(
        [
          specified(/^Выключатель автоматический/),
          Math.round(bought(ELECTRICAL_MATERIALS.breaker)),
        ],
        `${seed}: breakers`,
      ).toEqual([breakers, breakers])
      // Narrower than the pattern above: QF0 and labels with anything after the rating are left
      // out, to match the one-pole entries of the panel's note.
      const ratings = labels.flatMap((text) => /^QF[1-9]\d* ([BC]\d+)$/.exec(text)?.[1] ?? [])
      const { note } = estimate.find(({ op }) => op.key === 'el_panel')!
      // An entry such as «C16, 1P — 3 шт» becomes C16 three times, so that both sides are lists
      // with one rating a breaker and can be compared once sorted.
      const named = [...note!.matchAll(/([BC]\d+), 1P — (\d+) шт/g)].flatMap(([, rating, count]) =>
        Array.from({ length: Number(count) }, () => rating),
      )
      expect(named.toSorted(), `${seed}: ratings`).toEqual(ratings.toSorted())
      const rcds = labelled(/^QD\d+ |^QF\d+ АВДТ/)
      expect(
        [
          specified(/^Устройство защитного|^Автоматический выключатель/),
          Math.round(bought(ELECTRICAL_MATERIALS.rcd)),
        ],
        `${seed}: residual-current devices`,
      ).toEqual([rcds, rcds])
    }
  })

  it('feed each group through the same breaker and cable', () => {
    // Six flats already include each variant of documentsOf.
    for (const { seed, rooms, plan, diagram } of FLATS.slice(0, 6)) {
      const plans = [groupsLightPlanSheet, groupsPowerPlanSheet].map((draw) =>
        draw(rooms, plan, TEST_FRAME),
      )
      const labels = textsOf(diagram).join('|')
      // Joining with a bar lets the pattern demand that a cable's label comes directly after its
      // breaker's. It therefore depends on the order in which the diagram draws them.
      const inPanel = [...labels.matchAll(/QF(\d+) ([^|]+)\|ВВГнг-LS (3×[\d,]+),/g)]
      // Sorted on both sides, because the groups are divided between two plans while the diagram
      // has them together.
      expect(plans.flatMap(({ sheet }) => groupRows(sheet)).toSorted(), `${seed}`).toEqual(
        inPanel
          .map(([, number, breaker, cable]) => `гр.${number} ${breaker!.replace(',', '')} ${cable}`)
          .toSorted(),
      )
    }
  })

  it('say the same metres of cable', () => {
    const { cable15, cable25, cable4, cable6, conduit } = ELECTRICAL_MATERIALS
    for (const { seed, plan, diagram, specified, bought } of FLATS) {
      const labels = textsOf(diagram)
      for (const [section, cable] of [
        ['3×1,5', cable15],
        ['3×2,5', cable25],
        ['3×4', cable4],
        ['3×6', cable6],
      ] as const) {
        const metres = specified(new RegExp(`^Кабель силовой.* ${section} мм`))
        // A metre laid takes a metre of cable, shared among sections whose own metres are rounded up.
        expect(Math.abs(bought(cable) - metres), `${seed}: ${section}`).toBeLessThan(2)
        // A cable label that doesn't end in whole metres gives NaN, which fails the comparison
        // below instead of passing unnoticed.
        const drawn = labels.flatMap((text) =>
          text.startsWith(`ВВГнг-LS ${section}, `) ? Number(/(\d+) м$/.exec(text)?.[1]) : [],
        )
        // The diagram's metres are without reserve, the specification's include it. With 10
        // percent and four labels, the sum is multiplied by 1.1 and may be off by less than (0.5 *
        // 4 + 1) * 1.1 = 3.3 m.
        const reserve = 1 + plan.electrical.cableReservePct / 100
        // Each label is rounded to a metre, and the total up to one.
        const rounding = (0.5 * drawn.length + 1) * reserve
        expect(Math.abs(sum(drawn) * reserve - metres), `${seed}: ${section}`).toBeLessThan(
          rounding,
        )
      }
      expect(specified(/^Труба гофрированная/), `${seed}: conduit`).toBe(
        Math.ceil(bought(conduit) - 1e-6),
      )
    }
  })

  it('doubt together the pipes whose way from the manifolds is unknown', () => {
    const doubt = 'без пути между комнатами'
    const isDoubted = FLATS.flatMap(({ seed, rooms, plan, notes }) => {
      if (!plan.plumbing) return []
      const isWarned = plan.warnings.some((text) => text.includes(doubt))
      const scheme = textsOf(drawPlumbingSheet({ scheme: plan.plumbing, rooms }, TEST_FRAME))
      const drawn = [...plumbingPlanSheet(rooms, plan, TEST_FRAME).svg.matchAll(/>([^<]+)</g)]
      // Texts are joined with spaces so that the phrase is found even where it runs over two
      // lines.
      const said = [scheme, drawn.map(([, text]) => text), [notes]].map((texts) =>
        texts.join(' ').includes(doubt),
      )
      expect(said, `${seed}`).toEqual([isWarned, isWarned, isWarned])
      return isWarned
    })
    // Both answers have to occur among the flats; otherwise the test could pass without meeting a
    // doubted pipe, or a flat without doubt.
    expect(new Set(isDoubted).size).toBe(2)
  })

  it('say the same outlets, metres of pipe and pieces at the inlet', () => {
    const { waterOutlet, pex16, ppr20, ppr25, sewer50, sewer110 } = PLUMBING_MATERIALS
    const plumbed = FLATS.filter(({ plan }) => plan.plumbing)
    // These two checks guard the sample: without enough flats that have plumbing and a route from
    // the inlet, the loop below would prove little.
    expect(plumbed.length).toBeGreaterThan(FLATS.length / 2)
    expect(plumbed.filter(({ plan }) => plan.plumbing?.fromInlet).length).toBeGreaterThan(2)
    for (const { seed, rooms, plan, specified, atInlet, bought, forRadiators } of plumbed) {
      const scheme = plan.plumbing!
      const texts = textsOf(drawPlumbingSheet({ scheme, rooms }, TEST_FRAME))
      const waters = texts.filter((text) => text === 'В1 ХВС' || text === 'Т3 ГВС').length
      expect(
        [specified(/^Водорозетка/), Math.round(bought(waterOutlet))],
        `${seed}: outlets`,
      ).toEqual([waters, waters])
      const shown = elementsIn(plumbingPlanSheet(rooms, plan, TEST_FRAME).svg)
      const fixtures = scheme.branches.map(({ elementId }) => elementId)
      // Comparing the missing ids with an empty list makes a failure name the fixtures.
      expect(
        fixtures.filter((id) => !shown.includes(id)),
        `${seed}: fixtures off the plan`,
      ).toEqual([])
      const { positions } = drawCabinetSheet({ plan, rooms }, TEST_FRAME)
      // Clamps come with the pipes, which are a set.
      const pieces = positions.filter(({ qty, name }) => qty !== 'компл.' && !/хомуты/.test(name))
      expect(atInlet(), `${seed}: pieces at the inlet`).toBe(
        sum(pieces.map(({ qty }) => Number(qty))),
      )
      expect(texts.join(' ').includes('вода по трассе от узла ввода'), `${seed}: ways`).toBe(
        scheme.fromInlet === true,
      )
      // Labels give tenths of a metre, so each may be off by 0.05 m before the reserve. Ten labels
      // with a reserve of 10 percent allow 0.1 + 0.05 * 1.1 * 10 = 0.65 m.
      const fromManifolds = texts.flatMap((text) => /^PEX 16, ([\d,]+) м$/.exec(text)?.[1] ?? [])
      const drawn = sum(fromManifolds.map((metres) => Number(metres.replace(',', '.'))))
      const reserve = 1 + scheme.reservePct / 100
      expect(Math.abs(drawn * reserve - scheme.pipes.pex16), `${seed}: pipes`).toBeLessThan(
        0.1 + 0.05 * reserve * fromManifolds.length,
      )
      const pipesNote = texts.join(' ').split('Трубы воды и канализации')[1] ?? ''
      for (const [pipe, name, material] of [
        ['PEX 16', /^Труба .* PEX, 16 мм/, pex16],
        ['ППР 20', /^Труба .* PN20, 20 мм/, ppr20],
        ['ППР 25', /^Труба .* PN20, 25 мм/, ppr25],
        ['d50', /^Труба канализационная .*, 50 мм/, sewer50],
        ['d110', /^Труба канализационная .*, 110 мм/, sewer110],
      ] as const) {
        // A pipe that the note doesn't name counts as 0, so the specification may then list no
        // more of it than the radiators need.
        const said = new RegExp(` ${pipe} — ([\\d,]+) м`).exec(pipesNote)?.[1] ?? '0'
        // The scheme shows no radiators.
        const metres = Number(said.replace(',', '.')) + forRadiators(material)
        expect(Math.abs(specified(name) - metres), `${seed}: ${pipe}`).toBeLessThan(0.1)
        expect(Math.abs(bought(material) - metres), `${seed}: ${pipe}`).toBeLessThan(0.1)
      }
    }
  })
})
