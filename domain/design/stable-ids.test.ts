import { describe, expect, it } from 'vitest'
import { normPointId } from './stable-ids.ts'

describe('normPointId', () => {
  it.each([
    ['abc', 'np-7aigaz'],
    ['r1|cabinet|leak-controller-socket', 'np-1kgw238'],
    ['r1|cabinet|gas-alarm-socket', 'np-1f6nzol'],
  ])('names «%s» the same on every run', (text, id) => {
    expect(normPointId(text)).toBe(id)
  })
})
