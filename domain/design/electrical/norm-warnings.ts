// What to check where rooms are planned by norms: sizes that nobody measured, and a washing machine that
// stands elsewhere than the norm takes it to.

import { fixtureOf } from '../../room/plumbing.ts'
import { placedLines } from '../placed-points.ts'
import type { DesignRoom } from '../project-rooms.ts'
import type { RoomNorm } from '../room-norms.ts'

/** Names the rooms whose cable rests on typical sizes; one without an outline only once. */
export function measurementWarnings(
  rooms: readonly DesignRoom[],
  norms: readonly RoomNorm[],
): string[] {
  const warningFor = (
    isMissing: (geom: RoomNorm['geom']) => boolean,
    textFor: (names: string) => string,
  ) => {
    const names = rooms.filter((_, i) => isMissing(norms[i]!.geom)).map(({ room }) => room.name)
    return names.length > 0 ? [textFor(names.join(', '))] : []
  }
  return [
    ...warningFor(
      ({ typical }) => typical,
      (names) => `Нет замеров (${names}) — кабель посчитан по типовой площади комнаты`,
    ),
    ...warningFor(
      ({ typical, noHeight }) => noHeight && !typical,
      (names) => `Нет высоты потолка (${names}) — для кабеля и штроб взяли 2,7 м`,
    ),
  ]
}

/** Every bathroom's norm has a line for the machine, whichever room it stands in. */
export function washerWarnings(rooms: readonly DesignRoom[], norms: readonly RoomNorm[]): string[] {
  const home = rooms.find(hasWasher)
  if (!home) return []
  return rooms
    .filter((projectRoom, i) => {
      const { lines, own } = norms[i]!
      return lines.includes('washer') && !own?.lines && !hasWasher(projectRoom)
    })
    .map(
      ({ room }) =>
        `${room.name}: посчитана линия стиральной машины, а машина стоит в комнате «${home.room.name}» — проверьте выделенные линии обеих комнат`,
    )
}

function hasWasher({ room }: DesignRoom): boolean {
  const isWasher = (room.elements ?? []).some(
    (element) => element.type === 'plumbing' && fixtureOf(element) === 'washer',
  )
  return isWasher || placedLines(room).some(({ line }) => line === 'washer')
}
