// What the user hears before unsent work goes with the data of a brigade, or of all.

export function unsentWarning(count: number): string {
  return `На телефоне есть неотправленные изменения: ${count}. После выхода они пропадут.`
}
