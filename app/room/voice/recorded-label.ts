// When a recording was made, in the phone's own time: «сегодня 14:05», «03.12 09:40».

export function recordedLabel(recordedAt: string, now = new Date()): string {
  const at = new Date(recordedAt)
  const time = `${twoDigits(at.getHours())}:${twoDigits(at.getMinutes())}`
  if (at.toDateString() === now.toDateString()) return `сегодня ${time}`
  return `${twoDigits(at.getDate())}.${twoDigits(at.getMonth() + 1)} ${time}`
}

function twoDigits(n: number): string {
  return String(n).padStart(2, '0')
}
