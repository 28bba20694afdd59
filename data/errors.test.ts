import { afterEach, describe, expect, it } from 'vitest'
import {
  ApiRequestError,
  isServerFailure,
  NetworkError,
  reportedMessage,
  setUnexpectedErrorHandler,
  statusMessage,
  UserFacingError,
  uploadErrorText,
  uploadFailure,
} from './errors.ts'

const apiError = (message: string, status: number, details = {}) =>
  new ApiRequestError(message, { status, code: `http_${status}`, ...details })

afterEach(() => setUnexpectedErrorHandler(null))

describe('reportedMessage', () => {
  it.each([
    [
      'adds the error id of the service',
      apiError('Ошибка', 500, { errorId: 'ABCD2345' }),
      'Ошибка. Код ошибки: ABCD2345',
    ],
    ['shows a refusal as it came', apiError('Нет доступа.', 403), 'Нет доступа.'],
    ['tells of a lost connection', new NetworkError(), 'Нет связи с сервером.'],
    [
      'shows what was written for the user',
      new UserFacingError('Слишком долго.'),
      'Слишком долго.',
    ],
    ['hides a fault of ours', new TypeError('x'), 'Что-то пошло не так. Попробуйте ещё раз.'],
  ])('%s', (_, error, text) => {
    expect(reportedMessage(error)).toBe(text)
  })

  it('reports an unexpected error by showing it', () => {
    const reported: unknown[] = []
    const error = new TypeError('x')
    setUnexpectedErrorHandler((unexpected) => {
      reported.push(unexpected)
      return 'ABCD2345'
    })
    expect(reportedMessage(error)).toBe(
      'Что-то пошло не так. Мы уже получили сообщение об ошибке и исправим её. Код ошибки: ABCD2345',
    )
    expect(reported).toEqual([error])
  })

  it('survives a reporter that fails', () => {
    setUnexpectedErrorHandler(() => {
      throw new Error('no space')
    })
    expect(reportedMessage(null)).toBe('Что-то пошло не так. Попробуйте ещё раз.')
  })
})

describe('upload failures', () => {
  it('names what was not uploaded, but lets failures of the service and of ours through', () => {
    const label = 'Фото не загрузилось'
    const serverFailure = apiError('Сервер временно недоступен.', 502)
    const fault = new TypeError('x')

    expect(uploadFailure(new NetworkError(), label)).toMatchObject({
      message: 'Фото не загрузилось: Нет связи с сервером.',
      status: 0,
      code: 'upload_failed',
    })
    expect(uploadFailure(serverFailure, label)).toBe(serverFailure)
    expect(uploadFailure(fault, label)).toBe(fault)
    expect(uploadErrorText(fault)).toBe('Не загрузилось — мы уже знаем и исправим.')
  })

  it('counts an unreadable answer as a failure of the service', () => {
    expect(isServerFailure(apiError('', 200, { code: 'bad_response' }))).toBe(true)
    expect(isServerFailure(apiError('', 404))).toBe(false)
  })
})

it.each([
  [401, 'Нужно войти.'],
  [422, 'Ошибка сервера (ответ 422).'],
  [599, 'Сервер временно недоступен. Попробуем позже.'],
])('a bare status %i has a text', (status, text) => {
  expect(statusMessage(status)).toBe(text)
})
