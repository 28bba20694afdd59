// Building materials that price lists call by the maker's name alone: «Caparol Tiefgrund TB, 10 л» is a primer.

import type { Stem } from '../language/stems.ts'

/** Each begins a word of a folded name. */
const PRODUCTS: readonly (readonly [product: Stem, usual: string])[] = [
  ['tiefgrund|ти(?:ф|фен)грунд|ct ?-?17', 'грунтовка глубокая'],
  ['goldband|гольдбанд|mp-?75|мп-?75|теплон|волма[- ]слой', 'штукатурка гипсовая'],
  ['unterputz|унтерпутц', 'штукатурка цементная'],
  [
    'super ?finish|супер ?финиш|(?:vetonit|ветонит) (?:lr|лр)|шитрок|sheetrock',
    'шпаклевка финишная',
  ],
  ['(?:vetonit|ветонит) [345]\\d00|cn ?-?17\\d|трибон', 'наливной пол'],
  ['keraflex|керафлекс|litoflex|литофлекс|cm ?-?1[1-7](?!\\d)', 'клей плиточный'],
  ['ultracolor|ультраколор|litochrom|литохром|ce ?-?(?:33|40)(?!\\d)', 'затирка'],
  ['mapelastic|мапеластик|flachendicht|флэхендихт|c[lr] ?-?(?:51|65)(?!\\d)', 'гидроизоляция'],
  ['mapeband|мапебанд', 'лента гидроизоляционная'],
  ['anti-?reflex|антирефлекс|intelligent matt', 'краска'],
  ['rautitan|раутитан', 'pex'],
  ['ostendorf|остендорф|фанов', 'канализационная'],
  ['s20\\d|ва ?47|easy9', 'автомат'],
  ['fh20\\d', 'узо'],
]

const ANY_PRODUCT = new RegExp(
  `(?<![a-zа-я0-9])(?:${PRODUCTS.map(([product]) => `(${product})`).join('|')})`,
)

/** The folded name, with what the product is at its end. */
export function withUsualName(folded: string): string {
  const [product, ...groups] = ANY_PRODUCT.exec(folded) ?? []
  const usual = product && PRODUCTS[groups.indexOf(product)]?.[1]
  return usual ? `${folded} ${usual}` : folded
}
