// An Android phone made of Node. It runs the app's own Android build, with the JavaScript of React
// Native and Expo in it; only what is native on a phone is stood in for, by the files beside this.
// So a journey finds what would leave a phone with a white screen, but not how anything looks.

import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { setTimeout as sleep } from 'node:timers/promises'
import { type Context, createContext, runInContext } from 'node:vm'
import { type Camera, expoModules } from './expo.ts'
import { native, SharedObject } from './native.ts'
import { PhoneNetwork } from './network.ts'
import { reactNativeModules } from './react-native.ts'
import { Scheduler } from './scheduler.ts'
import { type Point, Views } from './views.ts'

interface Options {
  /** The file of the app's Android build. */
  app: string
  /** Keeps the phone's files while it is off. */
  folder: string
  /** Address of the service. */
  service: string
  /** Runs in the phone's engine before the app. */
  prepare?: () => void
}

/** What Node's engine has, and the phone's has not or not surely. */
const MISSING = `
  const withoutThese = (owner, ...names) => {
    for (const name of names) delete owner[name]
  }
  withoutThese(Iterator.prototype, 'map', 'filter', 'take', 'drop', 'flatMap', 'reduce', 'toArray',
    'forEach', 'some', 'every', 'find')
  withoutThese(Array.prototype, 'toSorted', 'toReversed', 'toSpliced', 'findLast', 'findLastIndex')
  withoutThese(Array, 'fromAsync')
  withoutThese(Object, 'groupBy')
  withoutThese(Map, 'groupBy')
  withoutThese(Promise, 'try', 'withResolvers')
  withoutThese(Intl, 'PluralRules', 'ListFormat', 'RelativeTimeFormat', 'Segmenter', 'DisplayNames',
    'DurationFormat')
  withoutThese(globalThis, 'Iterator', 'WebAssembly', 'SharedArrayBuffer')
`

export class Phone {
  readonly network: PhoneNetwork
  /** Messages of errors that reached React Native's own reporting. */
  readonly errors: string[] = []
  camera: Camera = () => 'taken'
  /** What keeps the screen from going dark. */
  readonly litBy = new Set<string>()
  readonly engine: Context
  readonly #views = new Views()
  readonly #scheduler = new Scheduler(() => this.#isOn)
  #isOn = true

  /** Turns the phone on and opens the app. */
  constructor({ app, folder, service, prepare }: Options) {
    this.network = new PhoneNetwork(service)
    this.engine = createContext()
    runInContext(`{${MISSING}}`, this.engine)
    Object.assign(this.engine, this.#globals(folder))
    if (prepare) runInContext(`(${prepare})()`, this.engine)
    runInContext(readFileSync(app, 'utf8'), this.engine, { filename: app })
    this.#call('AppRegistry', 'runApplication', 'main', { rootTag: 1, initialProps: {} }, 0)
  }

  /** Ends the app at once, as Android does when memory is short. */
  kill(): void {
    this.#isOn = false
    this.network.isOn = false
  }

  /** The power button, a call, or another app. */
  leaveApp(): void {
    this.#call('RCTDeviceEventEmitter', 'emit', 'appStateDidChange', { app_state: 'background' })
  }

  async shows(text: string): Promise<void> {
    await this.#wait(text, () => this.#views.texts().some((shown) => shown.includes(text)))
  }

  async press(name: string | RegExp): Promise<void> {
    this.#views.press(await this.#find(name))
  }

  async type(name: string, text: string): Promise<void> {
    this.#views.type(await this.#find(name), text)
  }

  /** The finger rests for `restMs` before it moves. */
  async drag(name: string, from: Point, by: Point, restMs: number): Promise<void> {
    await this.#views.drag(await this.#find(name), from, by, () => sleep(restMs))
  }

  /** Waits until that many things have the name. */
  async has(count: number, name: string): Promise<void> {
    await this.#wait(`${count} × ${name}`, () => this.#views.named(name).length === count)
  }

  /** Fails when a screen, also one below the upper one, goes on drawing by itself: that empties a battery. */
  async rests(): Promise<void> {
    for (let tries = 0; tries < 20; tries++) {
      const before = this.#scheduler.ran
      await sleep(500)
      if (this.#scheduler.ran === before) return
    }
    throw new Error('The app goes on drawing although nobody touches it.')
  }

  async #find(name: string | RegExp) {
    return this.#wait(String(name), () => this.#views.named(name).at(-1))
  }

  async #wait<Found>(what: string, look: () => Found): Promise<NonNullable<Found>> {
    for (let tries = 0; tries < 200; tries++) {
      const found = look()
      if (found) return found
      await sleep(50)
    }
    throw new Error(`The phone does not show «${what}», but:\n${this.#views.texts().join('\n')}`)
  }

  #globals(folder: string): object {
    const state = { isOn: () => this.#isOn, camera: () => this.camera, litBy: this.litBy }
    const expo = expoModules(folder, this.network, state)
    const modules: Record<string, object> = {
      ...reactNativeModules(this.network, (...event) =>
        this.#call('RCTDeviceEventEmitter', 'emit', ...event),
      ),
      ExceptionsManager: {
        reportException: ({ message }: { message: string }) => this.errors.push(message),
      },
    }
    const later =
      (set: typeof setTimeout | typeof setInterval) =>
      (work: () => void, delayMs: number): number =>
        Number(set(() => this.#isOn && work(), delayMs))

    return {
      global: this.engine,
      RN$Bridgeless: true,
      RN$registerCallableModule: (name: string, module: () => object) =>
        this.#callable.set(name, module),
      RN$LegacyInterop_UIManager_getConstants: () => ({}),
      RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null,
      __turboModuleProxy: (name: string) => native(modules[name]),
      nativeModuleProxy: {},
      nativeFabricUIManager: native(this.#views.manager),
      nativeRuntimeScheduler: this.#scheduler.native,
      nativeLoggingHook: () => {},
      expo: {
        EventEmitter: SharedObject,
        NativeModule: SharedObject,
        SharedObject,
        SharedRef: SharedObject,
        modules: expo,
        uuidv4: randomUUID,
        getViewConfig: () => ({ validAttributes: {}, directEventTypes: {} }),
      },
      HermesInternal: { hasPromise: () => true },
      TextEncoder,
      setTimeout: later(setTimeout),
      clearTimeout: (timer: number) => clearTimeout(timer),
      setInterval: later(setInterval),
      clearInterval: (timer: number) => clearInterval(timer),
      requestAnimationFrame: (work: () => void) => later(setTimeout)(work, 16),
      cancelAnimationFrame: (timer: number) => clearTimeout(timer),
    }
  }

  readonly #callable = new Map<string, () => object>()

  /** Calls JavaScript as native code does. */
  #call(module: string, method: string, ...words: unknown[]): void {
    const methods = this.#callable.get(module)?.() as Record<string, (...words: unknown[]) => void>
    if (this.#isOn) methods[method]?.(...words)
  }
}
