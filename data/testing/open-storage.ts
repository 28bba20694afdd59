// The storage of one brigade on a phone of its own, for tests that need nothing else of the app.

import { onTestFinished } from 'vitest'
import { BrigadeStores, type StorageBundle } from '../storage/bundles.ts'
import { FakeClock } from './fake-clock.ts'
import { createNodeDevice, type NodeDevice } from './node-device.ts'

/** Ready to use until the test ends, with a clock that the test moves. */
export async function openStorage(): Promise<
  StorageBundle & { device: NodeDevice; clock: FakeClock }
> {
  const device = createNodeDevice()
  onTestFinished(() => device.dispose())
  const clock = new FakeClock()
  const bundle = new BrigadeStores(device, { clock }).of('b')
  await bundle.ready
  return { ...bundle, device, clock }
}
