import { expect, it } from 'vitest'
import { nextBox } from './length-boxes'

it('enter leads to the next length that is missing, else to the next one', () => {
  const boxes = [undefined, 1, undefined, 1, 1].map((length, i) => ({ key: `${i}`, length }))
  const steps = boxes.map(({ key }) => nextBox(boxes, key))
  expect(steps).toEqual(['2', '2', '3', '4', undefined])
})
