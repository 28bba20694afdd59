// The power of an LED strip per metre, as the crew types it: tenths of a watt, at most 50.

type WattsReading = { kind: 'empty' } | { kind: 'invalid' } | { kind: 'ok'; value: number }

export function parseWattsPerM(text: string): WattsReading {
  const number = text.trim().replace(',', '.')
  if (number === '') return { kind: 'empty' }
  if (!/^[0-9]+(\.[0-9]*)?$/.test(number)) return { kind: 'invalid' }

  const value = Math.round(Number(number) * 10) / 10
  return value > 0 && value <= 50 ? { kind: 'ok', value } : { kind: 'invalid' }
}

export function formatWattsPerM(value: number | undefined): string {
  return value === undefined ? '' : String(value).replace('.', ',')
}
