// The texts of a set's general data: reference documents, general notes, what to settle before anything is
// installed, and the flat in figures.

import { inputCurrentNote, panelLoad, type RoomAreas } from '../../../design/loads.ts'
import type { WaterInletNode } from '../../../design/plumbing/inlet.ts'
import { ratingText } from '../../../design/power-panel.ts'
import { asSentence, fixedNumberRu } from '../../../language/words.ts'
import { CABLE_SECTION_LABELS, CableSection } from '../../../records/tech-plan.ts'
import { sum } from '../../../room/lists.ts'
import type { OutletRole } from '../../../room/plumbing.ts'
import type { TechPlan } from '../../../techplan/tech-plan.ts'
import { INK } from '../../base/inks.ts'
import type { SheetNote } from '../../base/notes.ts'
import { modulesText } from '../counts.ts'

/** What these texts read of the general sheet's input. */
export interface FactsInput {
  /**
   * A system that is null here leaves out its note and its fact.
   */
  plan: TechPlan
  /**
   * Looked up by room id; a room without an entry counts as not measured.
   */
  areas: RoomAreas
}

/** Designation and name. */
export const REFERENCE_DOCS: readonly (readonly [string, string])[] = [
  [
    'СП 256.1325800.2016',
    'Электроустановки жилых и общественных зданий. Правила проектирования и монтажа',
  ],
  ['ПУЭ, 7-е издание', 'Правила устройства электроустановок'],
  ['СП 30.13330.2020', 'Внутренний водопровод и канализация зданий'],
  [
    'ГОСТ 21.210-2014',
    'СПДС. Условные графические изображения электрооборудования и проводок на планах',
  ],
  [
    'ГОСТ 2.755-87',
    'ЕСКД. Обозначения условные графические в электрических схемах. Устройства коммутационные',
  ],
  [
    'ГОСТ 21.205-2016',
    'СПДС. Условные обозначения элементов трубопроводных систем зданий и сооружений',
  ],
  ['ГОСТ 21.110-2013', 'СПДС. Спецификация оборудования, изделий и материалов'],
]

/**
 * The notes appear in the order of this list. An optional one stands in its place among the
 * others, not at the end, so the later notes move down by one.
 */
export function generalNotes({
  lowVoltage,
  plumbing,
}: Pick<TechPlan, 'lowVoltage' | 'plumbing'>): SheetNote[] {
  const texts = [
    'Комплект — рабочий черновик бригады для монтажа, составлен в Tevlan по замерам и точкам на развёртках стен. Это не проект организации с допуском СРО и не заменяет его, если проект требует дом, управляющая компания или энергоснабжающая организация.',
    'Электрика — по СП 256.1325800.2016 и ПУЭ (7-е изд.), водопровод и канализация — по СП 30.13330.2020. В Кыргызстане и Казахстане действуют свои редакции ПУЭ и строительных норм — при расхождении применяйте их.',
    'Все размеры — в миллиметрах. Высоты — от уровня чистого пола до центра изделия или вывода.',
    'До штробления сверьте места точек на объекте: стены, проёмы, мебель и технику. Точки, поставленные по нормам автоматически, подтвердите с заказчиком.',
    'Проводка — медная, кабель ВВГнг(А)-LS; по потолку в гофре, по стенам — только вертикально и горизонтально. Аппараты защиты, сечения и группы — по однолинейной схеме щита. Систему заземления дома (TN-C-S, TN-S) уточните до сборки щита.',
    ...(lowVoltage
      ? [
          'Слаботочные кабели — звездой от слаботочного щита, отдельно от силовых: не в одной гофре, пересечения — под прямым углом.',
        ]
      : []),
    'Мощности потребителей на однолинейной схеме — типовые для такой техники; уточните по паспортам и по выделенной мощности квартиры.',
    ...(plumbing
      ? [
          'Краны, гребёнки, узел ввода и разъёмные соединения труб не замуровывать — оставить люк или шкаф. Уклон канализации: трубы 50 мм — 0,025–0,03, 110 мм — 0,02.',
        ]
      : []),
  ]
  // Kept out of the list, so it comes last and alone has a colour, whichever optional notes are
  // there.
  const disclaimer = 'Черновик для мастеров — проверьте перед монтажом.'
  return [...texts.map((text) => ({ text })), { text: disclaimer, color: INK.note }]
}

