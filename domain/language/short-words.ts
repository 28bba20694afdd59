// Words of price lists that crews cut short, such as «шт-ка» and «н/п», written out in full.

/** Each stands alone in a folded text; `[а-я]*` lets it have endings. */
const SHORT_WORDS: readonly (readonly [short: string, full: string])[] = [
  ['шт(?:ук)?-к[аиуе]', 'штукатурка'],
  ['шп(?:ак|ат)?-к[аиуе]', 'шпаклевка'],
  ['гр-к[аиуе]', 'грунтовка'],
  ['декор', 'декоративная'],
  ['цем', 'цементная'],
  ['ц[/.] ?п', 'цементно-песчаная'],
  ['г/из[а-я]*', 'гидроизоляция'],
  ['г/к(?:артон[а-я]*)?', 'гипсокартон'],
  ['гипрок[а-я]*', 'гипсокартон'],
  ['н/п(?:отол[а-я]*)?', 'натяжной потолок'],
  ['т/п(?:ол[а-я]*)?', 'теплый пол'],
  ['к/гранит[а-я]*', 'керамогранит'],
  ['в/э(?:мульс[а-я]*)?', 'водоэмульсия'],
  ['п/суш[а-я]*', 'полотенцесушитель'],
  ['выкл', 'выключатель'],
  ['авт', 'автомат'],
  ['(?:эл[./]?|электрическ[а-я]*) ?точ(?:к[а-я]*|ек)', 'электроточка'],
  ['точ(?:к[а-я]*|ек) электри(?:ческ[а-я]*|к[аи])', 'электроточка'],
]

const ANY_SHORT = new RegExp(
  `(?<![a-zа-я0-9])(?:${SHORT_WORDS.map(([short]) => `(${short})`).join('|')})(?![a-zа-я0-9])`,
  'g',
)

/** The folded text with its short words in full: «штукатурка стен» for «шт-ка стен». */
export function spellOut(folded: string): string {
  return folded.replace(ANY_SHORT, (short, ...groups: (string | undefined)[]) => {
    const row = SHORT_WORDS[groups.indexOf(short)]
    return row ? row[1] : short
  })
}
