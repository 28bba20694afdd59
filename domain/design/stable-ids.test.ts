import { describe, expect, it } from 'vitest'
import { normPointId, stableUuid } from './stable-ids.ts'

describe('normPointId', () => {
  it.each([
    ['abc', 'np-7aigaz'],
    ['r1|cabinet|leak-controller-socket', 'np-1kgw238'],
    ['r1|cabinet|gas-alarm-socket', 'np-1f6nzol'],
  ])('names «%s» the same on every run', (text, id) => {
    expect(normPointId(text)).toBe(id)
  })
})

describe('stableUuid', () => {
  it('names a text the same on every run', () => {
    expect(stableUuid('abc')).toBe('7f244acc-036d-5b89-97bf-9b125d704c1f')
  })
})
