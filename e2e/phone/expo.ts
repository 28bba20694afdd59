// Expo's native modules, as far as the app uses them.

import { randomFillSync } from 'node:crypto'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { sqlite } from './database.ts'
import { fileSystem } from './files.ts'
import { addressOf, native, SharedObject } from './native.ts'
import type { PhoneNetwork } from './network.ts'
import { audio } from './recorder.ts'

/** Modules of which the app only wants to know that they are there. */
const SILENT = ['ExpoAsset', 'ExpoLinking', 'ExpoRouter', 'ExpoSpeech', 'ExpoUI']

/** Android counts a cable to a computer as no network. */
const ON_A_CABLE = { type: 'NONE', isConnected: false, isInternetReachable: false }

/** What the camera does with the file that it is to write. */
export type Camera = (picture: string) => 'taken' | 'left open'

export function expoModules(
  folder: string,
  network: PhoneNetwork,
  { isOn, camera, litBy }: { isOn: () => boolean; camera: () => Camera; litBy: Set<string> },
): Record<string, object> {
  const modules: Record<string, object> = {
    ExpoSQLite: sqlite(folder, isOn),
    FileSystem: fileSystem(folder, network),
    ExpoSecureStore: secureStore(join(folder, 'secrets.json')),
    ExpoNetwork: {
      getNetworkStateAsync: async () => ON_A_CABLE,
      addListener: (_: string, listener: (state: object) => void) => {
        setImmediate(listener, ON_A_CABLE)
        return { remove: () => {} }
      },
    },
    ExpoKeepAwake: {
      activate: async (tag: string) => litBy.add(tag),
      deactivate: async (tag: string) => litBy.delete(tag),
    },
    ExpoCrypto: { getRandomValues: randomFillSync },
    ExpoCryptoAES: { EncryptionKey: SharedObject, SealedData: SharedObject },
    ExponentConstants: {
      executionEnvironment: 'bare',
      manifest: { name: 'Tevlan', version: '1.0.0', scheme: 'crew' },
    },
    ExponentImagePicker: {
      requestCameraPermissionsAsync: async () => ({ granted: true }),
      launchCameraAsync: () => takePicture(join(folder, 'cache/ImagePicker'), camera()),
      launchImageLibraryAsync: () => choosePicture(join(folder, 'cache/ImagePicker')),
    },
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: async () => {} },
    ExpoFetchModule: { NativeRequest: SharedObject, NativeResponse: SharedObject },
    ExpoSplashScreen: { internalMaybeHideAsync: async () => {} },
    ExpoAudio: audio(join(folder, 'cache/Audio')),
  }
  for (const name of SILENT) modules[name] = {}
  return Object.fromEntries(Object.entries(modules).map(([name, known]) => [name, native(known)]))
}

let pictures = 0

/** The picker names a file, and the camera app writes it, whatever becomes of the picker. */
async function takePicture(folder: string, camera: Camera) {
  mkdirSync(folder, { recursive: true })
  pictures += 1
  const path = join(folder, `${pictures}.jpeg`)
  if (camera(path) === 'left open') await new Promise(() => {})
  return {
    canceled: false,
    assets: [{ uri: addressOf(path), mimeType: 'image/jpeg', width: 40, height: 30 }],
  }
}

/** The gallery's picture is HEIC. The picker makes a JPEG of it and still names the first type. */
async function choosePicture(folder: string) {
  mkdirSync(folder, { recursive: true })
  const path = join(folder, 'chosen.jpeg')
  writeFileSync(path, Uint8Array.of(0xff, 0xd8, 0xff, 0xe0))
  return {
    canceled: false,
    assets: [{ uri: addressOf(path), mimeType: 'image/heic', width: 40, height: 30 }],
  }
}

function secureStore(path: string): object {
  const read = (): Record<string, string> =>
    existsSync(path) ? JSON.parse(readFileSync(path, 'utf8')) : {}
  const write = (texts: Record<string, string | undefined>) =>
    writeFileSync(path, JSON.stringify(texts))

  return {
    getValueWithKeyAsync: async (key: string) => read()[key] ?? null,
    setValueWithKeyAsync: async (text: string, key: string) => write({ ...read(), [key]: text }),
    deleteValueWithKeyAsync: async (key: string) => write({ ...read(), [key]: undefined }),
  }
}
