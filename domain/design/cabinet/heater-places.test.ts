/*
 * Checks the Russian notes about gas and about a backup heater placed outside the cabinet,
 * comparing whole strings or result objects. Small helpers build rooms from the shared `hall`
 * fixture and a cabinet place on wall `w0`, and the real functions run on them with nothing
 * mocked. Whether rooms get a position on the flat's plan decides if a case expects metres of pipe
 * or the "по месту" wording.
 */
import { describe, expect, it } from 'vitest'
import type { Room } from '../../records/room.ts'
import { hall } from '../../room/test-rooms.ts'
import { cabinetGasNote, outsideHeaterPlace } from './heater-places.ts'

type Things = Parameters<typeof hall>[0]

const gasPipe = { type: 'riser', medium: 'gas', offset: 3000, width: 32 } as const
const doorTo = (wallId: string) => ({ type: 'door', wallId, offset: 1000, width: 900 }) as const
/**
 * Spelled out instead of imported, so a change to the wording of `GAS_CLEARANCE_NOTE` fails here
 * until this copy follows.
 */
const CLEARANCE =
  'рядом газ: трубы шкафа — не ближе 150 мм к газопроводу (100 мм по вертикали), розетки — не ближе 0,5 м (СП 402 п. 6.15, ПУЭ 7.1.50)'

/** A room of 4 by 3 metres, `x` metres to the right on the flat's plan when it has one. */
function room(kind: Room['kind'] & string, things: Things = [], x?: number, name: string = kind) {
  // Compared with `undefined` because 0 is a real position: a plain truth test would drop the
  // kitchen at `x` = 0 from the plan.
  const placement = x === undefined ? {} : { placement: { x: x * 1000, y: 0, rotationDeg: 0 } }
  // The project's id gets a `p-` prefix while the room keeps its bare name as id, so cases can
  // place the cabinet by either one and see which is returned.
  return { id: `p-${name}`, room: hall(things, { id: name, name, kind, ...placement }) }
}

const at = (roomId: string) => ({ roomId, wallId: 'w0', offset: 1000, elevation: 300 })

describe('cabinetGasNote', () => {
  it.each([
    ['to half a metre', 3700, '3'],
    ['with a quarter rounded up', 3950, '3,5'],
    ['at least half a metre', 1000, '0,5'],
  ])('tells the metres of pipe by the flat’s plan, %s', (_, offset, metres) => {
    const kitchen = room('kitchen', [{ ...gasPipe, offset }], 0)
    const place = { ...at('p-kitchen'), elevation: 0 }
    // The riser is in the cabinet's own room, so both notes appear, the appliance first; the
    // clearance keeps its small letter after the semicolon.
    expect(cabinetGasNote([kitchen], place, 'gas_boiler')).toBe(
      `Котёл — у газа на кухне, от шкафа до котла ≈ ${metres} м трубы на воду; ${CLEARANCE}`,
    )
  })

  it('names a room with gas that is no kitchen, and leaves the pipes open without a plan', () => {
    // The balcony's riser is looked for before the fallback to a kitchen, so the kitchen without
    // gas is passed over.
    const rooms = [
      room('bathroom'),
      room('kitchen'),
      room('balcony', [gasPipe], undefined, 'Лоджия'),
    ]
    expect(cabinetGasNote(rooms, at('bathroom'), 'gas_heater')).toBe(
      'Колонка — у газа («Лоджия»); трубы на воду от шкафа до колонки — по месту (комнаты не на плане квартиры)',
    )
  })

  it('keeps pipes off the gas in the cabinet’s own room, whatever heats the water', () => {
    const rooms = [room('kitchen', [gasPipe])]
    // Standing alone, the clearance note opens the text and gets a capital letter.
    expect(cabinetGasNote(rooms, at('p-kitchen'), 'central')).toBe(`Р${CLEARANCE.slice(1)}`)
    expect(cabinetGasNote([room('kitchen')], at('p-kitchen'), 'central')).toBeUndefined()
  })
})

describe('outsideHeaterPlace', () => {
  it('stays in the cabinet’s own bathroom', () => {
    expect(outsideHeaterPlace([room('hall'), room('bathroom')], at('bathroom'))).toEqual({
      roomId: 'p-bathroom',
      roomName: 'bathroom',
      pipeM: null,
      note: 'Резервный бойлер — вне шкафа, рядом в этом же санузле («bathroom»)',
    })
  })

  it('prefers a bathroom while no pipes are known', () => {
    // The corridor comes first in this list, yet bathrooms head the order of suitability, which
    // decides when every distance is null.
    const rooms = [room('kitchen'), room('corridor'), room('bathroom')]
    expect(outsideHeaterPlace(rooms, at('kitchen'))).toMatchObject({
      roomId: 'p-bathroom',
      pipeM: null,
      note: 'Резервный бойлер — вне шкафа: «bathroom», трубы до него — по месту',
    })
  })

  it('else takes the room with the shortest pipes, store rooms too', () => {
    // The bathroom is the more suitable kind but lies farther off, so known metres outweigh
    // suitability. The store room has kind `other` and is recognised by "кладов" in its normalised
    // name.
    const rooms = [
      room('bathroom', [doorTo('w3')], 8),
      room('other', [doorTo('w1')], 4, 'Большая Кладовая'),
      room('kitchen', [doorTo('w1')], 0),
    ]
    expect(outsideHeaterPlace(rooms, at('kitchen'))).toEqual({
      roomId: 'p-Большая Кладовая',
      roomName: 'Большая Кладовая',
      pipeM: 6,
      note: 'Резервный бойлер — вне шкафа: «Большая Кладовая», трубы до него ≈ 6 м на воду',
    })
  })

  it('asks for a place where no room suits', () => {
    // A room of kind `other` counts only if its name holds a store-room word; "other" does not, so
    // no candidates remain.
    expect(outsideHeaterPlace([room('kitchen'), room('other')], at('kitchen'))).toEqual({
      roomId: null,
      roomName: null,
      pipeM: null,
      note: 'Резервный бойлер — вне шкафа: в санузле, коридоре или кладовой — место уточните',
    })
  })
})
