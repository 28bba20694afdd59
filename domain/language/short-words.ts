// Words that price lists cut short, mistype or say in their own way, such as «шт-ка», «уст.», «линолиум» and
// «мойдодыр», written as rules of works and materials know them.

/** Each stands alone in a folded text; `[а-я]*` lets it have endings. */
const SHORT_WORDS: readonly (readonly [short: string, full: string])[] = [
  ['декор', 'декоративная'],
  ['цем', 'цементная'],
  ['ц[/.] ?п', 'цементно-песчаная'],
  ['г/и(?:з[а-я]*)?', 'гидроизоляция'],
  ['г/к(?:артон[а-я]*)?', 'гипсокартон'],
  ['гипрок[а-я]*', 'гипсокартон'],
  ['н/п(?:отол[а-я]*)?', 'натяжной потолок'],
  ['т/?п|т/пол[а-я]*', 'теплый пол'],
  ['к/гр[а-я]*', 'керамогранит'],
  // «КГ пол», «КГ 60*60», «клей под КГ», but not «25 кг»
  ['кг(?= (?:(?:на )?(?:стен|пол)|(?:до )?\\d+ ?[xх*×]))|(?<=(?:под|для) )кг', 'керамогранит'],
  ['в/э(?:мульс[а-я]*)?', 'водоэмульсия'],
  ['п/суш[а-я]*', 'полотенцесушитель'],
  ['м/к(?:омн[а-я]*)?', 'межкомнатная'],
  ['ст[.] ?м(?:аш[а-я]*)?', 'стиральная машина'],
  ['ст(?! ?\\d)', 'стен'],
  ['мод', 'модуль'],
  ['п/с', 'полусухая'],
  ['душ(?:[а-я]*[.]? )?каб(?:[.]|ин[а-я]*)?', 'душевая кабина'],
  ['выкл', 'выключатель'],
  ['авт', 'автомат'],
  ['(?:эл[./]?|электр[а-я]*:?) ?точ(?:к[а-я]*|ек)', 'электроточка'],
  [
    'точ(?:к[а-я]*|ек) эл(?:ектр(?:ическ[а-я]*|ик[аи]|омонтаж[а-я]*|опроводк[а-я]*))?',
    'электроточка',
  ],
  ['точка(?= ?(?:полн[а-я]* |под ключ )?[(:].*(?:подрозет|кабел|провод))', 'электроточка'],
  ['точка(?: под)?(?:[ ,/]+(?:розетк|выключател)[а-я]*)+', 'электроточка'],
]

/** Whole words, too. */
const OWN_WORDS: readonly (readonly [own: string, usual: string])[] = [
  ['(?:о|по)?крас(?:им|ить)', 'покраска'],
  ['(?:о|про|за)грунт[а-я]*', 'грунтовка'],
  ['(?:от|на)штукатур[а-я]*', 'штукатурка'],
  ['(?:за|про)шпа[кт]л[а-я]*', 'шпаклевка'],
  ['мозайк[а-я]*', 'мозаика'],
  ['левкас[а-я]*', 'шпаклевка левкас'],
  ['затер(?:еть|ка)|затира(?:ем|ть)', 'затирка'],
  ['натянуть|натягиваем|натяжка', 'натяжной'],
  ['(?:про|вы)штроб[а-я]*|борозд[а-я]*', 'штробление'],
  ['(?:заполнение|расшивка) (?:[а-я]+ )?швов', 'затирка швов'],
  ['ровнител[а-я]*', 'наливной пол'],
  ['этп', 'электрический теплый пол'],
  ['стяжек', 'стяжка'],
  ['плиток', 'плитка'],
  ['моек', 'мойка'],
  ['мойдодыр[а-я]*', 'раковина'],
  [
    'сушилк[аиу](?: (?:для )?полотен[а-я]*)?|сушка для полотен[а-я]*|змеевик[а-я]*',
    'полотенцесушитель',
  ],
  ['пол(?:а|ы)? тепл(?:ый|ые|ого)', 'теплый пол'],
  ['полотенце[ -]суш[а-я]*|полотенчик[а-я]*', 'полотенцесушитель'],
  ['холст[а-я]*', 'стеклохолст'],
  ['(?:об|за)ши(?:ть|ваем)', 'обшивка'],
  ['аристон[а-я]*', 'водонагреватель'],
  ['диодн[а-я]*|лед', 'светодиодная'],
  ['наждачк[а-я]*', 'шлифовка'],
  ['точечн[а-я]* свет|точечник[а-я]*', 'точечный светильник'],
  ['распайк[аиу]|распаек', 'распаечная коробка'],
]
const WORDS = [...SHORT_WORDS, ...OWN_WORDS]

