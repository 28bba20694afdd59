// Telling household appliances from work for the crew among the things that a design shows.
// A refrigerator is bought by the client; a niche or a socket for it is built.

import { normText } from '../language/stems.ts'

const APPLIANCE = startOfWord([
  ...['техник', 'холодильн', 'морозильн', 'духов', 'вытяжк', 'варочн', 'посудомо', 'стиральн'],
  ...['микроволн', 'телевизор', 'кофемашин', 'электроплит'],
  ...['сушильн\\S*\\sмашин', 'винн\\S*\\sшкаф', 'газов\\S*\\sплит'],
])

const INSTALLATION = startOfWord([
  ...['ниш', 'короб', 'под', 'для', 'розетк', 'вывод', 'подвод', 'подключ'],
])

/** Unlike a stem in a catalog name, one that follows a digit or a Latin letter counts: "2холодильника". */
function startOfWord(stems: readonly string[]): RegExp {
  return new RegExp(`(?:^|[^а-я])(?:${stems.join('|')})`)
}

export function isDesignAppliance(text: string): boolean {
  const folded = normText(text)
  return APPLIANCE.test(folded) && !INSTALLATION.test(folded)
}
