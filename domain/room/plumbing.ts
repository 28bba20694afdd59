// Plumbing fixtures and risers: their Russian names, and where a fixture's outlets stand on the wall.
// Millimetres. A plumbing element is measured to the centre of its outlets; `dx` runs along the
// wall from that centre, `dz` up from the reference height, and `z` is an absolute height.

import { PlumbingFixture, RiserMedium, type WallElement } from '../records/room.ts'

export type OutletRole = 'hot' | 'cold' | 'sewer'

interface Outlet {
  role: OutletRole
  diameter: number
  dx: number
  dz?: number
  z?: number
}

interface FixtureRow {
  label: string
  name: string
  genitive: string
  accusative: string
  /** For counts such as 1, 2 and 5. */
  forms: readonly [string, string, string]
  /** For cramped drawings, where `name` is too long. */
  short?: string
  /** Reference height of the outlets. */
  elevation: number
  outlets: readonly Outlet[]
}

interface MediumRow {
  label: string
  /** The letters beside a riser on drawings. */
  short: string
  name: string
  genitive: string
  accusative: string
  /** What a question about a photo asks for. */
  question: string
  diameter: number
}

/** An outlet on its wall: `x` from the wall's start corner, `z` above the floor. */
export interface PlacedOutlet {
  role: OutletRole
  diameter: number
  x: number
  z: number
}

export const PLUMBING_FIXTURES: Record<PlumbingFixture, FixtureRow> = {
  sink: {
    label: 'Раковина',
    name: 'раковина',
    genitive: 'раковины',
    accusative: 'раковину',
    forms: ['раковина', 'раковины', 'раковин'],
    elevation: 550,
    outlets: [
      { role: 'hot', diameter: 20, dx: -100, dz: 0 },
      { role: 'cold', diameter: 20, dx: 100, dz: 0 },
      { role: 'sewer', diameter: 50, dx: 0, dz: -50 },
    ],
  },
  kitchen_sink: {
    label: 'Мойка',
    name: 'мойка',
    genitive: 'мойки',
    accusative: 'мойку',
    forms: ['мойка', 'мойки', 'моек'],
    elevation: 550,
    outlets: [
      { role: 'hot', diameter: 20, dx: -100, dz: 0 },
      { role: 'cold', diameter: 20, dx: 100, dz: 0 },
      { role: 'sewer', diameter: 50, dx: 0, dz: -100 },
    ],
  },
  toilet: {
    label: 'Унитаз',
    name: 'унитаз',
    genitive: 'унитаза',
    accusative: 'унитаз',
    forms: ['унитаз', 'унитаза', 'унитазов'],
    elevation: 200,
    outlets: [
      { role: 'sewer', diameter: 110, dx: 0, dz: 0 },
      { role: 'cold', diameter: 20, dx: -200, dz: 50 },
    ],
  },
  bath: {
    label: 'Ванна',
    name: 'ванна',
    genitive: 'ванны',
    accusative: 'ванну',
    forms: ['ванна', 'ванны', 'ванн'],
    elevation: 800,
    outlets: [
      { role: 'hot', diameter: 20, dx: -75, dz: 0 },
      { role: 'cold', diameter: 20, dx: 75, dz: 0 },
      { role: 'sewer', diameter: 50, dx: 0, z: 100 },
    ],
  },
  shower: {
    label: 'Душ',
    name: 'душ',
    genitive: 'душа',
    accusative: 'душ',
    forms: ['душ', 'душа', 'душей'],
    elevation: 1100,
    outlets: [
      { role: 'hot', diameter: 20, dx: -75, dz: 0 },
      { role: 'cold', diameter: 20, dx: 75, dz: 0 },
      { role: 'sewer', diameter: 50, dx: 0, z: 100 },
    ],
  },
  washer: {
    label: 'Стиральная машина',
    name: 'стиральная машина',
    genitive: 'стиральной машины',
    accusative: 'стиральную машину',
    forms: ['стиральная машина', 'стиральные машины', 'стиральных машин'],
    short: 'стир. машина',
    elevation: 700,
    outlets: [
      { role: 'cold', diameter: 20, dx: -100, dz: 0 },
      { role: 'sewer', diameter: 50, dx: 100, dz: -100 },
    ],
  },
  dishwasher: {
    label: 'Посудомойка',
    name: 'посудомоечная машина',
    genitive: 'посудомоечной машины',
    accusative: 'посудомоечную машину',
    forms: ['посудомоечная машина', 'посудомоечные машины', 'посудомоечных машин'],
    short: 'посудомойка',
    elevation: 400,
    outlets: [
      { role: 'cold', diameter: 20, dx: -100, dz: 0 },
      { role: 'sewer', diameter: 50, dx: 100, dz: 0 },
    ],
  },
  boiler: {
    label: 'Водонагреватель',
    name: 'водонагреватель',
    genitive: 'водонагревателя',
    accusative: 'водонагреватель',
    forms: ['водонагреватель', 'водонагревателя', 'водонагревателей'],
    short: 'бойлер',
    elevation: 1300,
    outlets: [
      { role: 'hot', diameter: 20, dx: -50, dz: 0 },
      { role: 'cold', diameter: 20, dx: 50, dz: 0 },
    ],
  },
  towel_rail: {
    label: 'Полотенцесушитель',
    name: 'полотенцесушитель',
    genitive: 'полотенцесушителя',
    accusative: 'полотенцесушитель',
    forms: ['полотенцесушитель', 'полотенцесушителя', 'полотенцесушителей'],
    short: 'п/сушитель',
    elevation: 1000,
    outlets: [
      { role: 'hot', diameter: 20, dx: -250, dz: 0 },
      { role: 'hot', diameter: 20, dx: 250, dz: 0 },
    ],
  },
  hygienic_shower: {
    label: 'Гигиенический душ',
    name: 'гигиенический душ',
    genitive: 'гигиенического душа',
    accusative: 'гигиенический душ',
    forms: ['гигиенический душ', 'гигиенических душа', 'гигиенических душей'],
    short: 'гиг. душ',
    elevation: 750,
    outlets: [
      { role: 'hot', diameter: 20, dx: -75, dz: 0 },
      { role: 'cold', diameter: 20, dx: 75, dz: 0 },
    ],
  },
}