const ANY_SHORT = new RegExp(
  `(?<![a-zа-я0-9])(?:${WORDS.map(([short]) => `(${short})`).join('|')})(?![a-zа-я0-9])`,
  'g',
)

/** Of words that begin alike the first is meant. */
const KNOWN_WORDS = `
  установка укладка демонтаж монтаж подключение прокладка разводка сборка замена сверление отверстие
  покраска окраска штукатурка шпаклевка шпатлевка грунтовка шлифовка поклейка облицовка затирка стяжка
  гидроизоляция штробление стен потолок пол напольный перегородка откосы плинтус наливной натяжной
  плитка керамическая керамогранит ламинат линолеум паркетная инженерная гипсовая гипсокартон цементная
  декоративная флизелиновые бумажные обмазочная прямая диагональная межкомнатная входная металлическая
  теплый электрический кабель подрозетник розетка выключатель распределительная коробка светильник точечный люстра
  автомат слаботочная водоснабжение канализация сантехнический коллектор фильтр счетчик инсталляция унитаз
  подвесной раковина смеситель ванна душевая полотенцесушитель гигиенический водонагреватель стиральная
  посудомоечная машина радиатор отопление самовыравнивающаяся
`
  .trim()
  .split(/\s+/)

/** «Уст. унит. подв.» */
const CUT = /(?<![а-яa-z-])([а-я]{3,})\. ?/g
/** «Рад-р», «шт-ка», «п/сушитель» */
const WITHOUT_MIDDLE =
  /(?<![а-яa-z0-9/-])(?:([а-я]{1,5})-([а-я]{1,4})|([а-я]{1,2})\/([а-я]{5,}))(?![а-я/-])/g
/** «Инсталяция», «линолиум», «штукат» */
const MISTYPED = /(?<![а-яa-z-])[а-я]{6,}/g

/** The folded text with its words in full and in their usual form: «штукатурка стен» for «шт-ка стен». */
export function spellOut(folded: string): string {
  return folded
    .replace(ANY_SHORT, (short, ...groups: (string | undefined)[]) => {
      const row = WORDS[groups.indexOf(short)]
      return row ? row[1] : short
    })
    .replace(CUT, (cut, start: string) => {
      const word = KNOWN_WORDS.find((known) => known.startsWith(start))
      return word ? `${word} ` : cut
    })
    .replace(WITHOUT_MIDDLE, (short, start, end, first, rest) => {
      return wordAround(start ?? first, end ?? rest) ?? short
    })
    .replace(MISTYPED, (word) => knownWord(word) ?? word)
    .trim()
}

function wordAround(start: string, end: string): string | undefined {
  const ending = end.replace(VOWEL, '')
  if (ending === '') return undefined
  return KNOWN_WORDS.find(
    (known) => known.startsWith(start) && known.replace(VOWEL, '').endsWith(ending),
  )
}

const VOWEL = /[аеийоуыюя]$/

/** How many letters even a mistyped word begins with. */
const BEGINNING = 4
const DOUBLE = /([а-я])\1/g
const KNOWN_BY_BEGINNING = new Map<string, string[]>()
for (const word of KNOWN_WORDS) {
  const beginning = beginningOf(word)
  KNOWN_BY_BEGINNING.set(beginning, [...(KNOWN_BY_BEGINNING.get(beginning) ?? []), word])
}

/** The known word that this one begins, or that has one letter more, less or other. */
function knownWord(mistyped: string): string | undefined {
  const alike = KNOWN_BY_BEGINNING.get(beginningOf(mistyped)) ?? []
  return alike.find((known) => {
    if (known.startsWith(mistyped)) return known.length > mistyped.length + 2
    // Of shorter words too many differ by a letter.
    return mistyped.length > 6 && missesOneLetter(mistyped, known.replace(/[аеийоя]$/, ''))
  })
}

/** «Колектор» begins as «коллектор» does. */
function beginningOf(word: string): string {
  return word.replace(DOUBLE, '$1').slice(0, BEGINNING)
}

function missesOneLetter(word: string, stem: string): boolean {
  let same = 0
  while (same < stem.length && word[same] === stem[same]) same += 1
  // «Гипсокартон» is no «гипсовая», nor «шпатлевка» a «шпаклевка».
  if (same > stem.length - 3) return false

  const goesOn = (inWord: number, inStem: number) =>
    word.startsWith(stem.slice(same + inStem), same + inWord)
  return goesOn(1, 1) || goesOn(1, 0) || goesOn(0, 1)
}
