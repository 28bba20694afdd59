// The words of price lists by what is left of them: «унит.», «шт-ка», «линолиум».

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
  посудомоечная машина радиатор отопление самовыравнивающаяся паутинка старый стартовая финишная эпоксидная
`
  .trim()
  .split(/\s+/)

/** The word that begins so. */
export function wordFrom(start: string): string | undefined {
  return KNOWN_WORDS.find((known) => known.startsWith(start))
}

/** The word that begins and ends so: «штукатурка» for «шт-ка». */
export function wordAround(start: string, end: string): string | undefined {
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
export function knownWord(mistyped: string): string | undefined {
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
