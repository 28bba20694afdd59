import { act, fireEvent, render, screen } from '@testing-library/react'
import { useEffect, useState } from 'react'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { LengthField } from './length-field'

const box = () => screen.getByLabelText<HTMLInputElement>('Длина')

function type(text: string) {
  fireEvent.change(box(), { target: { value: text } })
}

function wait(ms: number) {
  act(() => void vi.advanceTimersByTime(ms))
}

type FieldProps = Parameters<typeof LengthField>[0]

interface StoredProps {
  first: number | undefined
  onChange: (mm: number | undefined) => void
  /** Gets the way to change the length from elsewhere. */
  elsewhere: { put: (mm: number) => void }
  props: Partial<FieldProps>
}

/** The field over a store that takes what it hands over. */
function Stored({ first, onChange, elsewhere, props }: StoredProps) {
  const [stored, setStored] = useState(first)
  useEffect(() => {
    elsewhere.put = setStored
  }, [elsewhere])
  function take(mm: number | undefined) {
    onChange(mm)
    setStored(mm)
  }
  return <LengthField label="Длина" value={stored} onChange={take} {...props} />
}

describe('LengthField', () => {
  beforeEach(() => void vi.useFakeTimers())

  function open({ value, ...props }: Partial<FieldProps> = {}) {
    const onChange = vi.fn()
    const elsewhere = { put: (_: number) => {} }
    const { unmount } = render(<Stored first={value} {...{ onChange, elsewhere, props }} />)
    return { onChange, put: (mm: number) => act(() => elsewhere.put(mm)), close: unmount }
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
    ['35 0', '= 3,50 м; 350 мм — это 0,35'],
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
    act(() => void document.dispatchEvent(new Event('visibilitychange')))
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

  it('leads to the next box, but not from what it refuses, and from what it doubts when asked twice', () => {
    const onNext = vi.fn()
    open({ onNext, ofRoom: 'ceiling' })
    const enter = () => fireEvent.keyDown(box(), { key: 'Enter' })
    type('2м70')
    enter()
    enter()
    type('27')
    enter()
    expect(screen.getByText('= 0,27 м — проверьте замер')).toBeTruthy()
    expect(onNext).not.toHaveBeenCalled()
    enter()
    expect(onNext).toHaveBeenCalledTimes(1)

    for (const text of ['2,70', '']) {
      type(text)
      enter()
    }
    expect(onNext).toHaveBeenCalledTimes(3)
  })

  it('hands over nothing when cleared, and every valid change when immediate', () => {
    const { onChange } = open({ value: 2700, immediate: true })
    for (const text of ['', '3', '3,2', '3,20']) type(text)
    expect(onChange.mock.calls).toEqual([[undefined], [3000], [3200]])
  })

  it('shows a value from elsewhere, selected whole, but not over what still waits', () => {
    const { onChange, put } = open({ value: 2700 })
    put(2800)
    expect(box().value).toBe('2800')

    fireEvent.focus(box())
    act(() => box().focus())
    type('2,9')
    put(2850)
    expect(box().value).toBe('2,9')
    wait(600)
    expect(onChange.mock.calls).toEqual([[2900]])
    expect(box().value, 'its own value comes back').toBe('2,9')

    put(3000)
    expect(box().value).toBe('3000')
    expect([box().selectionStart, box().selectionEnd]).toEqual([0, 4])
  })

  it.each([
    ['', '2700'],
    ['20', '300 мм'],
  ])('once left shows what is stored: «%s» gives %s', (text, shown) => {
    open({ value: 2700, required: true, least: 300 })
    fireEvent.focus(box())
    type(text)
    fireEvent.blur(box())
    expect(box().value).toBe(shown)
  })

  it('tells how to write millimetres where a bare number was read as centimetres', () => {
    const { put } = open()
    fireEvent.focus(box())
    for (const [text, line] of [
      ['300', '= 3000 мм; 300 мм — это 0,3'],
      ['345', '= 3450 мм; 345 мм — это 0,345'],
      ['99', '= 990 мм'],
      ['500', '= 500 мм'],
      ['3,00', '= 3000 мм'],
      ['250', '= 2500 мм; 250 мм — это 0,25'],
    ] as const) {
      type(text)
      expect(screen.getByText(line)).toBeTruthy()
    }
    fireEvent.blur(box())
    fireEvent.focus(box())
    expect(screen.getByText('= 2500 мм; 250 мм — это 0,25')).toBeTruthy()
    put(2600)
    expect(screen.getByText('= 2600 мм')).toBeTruthy()
  })

  it.each([
    ['wall', '= 3,00 м; 300 мм — это 0,3'],
    ['ceiling', '= 3,00 м'],
    ['diagonal', '= 3,00 м'],
  ] as const)('but not where nothing is that short: %s', (ofRoom, line) => {
    open({ ofRoom })
    type('300')
    expect(screen.getByText(line)).toBeTruthy()
  })
})
