// Counted things as schemes and lists write them: «24 модуля», «8 портов».

import { pluralRu } from '../../language/words.ts'

/** Of a panel's housing or contents: «21 модуль». */
export function modulesText(count: number): string {
  return `${count} ${pluralRu(count, 'модуль', 'модуля', 'модулей')}`
}

/** «24 порта» */
export function portsText(count: number): string {
  return `${count} ${portsWord(count)}`
}

export function portsWord(count: number): string {
  return pluralRu(count, 'порт', 'порта', 'портов')
}
