// Before each test file with screens or hooks: React expects `act`, and every test starts with an empty
// page and the real time. Files share their workers, so what one of them has mocked must not reach the next.

import { cleanup, configure } from '@testing-library/react'
import { afterEach, vi } from 'vitest'

vi.hoisted(() => vi.resetModules())

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true })

// On a busy machine a second may not be enough for a screen to answer; less than a test may take.
configure({ asyncUtilTimeout: 12_000 })

afterEach(cleanup)
afterEach(() => void vi.useRealTimers())
