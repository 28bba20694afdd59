// What the name of a work says of its price: «от 1 300 ₽/м²», «180 / 350 руб.», «(от 450)». None of it tells
// what is done.

const AMOUNT = '(?:\\d{1,3}(?: \\d{3})+|\\d+)'
const CURRENCY = '(?:₽|₸|тг|тенге|сом|руб[а-я]*|р)(?![а-я])\\.?'
const PER_UNIT = '(?: ?(?:/|за) ?[а-я]+[²2]?(?:\\.п\\.?)?)?'
/** «от 450», but not «от 60 мм» or «от 45 до 60». */
const BARE_AMOUNT = '(?<=от )\\d{3,}(?= ?(?:$|[),]))'

const PRICE = new RegExp(
  `[—–(]? ?(?<![а-яa-z\\d.,])(?:от )?(?:${AMOUNT}(?: ?[-–/] ?${AMOUNT})? ?${CURRENCY}${PER_UNIT}|${BARE_AMOUNT})\\)?`,
  'g',
)

/** The folded name without its price. */
export function withoutPrice(folded: string): string {
  return folded.replace(PRICE, '').trim()
}
