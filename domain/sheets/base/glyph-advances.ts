// How far each character of the drawing typeface moves the pen, in thousandths of the font size.
// Latin and Cyrillic letters that look alike are characters of their own.

/** Of a character without a row. */
const OTHER_ADVANCE = 380

/** Advance, signs, Latin letters, Cyrillic letters. */
const ROWS: readonly (readonly [number, string, string, string])[] = [
  [114, "'", '', ''],
  [136, '.,:;!', 'Iij', ''],
  [182, '()[]', '', ''],
  [200, '', 'l', ''],
  [205, '"', '', ''],
  [227, '', 'ft', ''],
  [250, '1', '', ''],
  [273, ' °', '', ''],
  [291, '', 'J', ''],
  [295, '', 'Lr', ''],
  [305, '', 'c', 'с'],
  [309, '', '', 'з'],
  [318, '-+=×', '', ''],
  [336, '', 'v', ''],
  [340, '±', '', ''],
  [341, '', 'sy', 'Ггл'],
  [345, '', 'Cxz', 'Сх'],
  [350, '', 'k', 'кьэ'],
  [355, '', 'EFeo', 'ЕЁбеёо'],
  [359, '', 'bdgpq', 'вдрчя'],
  [364, '35–?_', 'hnu', 'ийнпуъ'],
  [373, '7', 'a', 'а'],
  [377, '', '', 'ц'],
  [382, '', 'TZ', 'ЗТ'],
  [386, '«»', 'S', 'ДЛ'],
  [395, '', 'BP', 'БВРЬЭ'],
  [400, '', 'KOR', 'КОЯ'],
  [405, '', 'DGQ', 'УЧю'],
  [409, '024689#*', 'AHNUVY', 'АИЙНПмы'],
  [423, '', '', 'Ц'],
  [430, 'Ø', '', ''],
  [436, '', 'X', 'Хж'],
  [450, '', '', 'Ю'],
  [455, '—', '', 'ЪЫ'],
  [482, '', '', 'Жф'],
  [500, '/&', 'Mm', 'МШтш'],
  [514, '', '', 'Щщ'],
  [527, '', 'w', ''],
  [545, '', '', 'Ф'],
  [600, '', 'W', ''],
  [636, '№', '', ''],
  [727, '@', '', ''],
  [773, '%', '', ''],
]

/** By UTF-16 code unit. Of a pair that makes one character only the first unit counts. */
export const GLYPH_ADVANCES = new Uint16Array(0x10000).fill(OTHER_ADVANCE).fill(0, 0xdc00, 0xe000)

for (const [advance, ...characters] of ROWS) {
  for (const character of characters.join('')) GLYPH_ADVANCES[character.charCodeAt(0)] = advance
}