/** What to settle before anything is installed; may be empty. */
export function clarifications({ plan, areas }: FactsInput): string[] {
  const { groups, panel, segment } = plan
  // The load is worked out here because it needs the areas, which come beside the plan. A null
  // result means that there is nothing to say about the input.
  const overload = inputCurrentNote(panelLoad(groups, panel, segment, areas), panel.input)
  // The plan's warnings come first and the overload last. When both are missing the list is empty,
  // and the general sheet then leaves out the whole block.
  return [...generalWarnings(plan).map(asSentence), ...(overload === null ? [] : [overload])]
}

/** The plan's warnings; those of a cabinet over an installation in one line, where the first one stood. */
export function generalWarnings({
  warnings,
  plumbing,
}: Pick<TechPlan, 'warnings' | 'plumbing'>): string[] {
  // Also covers a flat without plumbing, where the mount is undefined. The result is a copy, so
  // changing it leaves the plan as it was.
  if (plumbing?.inlet.mount !== 'over_installation') return [...warnings]

  const { inlet } = plumbing
  // Rebuilds the wording `note (reason)` to find these warnings by their exact text. If the
  // wording of the warnings changes without this line, they stop matching and stay as separate
  // lines.
  const outside = new Set(inlet.outside.map(({ note, reason }) => `${note} (${reason})`))
  const isOfCabinet = (text: string) => text.startsWith('Сантехшкаф: ') || outside.has(text)
  // Is -1 when no warning is of the cabinet; no index equals that, so all warnings pass through
  // and no summary is made.
  const first = warnings.findIndex(isOfCabinet)
  // Puts one summary at `first` and drops the cabinet's other lines. With cabinet warnings at
  // positions 1 and 2 of four, three lines remain and the summary is the second.
  return warnings.flatMap((text, i) => {
    if (i === first) return [cabinetSummary(inlet, warnings.filter(isOfCabinet).length)]
    return isOfCabinet(text) ? [] : [text]
  })
}

/**
 * `warnings` is the number of lines that the summary replaces, the first one included.
 */
function cabinetSummary({ fit, outside }: WaterInletNode, warnings: number): string {
  // One part for each item outside the cabinet; an item without a room name gets no brackets.
  const parts = outside.map(({ roomName }) => {
    return `резервный бойлер — вне шкафа${roomName ? ` («${roomName}»)` : ''}`
  })
  // The fit may be missing, and then nothing is said of the niche. When it fails, the needed size
  // goes in front of the other parts.
  if (fit && !fit.ok) {
    const { widthMm, heightMm, depthMm } = fit.need
    parts.unshift(`нужна ниша ~${widthMm} × ${heightMm} × ${depthMm} мм — места меньше`)
  }
  // A part stands for one warning, so a surplus of warnings means that some are not told here. The
  // remark then sends the reader to the cabinet's sheet: 3 warnings and 2 parts add it, 2 and 2 do
  // not.
  if (warnings > parts.length) parts.push('замечания по составу')
  const list = parts.join('; ')
  return `Сантехшкаф над инсталляцией: ${list} — подробно на листе «Сантехнический шкаф»`
}

/** Indicator and value. */
export type KeyFact = readonly [string, string]

/**
 * The order is that of the table's rows. The last two spreads add a row only for a system that the
 * flat has.
 */
