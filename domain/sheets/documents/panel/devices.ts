// The devices of a power panel as every drawing and list of it names them: the order of its columns, the
// numbers of its residual-current devices, the size of its voltage relay.

import type { CircuitGroup } from '../../../design/groups/circuit-group.ts'
import type { PanelRcd } from '../../../design/power-panel.ts'

/** By number, but groups on one RCD stand side by side from the first of them on. */
export function panelColumns<Group extends Pick<CircuitGroup, 'number' | 'rcdId'>>(
  groups: readonly Group[],
): Group[] {
  const byNumber = [...groups].sort((a, b) => a.number - b.number)
  const columns = new Set<Group>()
  for (const group of byNumber) {
    const beside = group.rcdId === null ? [group] : byNumber.filter(sharesRcd(group))
    for (const neighbour of beside) columns.add(neighbour)
  }
  return [...columns]
}

function sharesRcd({ rcdId }: Pick<CircuitGroup, 'rcdId'>) {
  return (other: Pick<CircuitGroup, 'rcdId'>) => other.rcdId === rcdId
}

/** N of each device "QDN" by its id: from left to right, then those that guard no group. */
export function rcdNumbers(
  groups: readonly Pick<CircuitGroup, 'number' | 'rcdId'>[],
  rcds: readonly Pick<PanelRcd, 'id'>[],
): ReadonlyMap<string, number> {
  const inColumns = panelColumns(groups).flatMap(({ rcdId }) => rcdId ?? [])
  const ids = new Set([...inColumns, ...rcds.map(({ id }) => id)])
  return new Map([...ids].map((id, i) => [id, i + 1]))
}

const RELAY_AMPS = [40, 50, 63, 80]

/** The rating of a voltage relay behind an input breaker: the next one above it. */
export function voltageRelayAmps(inputAmps: number): number {
  return RELAY_AMPS.find((amps) => amps > inputAmps) ?? 80
}
