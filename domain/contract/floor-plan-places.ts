// The rooms that the flat's official floor plan shows, merged from the readings of its sheets.

import { foldName } from '../language/stems.ts'
import type { BtiPhotoView, BtiRoom } from '../records/floor-plan.ts'

/** `title` is the name under which the place is shown and linked: "Комната 2". */
export interface BtiPlace extends BtiRoom {
  title: string
}

/**
 * The places of all finished readings. A room that overlapping sheets both show counts once;
 * two different rooms of one name stay two, with numbers.
 */
export function btiPlaces(views: readonly BtiPhotoView[]): BtiPlace[] {
  const places: BtiRoom[] = []
  for (const { status, result } of views) {
    if (status === 'done' && result) mergeReading(places, result.rooms)
  }
  return withTitles(places)
}

function mergeReading(places: BtiRoom[], rooms: readonly BtiRoom[]): void {
  const earlier = places.length
  const merged = new Set<number>()

  for (const room of rooms) {
    const twin = places.findIndex((place, i) => !merged.has(i) && isSamePlace(place, room))
    const found =
      twin >= 0
        ? twin
        : places.findIndex(
            (place, i) => i < earlier && !merged.has(i) && couldBeSamePlace(place, room),
          )
    const place = places[found]
    if (place) {
      if (found < earlier) merged.add(found)
      places[found] = {
        ...place,
        number: place.number ?? room.number,
        areaM2: place.areaM2 ?? room.areaM2,
      }
    } else {
      places.push(room)
    }
  }
}

function isSamePlace(place: BtiRoom, room: BtiRoom): boolean {
  return (
    place.areaM2 === room.areaM2 &&
    place.number === room.number &&
    foldName(place.name) === foldName(room.name)
  )
}

function couldBeSamePlace(place: BtiRoom, room: BtiRoom): boolean {
  return (
    fits(place.areaM2, room.areaM2) &&
    fits(place.number, room.number) &&
    foldName(place.name) === foldName(room.name)
  )
}

function fits<Value>(a: Value | null, b: Value | null): boolean {
  return a === null || b === null || a === b
}

function withTitles(places: readonly BtiRoom[]): BtiPlace[] {
  const names = places.map(({ name }) => foldName(name))

  return places.map((place, i) => {
    const name = names[i]
    const repeated = names.indexOf(name ?? '') !== names.lastIndexOf(name ?? '')
    const number = names.slice(0, i + 1).filter((other) => other === name).length
    return { ...place, title: repeated ? `${place.name} ${number}` : place.name }
  })
}
