// Building materials that price lists call by the maker's name alone: «Caparol Tiefgrund TB, 10 л» is a primer.

import type { Stem } from '../language/stems.ts'

/** Each begins a word of a folded name. Codes such as «CT 17» are typed in Latin and in Cyrillic letters. */
const PRODUCTS: readonly (readonly [product: Stem, usual: string])[] = [
  ['tiefgrund|ти(?:ф|фен)грунд|[cс][tт][- ]?17', 'грунтовка глубокая'],
  ['(?:ротбанд|rotband|волма|volma)[- ](?:финиш|finish)', 'шпаклевка финишная'],
  ['super ?finish|супер ?финиш|(?:vetonit|ветонит) (?:lr|лр)', 'шпаклевка финишная'],
  ['шитрок|sheetrock', 'шпаклевка финишная'],
  ['goldband|гольдбанд|[mм][pп][- ]?75|теплон|волма[- ]слой', 'штукатурка гипсовая'],
  ['unterputz|унтерпутц', 'штукатурка цементная'],
  ['(?:vetonit|ветонит) [345]\\d00|[cс][nн][- ]?17\\d|трибон|tribon', 'наливной пол'],
  ['keraflex|керафлекс|litoflex|литофлекс|(?<!\\d ?)[cс][mм][- ]?1[1-7](?!\\d)', 'клей плиточный'],
  ['fliesen|флизен|юнис (?:плюс|2000|гранит)|[а-я]+пликс', 'клей плиточный'],
  ['(?:plitonit|плитонит) [bвcс](?![a-zа-я])', 'клей плиточный'],
  ['ultracolor|ультраколор|litochrom|литохром|[cс][eе][- ]?(?:33|40)(?!\\d)', 'затирка'],
  ['mapelastic|мапеластик|flachendicht|флэхендихт|[cс][lr][- ]?(?:51|65)(?!\\d)', 'гидроизоляция'],
  ['mapeband|мапебанд', 'лента гидроизоляционная'],
  ['anti-?reflex|антирефлекс|intelligent matt', 'краска'],
  ['samtex|самтекс|bindo|биндо|harmony|гармония|euro (?:power|smart)', 'краска'],
  ['metylan|метилан|quelyd|келид', 'клей обойный'],
  ['rautitan|раутитан', 'pex'],
  ['ostendorf|остендорф|фанов', 'канализационная'],
  ['s20\\d|ва ?47|easy9', 'автомат'],
  ['fh20\\d|вдт', 'узо'],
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
