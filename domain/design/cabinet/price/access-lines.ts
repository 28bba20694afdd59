// The price of what is seen of the cabinet: its marking, the way in, and the drywall box that hides it
// over a toilet's installation.

import { DEFAULT_MATERIALS, type MaterialDef } from '../../../estimate/default-materials.ts'
import { ceilTo } from '../../../estimate/money.ts'
import { countedLine, materialUse, type TechLine } from '../../../estimate/tech-lines.ts'
import { formatNumberRu } from '../../../language/words.ts'
import { type CabinetItem, fittedItem } from '../../cabinet-contents/cabinet.ts'
import { MOISTURE_PROOF_DRYWALL } from '../../plumbing/materials.ts'
import { byVariant } from '../by-variant.ts'
import { overInstallationBox } from '../installation-box.ts'
import type { CabinetAccess, CabinetLayout } from '../layout.ts'
import { CABINET_MATERIALS, ITEM_MATERIALS } from '../materials.ts'
import { CABINET_OPS } from '../operations.ts'
import type { PricedCabinet } from './line-context.ts'

/** Hidden hatches with the largest opening that each closes, in millimetres. */
const HIDDEN_HATCHES: readonly (readonly [short: number, long: number, MaterialDef])[] = [
  [400, 600, CABINET_MATERIALS.hatchHidden],
  [500, 600, CABINET_MATERIALS.hatchHidden50x60],
  [500, 700, CABINET_MATERIALS.hatchHidden50x70],
]

export function accessLines(priced: PricedCabinet): TechLine[] {
  const { cabinet, roomId, layout } = priced
  const labels = fittedItem(cabinet, 'labels')
  const access = fittedItem(cabinet, 'access')
  return [
    ...(labels ? [labelsLine(labels, roomId)] : []),
    ...(access
      ? [
          layout?.access
            ? overHatchLine(access, layout, layout.access, roomId)
            : accessLine(access, roomId),
        ]
      : []),
    ...(layout ? nicheBoxLine(priced, layout) : []),
  ]
}

function labelsLine({ variant }: CabinetItem, roomId: string): TechLine {
  const material = byVariant(ITEM_MATERIALS.labels, variant)
  const op = CABINET_OPS.labels([materialUse(material, 1, 0)], variant)
  const basis =
    variant === 'tags'
      ? 'Бирка на каждом выходе коллектора и на узле'
      : 'Наклейки ХВС и ГВС, направление потока'
  return countedLine(op, roomId, 1, basis, null)
}

function accessLine({ variant, variantLabel }: CabinetItem, roomId: string): TechLine {
  const material = byVariant(ITEM_MATERIALS.access, variant)
  const op = CABINET_OPS.access([materialUse(material, 1, 0)], variant)
  return countedLine(op, roomId, 1, `Доступ к узлу: ${variantLabel ?? 'люк'}`, null)
}

/** Whatever the class gives, only a hidden hatch goes into the tiles above a toilet. */
function overHatchLine(
  { variant, variantLabel }: CabinetItem,
  { niche }: CabinetLayout,
  { box, label }: CabinetAccess,
  roomId: string,
): TechLine {
  const [short = 0, long = 0] = [box.x1 - box.x0, box.y1 - box.y0]
    .map(Math.round)
    .sort((a, b) => a - b)
  const hatch = HIDDEN_HATCHES.find(([width, height]) => short <= width && long <= height)
  const material = hatch?.[2] ?? CABINET_MATERIALS.hatchHidden60x80
  const byClass = variant !== 'hidden_hatch' && variantLabel ? `; у класса — ${variantLabel}` : ''
  return countedLine(
    CABINET_OPS.overHatch([materialUse(material, 1, 0)]),
    roomId,
    1,
    `${label} — ниша ~${niche.widthMm}×${niche.heightMm} мм${byClass}`,
    'Выше клавиши смыва — клавишу не закрывать; краны и счётчики — напротив люка',
  )
}

function nicheBoxLine({ scheme, roomId }: PricedCabinet, layout: CabinetLayout): TechLine[] {
  const { space = null } = scheme.inlet
  const { wallToWall, widthMm, heightMm, depthMm } = overInstallationBox(layout, space)
  const frontAndSides = widthMm * heightMm + (wallToWall ? 0 : 2 * depthMm * heightMm)
  const areaM2 = ceilTo(frontAndSides / 1e6, 0.1)
  if (areaM2 <= 0) return []

  const bottom = formatNumberRu(Math.round(space?.bottomMm ?? 0))
  const sides = wallToWall
    ? 'от стены до стены'
    : `боковины 2 × ${metres(depthMm)} × ${metres(heightMm)} м`
  return [
    countedLine(
      CABINET_OPS.nicheBox([
        materialUse(MOISTURE_PROOF_DRYWALL, 2, 10),
        materialUse(DEFAULT_MATERIALS.gklProfile, 3.5, 10),
      ]),
      roomId,
      areaM2,
      `Фасад ${metres(widthMm)} × ${metres(heightMm)} м от короба инсталляции (${bottom} мм от пола) до потолка, ${sides}: каркас из профиля, ГКЛВ в 2 слоя, проём под люк`,
      'Только надстройка над коробом инсталляции; плитка — по стенам комнаты',
    ),
  ]
}

function metres(mm: number): string {
  return formatNumberRu(Math.round(mm / 10) / 100)
}
