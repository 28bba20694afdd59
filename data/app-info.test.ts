import { expect, it } from 'vitest'
import { formatAppVersion, serviceAddress } from './app-info.ts'

it.each([
  ['1.4.0', '', '1.4.0'],
  ['', '', '0.0.0'],
  ['1.4 бета', '0123456789abcdef0123', '1.4+0123456789ab'],
  ['1'.repeat(70), 'abc', '1'.repeat(64)],
])('the version of "%s" with build "%s" is "%s"', (version, buildId, text) => {
  expect(formatAppVersion(version, buildId)).toBe(text)
})

const app = (address: string, development = false) => ({
  os: 'android',
  osVersion: '15',
  version: '1',
  buildId: '',
  serviceAddress: address,
  development,
})

it.each([
  'https://api.example',
  'http://localhost:8080/',
  'http://127.0.0.1:1/api',
  'http://[::1]',
])('takes the address %s', (address) => {
  expect(serviceAddress(app(address))).toBe(address.replace(/\/$/, ''))
})

it.each(['http://192.168.0.5:8080', 'http://localhost.evil.example', 'http://127.0.0.1.evil', ''])(
  'refuses to send the session to "%s" outside a development build',
  (address) => {
    expect(() => serviceAddress(app(address))).toThrow('https://')
    expect(serviceAddress(app(address, true))).toBe(address)
  },
)