export function keyFacts({ plan, areas }: FactsInput): KeyFact[] {
  const { panel, groups, segment, electrical } = plan
  const { input } = panel
  // The same call as in clarifications, so the figures here agree with the overload note.
  const load = panelLoad(groups, panel, segment, areas)
  // Each is rounded to one decimal for print only; the load itself is not changed.
  const [pu, pr, ir] = [load.pu, load.pr, load.ir].map((value) => fixedNumberRu(value, 1))
  const { sockets, switches, lights, lines } = electrical.totals
  return [
    ['Помещений', roomsText(plan.rooms, areas)],
    ['Электроснабжение', `однофазное, 230 В, 50 Гц; вводной автомат ${ratingText(input)}`],
    ['Мощность (типовая)', `установленная Ру ${pu} кВт, расчётная Рр ${pr} кВт, Iр ${ir} А`],
    ['Щит ЩР', panelText(plan)],
    [
      'Точки электрики',
      `розеток ${sockets}, выключателей ${switches}, световых выводов ${lights}, выделенных линий ${lines}`,
    ],
    ['Кабель силовой, м', cableText(electrical)],
    ...lowVoltageFact(plan),
    ...plumbingFact(plan),
  ]
}

function roomsText(rooms: TechPlan['rooms'], areas: RoomAreas): string {
  // A missing area becomes an empty list and drops out, while an area of 0 stays and counts as
  // measured.
  const measured = rooms.flatMap(({ roomId }) => areas.get(roomId) ?? [])
  const area = `${fixedNumberRu(sum(measured), 1)} м²`
  // The short form needs an area for every room. A flat without rooms takes it too, since both
  // lengths are 0.
  return measured.length === rooms.length
    ? `${rooms.length}, площадь ${area}`
    : `${rooms.length}; с замерами ${measured.length} — ${area}`
}

function panelText({ panel, groups, rooms }: TechPlan): string {
  const size = `корпус на ${modulesText(panel.housing)}, групп ${groups.length}`
  // With no place the id is undefined, which matches no room, so only the size and the number of
  // groups are returned.
  const room = rooms.find(({ roomId }) => roomId === panel.place?.roomId)
  if (!room) return size
  return `${size}; ${room.name}${panel.assumed ? ' (по правилу — уточнить)' : ''}`
}

function cableText({ cable, cableReservePct }: TechPlan['electrical']): string {
  // Follows the order of CableSection.options and leaves out sections without any length.
  const sections = CableSection.options.filter((section) => cable[section] > 0)
  const list = sections.map((section) => `${CABLE_SECTION_LABELS[section]} — ${cable[section]}`)
  // Returns early so that a flat without cable shows a bare 0 and no empty brackets.
  if (list.length === 0) return '0'

  // Adds up the same values that the brackets list, so the total agrees with them.
  const total = sum(sections.map((section) => cable[section]))
  return `${total} (${list.join(', ')}), с запасом ${cableReservePct} %`
}

function lowVoltageFact({ lowVoltage }: TechPlan): KeyFact[] {
  if (!lowVoltage) return []

  const { byRoom, housing } = lowVoltage
  const points = sum(byRoom.map((room) => room.points))
  // A housing of 0 means no panel to name, and only the points are told.
  const panel = housing > 0 ? `, щит ЩС на ${modulesText(housing)}` : ''
  return [['Слаботочные сети', `точек ${points}${panel}`]]
}

function plumbingFact({ plumbing }: TechPlan): KeyFact[] {
  if (!plumbing) return []

  const { system, branches } = plumbing
  const outlets = branches.flatMap((branch) => branch.outlets)
  // Counts outlets, not fixtures: a sink with cold, hot and sewer and a toilet with cold and sewer
  // are 2 branches but 5 outlets.
  const count = (role: OutletRole) => outlets.filter((outlet) => outlet.role === role).length
  // Any system other than 'collector' is printed as a tee layout, so a third kind would need its
  // own case here.
  const way = system === 'collector' ? 'коллекторная' : 'тройниковая'
  const counts = `ХВС ${count('cold')}, ГВС ${count('hot')}, канализации ${count('sewer')}`
  return [
    ['Водопровод и канализация', `${way} разводка; приборов ${branches.length}, выводов ${counts}`],
  ]
}
