// The sheet of water and sewer outlets.

import { type PlumbingScheme, unknownWayWarning } from '../../../design/plumbing/scheme.ts'
import { asSentence, pluralRu } from '../../../language/words.ts'
import { RISER_MEDIUM_LIST } from '../../../room/plumbing.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import type { SheetFrame } from '../../base/frames.ts'
import { INK, LW, PAPER } from '../../base/inks.ts'
import { drawOutlet } from '../../base/plan-symbols.ts'
import { drawRiserLegend, RISER_LEGEND } from '../../base/risers.ts'
import type { SheetRoom } from '../flat-blocks.ts'
import type { LegendEntry } from '../legend.ts'
import { type PlanSheetInfo, type PlanSheetResult, planSheet } from '../plan-sheet.ts'
import type { PlanTable } from '../right-column.ts'
import { fixtureOutletTexts, nicheBottom } from './fixture-texts.ts'
import { INLET_ELEVATION, plumbingTheme } from './plumbing-theme.ts'

export function plumbingPlanSheet(
  rooms: readonly SheetRoom[],
  plan: TechPlan,
  frame: SheetFrame,
): PlanSheetResult {
  const inletRoomId = plan.plumbing?.inlet.place?.roomId
  const config = {
    title: 'План размещения сантехнических выводов',
    theme: plumbingTheme(plan),
    disclaimer: 'Черновик для сантехника — проверьте перед монтажом',
    showRoom: ({ id, room }: SheetRoom) =>
      id === inletRoomId ||
      (room.elements?.some(({ type }) => type === 'plumbing' || type === 'riser') ?? false),
    shownNote: 'помещения с сантехникой и стояками',
    legend: LEGEND,
    tables: () => (plan.plumbing ? [fixtureTable(plan.plumbing, rooms)] : []),
    notes: (info: PlanSheetInfo) => notesOf(plan, info),
  }
  return planSheet(rooms, config, frame)
}

const LEGEND: readonly LegendEntry[] = [
  ...(
    [
      ['cold', 'Вывод холодной воды (ХВС), резьба 1/2"'],
      ['hot', 'Вывод горячей воды (ГВС), резьба 1/2"'],
      ['sewer', 'Вывод канализации (К), Ø50 или Ø110'],
    ] as const
  ).map(
    ([role, label]): LegendEntry => ({
      key: `out:${role}`,
      label,
      draw: (sheet, x, y) => {
        drawOutlet(sheet, x, y, role)
      },
    }),
  ),
  {
    key: 'fixture',
    label: 'Прибор — контур условный, типовых размеров',
    draw: (sheet, x, y) => sheet.rect(x - 3, y - 2, 6, 4, { color: INK.light }),
  },
  {
    key: 'riser',
    label: 'Стояк',
    draw: (sheet, x, y) => sheet.circle(x, y, 1.2, { w: LW.main, fill: PAPER }),
  },
  ...RISER_MEDIUM_LIST.map(
    (medium): LegendEntry => ({
      key: `riser:${medium}`,
      label: RISER_LEGEND[medium],
      draw: (sheet, x, y) => drawRiserLegend(sheet, x, y, medium),
    }),
  ),
  {
    key: 'toilet-inst',
    label: 'Унитаз подвесной на инсталляции: рама в коробе (пунктир)',
    draw: (sheet, x, y) => {
      sheet.rect(x - 3, y - 1.2, 6, 2.4, { color: INK.light, dash: '1.2 0.6' })
      sheet.text(x, y + 0.5, 'инст.', { h: 1.1, anchor: 'middle', color: INK.gray, free: true })
    },
  },
  {
    key: 'inlet',
    label: 'Узел ввода воды',
    draw: (sheet, x, y) => {
      sheet.rect(x - 1.6, y - 1.6, 3.2, 3.2, { w: LW.main, fill: PAPER })
      sheet.text(x, y + 0.45, 'УВ', { h: 0.9, anchor: 'middle', free: true })
    },
  },
]

