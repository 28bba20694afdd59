import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { LengthField } from './length-field'

const box = () => screen.getByLabelText<HTMLInputElement>('Длина')

function type(text: string) {
  fireEvent.change(box(), { target: { value: text } })
}

function wait(ms: number) {
  act(() => void vi.advanceTimersByTime(ms))
}

describe('LengthField', () => {
  beforeEach(() => void vi.useFakeTimers())

  function open(props: Partial<Parameters<typeof LengthField>[0]> = {}) {
    const onChange = vi.fn()
    const field = (more = {}) => (
      <LengthField label="Длина" value={undefined} onChange={onChange} {...props} {...more} />
    )
    const view = render(field())
    return { onChange, update: (more: object) => view.rerender(field(more)), close: view.unmount }
  }

  it('hands over one value for each pause in typing', () => {
    const { onChange } = open()
    type('3')
    wait(599)
    type('3,2')
    wait(599)
    expect(onChange).not.toHaveBeenCalled()
    wait(1)
    expect(onChange.mock.calls).toEqual([[3200]])
    expect(screen.getByText('= 3200 мм')).toBeTruthy()
  })

  it.each([
    ['620', '= 0,62 м'],
    ['350', '= 3,50 м'],
    ['3245', '= 3,245 м'],
  ])('tells a size of a room in metres, also once it is left: %s', (text, understood) => {
    open({ ofRoom: 'wall' })
    fireEvent.focus(box())
    type(text)
    expect(screen.getByText(understood)).toBeTruthy()
    fireEvent.blur(box())
    expect(screen.getByText(understood)).toBeTruthy()
  })

  it('doubts a ceiling with a zero too many at once, and one with too few when it is left', () => {
    open({ ofRoom: 'ceiling' })
    fireEvent.focus(box())
    type('27')
    expect(screen.getByText('= 0,27 м')).toBeTruthy()
    fireEvent.blur(box())
    expect(screen.getByText('= 0,27 м — проверьте замер')).toBeTruthy()
    fireEvent.focus(box())
    type('27000')
    expect(screen.getByText('= 27,00 м — проверьте замер')).toBeTruthy()
  })

  it('selects the old length as soon as it takes the focus, so that the first key replaces it', () => {
    open({ value: 3200 })
    fireEvent.focus(box())
    expect([box().selectionStart, box().selectionEnd]).toEqual([0, 4])
  })

  it('hands over at once and rewrites the text when the box is left', () => {
    const { onChange } = open()
    fireEvent.focus(box())
    type('45')
    fireEvent.blur(box())
    expect(onChange.mock.calls).toEqual([[450]])
    expect(box().value).toBe('450 мм')
    wait(600)
    expect(onChange).toHaveBeenCalledTimes(1)
  })

  it('keeps a length typed just before the field goes away', () => {
    const { onChange, close } = open()
    type('3,2')
    close()
    expect(onChange.mock.calls).toEqual([[3200]])
  })

  it('keeps a length typed just before the app goes to the background', () => {
    const { onChange } = open()
    type('3,2')
    const state = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden')
    document.dispatchEvent(new Event('visibilitychange'))
    state.mockRestore()
    expect(onChange.mock.calls).toEqual([[3200]])
  })

  it('never hands over what it refuses', () => {
    const { onChange, close } = open({ value: 2700 })
    type('0')
    expect(screen.getByRole('alert').textContent).toBe('Должно быть больше нуля')
    type('длинная')
    expect(screen.getByRole('alert').textContent).toBe('Не понял число. Пример: 3,20 или 3200')
    fireEvent.blur(box())
    expect(box().value).toBe('длинная')
    close()
    expect(onChange).not.toHaveBeenCalled()
  })

  it('hands over nothing when cleared, and every valid change when immediate', () => {
    const { onChange } = open({ value: 2700, immediate: true })
    for (const text of ['', '3', '3,2', '3,20']) type(text)
    expect(onChange.mock.calls).toEqual([[undefined], [3000], [3200]])
  })

  it('shows a value from outside, but not over what the user is typing', () => {
    const { onChange, update } = open({ value: 2700 })
    update({ value: 2800 })
    expect(box().value).toBe('2800')

    fireEvent.focus(box())
    type('2,9')
    update({ value: 2850 })
    expect(box().value).toBe('2,9')
    wait(600)
    expect(onChange.mock.calls).toEqual([[2900]])
  })
})
