// How water reaches each fixture and leaves it, as schemes and tables show it: lengths in metres to 0.1.

import { formatNumberRu } from '../../language/words.ts'
import type { PlumbingFixture } from '../../records/room.ts'
import { fixtureOf, type OutletRole, PLUMBING_FIXTURES } from '../../room/plumbing.ts'
import { toTenths } from '../along-walls.ts'
import type { DesignRoom } from '../project-rooms.ts'
import type { PlumbingSystem } from './fixtures.ts'
import { type InletMetres, pipeOf, roomPipes } from './room-pipes.ts'

export const PIPE_LABELS = {
  ppr20: 'ППР 20',
  pex16: 'PEX 16',
  ppr25: 'ППР 25',
  sewer50: 'канализация Ø50',
  sewer110: 'канализация Ø110',
} as const
export type PipeKind = keyof typeof PIPE_LABELS

export interface BranchOutlet {
  role: OutletRole
  /** Of the fixture's outlet, in millimetres. */
  diameter: number
  pipe: PipeKind
  lengthM: number
}

export interface FixtureBranch {
  /** The project's id of the room. */
  roomId: string
  roomName: string
  elementId: string
  fixture: PlumbingFixture
  /** The kind of fixture in Russian. */
  name: string
  /** From 1. */
  wallNo: number
  outlets: readonly BranchOutlet[]
  /** Present where its water comes by a known way from the flat's inlet. */
  fromInlet?: true
}

/** The common pipes of a room from its riser; 0 for a water that the room does not use. */
export interface TeeMain {
  roomId: string
  coldM: number
  hotM: number
}

/** The pipe that leads water to an outlet. */
export const WATER_PIPES: Record<PlumbingSystem, 'ppr20' | 'pex16'> = {
  tee: 'ppr20',
  collector: 'pex16',
}

export function roomBranches(
  { id, room }: DesignRoom,
  system: PlumbingSystem,
  inletMetres?: InletMetres,
): { branches: FixtureBranch[]; main: TeeMain | null } {
  const pipes = roomPipes(room, system, inletMetres)
  if (!pipes) return { branches: [], main: null }

  const branches = pipes.fixtures.map(({ element, wall, outlets, fromInlet }): FixtureBranch => {
    const fixture = fixtureOf(element)
    return {
      roomId: id,
      roomName: room.name,
      elementId: element.id,
      fixture,
      name: PLUMBING_FIXTURES[fixture].name,
      wallNo: wall,
      outlets: outlets.map((outlet) => {
        const pipe = pipeOf(outlet)
        return {
          role: outlet.role,
          diameter: outlet.diameter,
          pipe: pipe === 'water' ? WATER_PIPES[system] : pipe,
          lengthM: toTenths(outlet.metres),
        }
      }),
      ...(fromInlet && { fromInlet }),
    }
  })
  const main = pipes.main && {
    roomId: id,
    coldM: toTenths(pipes.main.coldM),
    hotM: toTenths(pipes.main.hotM),
  }
  return { branches, main }
}

/** Such as «ППР 20 — 0,8 м». */
export function outletPipeText({ pipe, lengthM }: BranchOutlet): string {
  return `${PIPE_LABELS[pipe]} — ${formatNumberRu(lengthM)} м`
}