function fixtureTable({ branches }: PlumbingScheme, rooms: readonly SheetRoom[]): PlanTable {
  const elements = new Map(
    rooms.flatMap(({ room }) => (room.elements ?? []).map((element) => [element.id, element])),
  )
  return {
    title: 'Приборы и выводы',
    columns: [
      { title: 'Поз.', width: 8, align: 'middle' },
      { title: 'Прибор', width: 27 },
      { title: 'Вода', width: 30 },
      { title: 'Канализация', width: 24 },
    ],
    rows: branches.map(({ elementId, name, roomName }, i) => {
      const element = elements.get(elementId)
      const { water, sewer } = element ? fixtureOutletTexts(element) : { water: [], sewer: [] }
      return [
        String(i + 1),
        `${name} (${roomName.toLowerCase()})`,
        water.join('; ') || '—',
        // The column says that it is the sewer.
        sewer.join('; ').replace(/^К /, '') || '—',
      ]
    }),
  }
}

function notesOf(plan: TechPlan, { drawn }: PlanSheetInfo): string[] {
  const { plumbing } = plan
  const unknownWay = plumbing && unknownWayWarning(plumbing)
  return [
    'Цифра на выноске — позиция прибора в таблице «Приборы и выводы»: выводы и их высоты (H — от чистого пола до оси вывода). Высоты типовые для прибора, если мастер не замерил, — уточните по паспорту прибора и техзаданию поставщика.',
    'Привязки — от угла помещения до оси прибора; ГВС — слева от оси, ХВС — справа (подробно — на развёртках стен).',
    ...(plumbing ? [pipesNote(plumbing), inletNote(plan, plumbing, drawn)] : []),
    ...(unknownWay ? [asSentence(unknownWay)] : []),
  ]
}

export function pipesNote({
  system,
  manifolds,
}: Pick<PlumbingScheme, 'system' | 'manifolds'>): string {
  if (system !== 'collector') {
    return 'Разводка тройниковая от стояка; трубы и длины — на схеме водоснабжения и канализации.'
  }
  const sizes = (['cold', 'hot'] as const).flatMap((water) => {
    const manifold = manifolds.find((other) => other.water === water)
    return manifold ? [{ name: water === 'cold' ? 'ХВС' : 'ГВС', size: manifold.size }] : []
  })
  const list = sizes.map(({ name, size }) => `${name} на ${size}`).join(', ')
  const outputs = pluralRu(sizes.at(-1)?.size ?? 0, 'выход', 'выхода', 'выходов')
  return `Разводка коллекторная: коллекторы ${list} ${outputs} — в узле ввода; трубы и длины — на схеме водоснабжения и канализации.`
}

function inletNote(
  { rooms }: TechPlan,
  { inlet }: PlumbingScheme,
  drawn: ReadonlySet<string>,
): string {
  const { place, mount, assumed } = inlet
  if (!place) return 'Место узла ввода не задано: нет стояка на стенах санузла или кухни.'

  const name = rooms.find(({ roomId }) => roomId === place.roomId)?.name ?? '—'
  if (!drawn.has(place.roomId)) {
    return `Узел ввода — в помещении «${name}» (на листе не показано — нет замеров).`
  }
  if (mount === 'over_installation') {
    const unsure = '; место не отмечено — по правилу над инсталляцией у стояков, уточнить'
    return `УВ — сантехшкаф над инсталляцией, «${name}», низ ниши H=${nicheBottom(inlet)} от пола (верх короба над рамой)${assumed ? unsure : ''}. Раскладка — на листе «Сантехнический шкаф».`
  }
  const unsure = '; место не отмечено — по правилу у стояка, уточнить'
  const height = place.elevation ?? INLET_ELEVATION
  return `УВ — узел ввода воды, «${name}», H=${height}${assumed ? unsure : ''}.`
}
