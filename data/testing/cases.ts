// Cases that every implementation of a port must pass. They are plain functions without a test
// runner, so that a browser page can run the very same ones and show what failed.

export interface PortCase<Port> {
  name: string
  run: (port: Port) => Promise<void>
}

/** Runs the cases one after another; gives the failed ones with their reasons. */
export async function runCases<Port>(cases: PortCase<Port>[], port: Port): Promise<string[]> {
  const failures: string[] = []
  for (const { name, run } of cases) {
    try {
      await run(port)
    } catch (error) {
      failures.push(`${name}: ${error instanceof Error ? error.message : String(error)}`)
    }
  }
  return failures
}

/** Compares two plain values by their JSON. */
export function expectSame(actual: unknown, expected: unknown): void {
  const [is, shouldBe] = [JSON.stringify(actual), JSON.stringify(expected)]
  if (is !== shouldBe) throw new Error(`expected ${shouldBe}, got ${is}`)
}

/** Waits for a failure and gives its message. */
export async function expectFailure(work: Promise<unknown>): Promise<string> {
  let result: unknown
  try {
    result = await work
  } catch (error) {
    return error instanceof Error ? error.message : String(error)
  }
  throw new Error(`expected a failure, got ${JSON.stringify(result)}`)
}