export const PLUMBING_FIXTURE_LIST: readonly PlumbingFixture[] = PlumbingFixture.options

/** Height and width of the frame that carries a wall-hung toilet. */
export const INSTALLATION_FRAME_HEIGHT = 1120
export const INSTALLATION_FRAME_WIDTH = 500
export const INSTALLATION_FRAME_PRESETS: readonly number[] = [820, 980, 1120]

export const RISER_MEDIA: Record<RiserMedium, MediumRow> = {
  water: {
    label: 'Вода (ХВС, ГВС)',
    short: 'В',
    name: 'стояк воды',
    genitive: 'стояка воды',
    accusative: 'стояк воды',
    question: 'вода',
    diameter: 40,
  },
  sewer: {
    label: 'Канализация',
    short: 'К',
    name: 'стояк канализации',
    genitive: 'стояка канализации',
    accusative: 'стояк канализации',
    question: 'канализация',
    diameter: 110,
  },
  shared: {
    label: 'Общий короб (вода и канализация)',
    short: 'В+К',
    name: 'общий короб стояков',
    genitive: 'общего короба стояков',
    accusative: 'общий короб стояков',
    question: 'общий короб воды и канализации',
    diameter: 110,
  },
  gas: {
    label: 'Газ',
    short: 'Г',
    name: 'газовая труба',
    genitive: 'газовой трубы',
    accusative: 'газовую трубу',
    question: 'газ',
    diameter: 32,
  },
}

export const RISER_MEDIUM_LIST: readonly RiserMedium[] = RiserMedium.options

/** The size of a riser of which nobody said what it carries. */
export const RISER_DEFAULT_DIAMETER = 110

export function fixtureOf(element: Pick<WallElement, 'fixture'>): PlumbingFixture {
  return element.fixture ?? 'sink'
}

/** Whether the element is a wall-hung toilet on its frame. */
export function onInstallation(
  element: Pick<WallElement, 'type' | 'fixture' | 'installation'>,
): boolean {
  return (
    element.type === 'plumbing' && fixtureOf(element) === 'toilet' && element.installation === true
  )
}

export function outletsElevation(element: WallElement): number {
  return element.elevation ?? PLUMBING_FIXTURES[fixtureOf(element)].elevation
}

/**
 * A fixture's outlets around `center`. Where they don't fit the wall they are mirrored; where that
 * doesn't help either they stay as they are, and the analysis reports the element.
 */
export function plumbingOutlets(
  element: WallElement,
  center: number,
  wallLength?: number,
): PlacedOutlet[] {
  const { outlets } = PLUMBING_FIXTURES[fixtureOf(element)]
  const level = outletsElevation(element)

  const place = (side: 1 | -1): PlacedOutlet[] =>
    outlets.map(({ role, diameter, dx, dz = 0, z }) => ({
      role,
      diameter,
      x: center + side * dx,
      z: Math.max(0, z ?? level + dz),
    }))
  const fits = ({ x, diameter }: PlacedOutlet) =>
    x - diameter / 2 >= 0 && (wallLength === undefined || x + diameter / 2 <= wallLength)

  const placed = place(1)
  if (placed.every(fits)) return placed

  const mirrored = place(-1)
  return mirrored.every(fits) ? mirrored : placed
}

export interface OutletCounts {
  cold: number
  hot: number
  sewer50: number
  sewer110: number
}

export function fixtureOutletCounts(fixture: PlumbingFixture): OutletCounts {
  const counts: OutletCounts = { cold: 0, hot: 0, sewer50: 0, sewer110: 0 }
  for (const { role, diameter } of PLUMBING_FIXTURES[fixture].outlets) {
    if (role !== 'sewer') counts[role] += 1
    else if (diameter === 110) counts.sewer110 += 1
    else counts.sewer50 += 1
  }
  return counts
}

export function riserMediumOf(element: WallElement): RiserMedium | null {
  return element.medium ?? null
}

/** Whether water may be taken from the element: any riser but sewer and gas. */
export function waterCapableRiser(element: WallElement): boolean {
  return plumbingRiser(element) && element.medium !== 'sewer'
}

export function isGasRiser(element: WallElement): boolean {
  return element.type === 'riser' && element.medium === 'gas'
}

export function plumbingRiser(element: WallElement): boolean {
  return element.type === 'riser' && element.medium !== 'gas'
}

export function riserDiameter(element: WallElement): number {
  if (element.width !== undefined) return element.width
  if (element.depth !== undefined) return element.depth
  return element.medium ? RISER_MEDIA[element.medium].diameter : RISER_DEFAULT_DIAMETER
}
