// Refuses imports against the direction of the house: domain ← data ← app and domain ← service, and
// inside domain and app only from earlier folders. Tests, journeys and scripts may import anything.

import { globSync, readFileSync } from 'node:fs'
import { dirname, join, posix, sep } from 'node:path'

/** What the app is made of. */
const APP_RULES = [
  ...['language', 'records', 'room', 'estimate'],
  ...['drawing', 'routes', 'contract', 'dictation'],
]
/** What only services work out: it stays out of what a phone loads. */
const ENGINEERING = [
  ...['design', 'readings', 'techplan', 'drafts'],
  ...['sheets/base', 'sheets/plans', 'sheets/documents'],
]

/** Each folder imports from itself and from those before it. */
const ORDER: Record<string, readonly string[]> = {
  domain: [...APP_RULES, ...ENGINEERING],
  app: [
    ...['assets', 'platform', 'ui', 'photos', 'dictation', 'drawing'],
    ...['start', 'sign-in', 'room', 'work', 'projects', 'routes'],
  ],
}

const RULES = ['valibot', ...[...APP_RULES, 'design/led-power'].map(inDomain)]
const SCREENS = [
  ...RULES,
  ...['@crew/data', 'react', 'react-native', 'react-native-svg'],
  ...['react-native-safe-area-context', 'expo-router'],
]

/** The packages that the files of a place import; the longest matching place counts. */
const PACKAGES: Record<string, readonly string[] | 'any'> = {
  domain: ['valibot'],
  data: RULES,
  'data/react': [...RULES, 'react'],
  service: [...RULES, ...ENGINEERING.map(inDomain), 'node:*'],
  app: SCREENS,
  'app/start': [
    ...SCREENS,
    'expo-font',
    'expo-splash-screen',
    'expo-status-bar',
    '@expo-google-fonts',
  ],
  'app/platform': 'any',
}

/** Parts of React Native that are the device's; a browser lacks some of them. */
const DEVICE_PARTS = /\b(Alert|AppState|Clipboard|Linking|PermissionsAndroid|Share|Vibration)\b/

const ROOT = join(import.meta.dirname, '..')

if (process.argv[1] === import.meta.filename) {
  const files = globSync('{domain,data,app,service}/**/*.{ts,tsx}', {
    cwd: ROOT,
    exclude: (path) => /(^|[\\/])(node_modules|dist|android|testing)$|\.test\.tsx?$/.test(path),
  })
  const faults = files.flatMap((path) => faultsOf(path.replaceAll(sep, '/')))
  for (const fault of faults) console.error(fault)
  if (faults.length > 0) process.exitCode = 1
}

/** By path, since the entries of the package load all of it. */
function inDomain(folder: string): string {
  return `@crew/domain/${folder}`
}

function faultsOf(file: string): string[] {
  return importsOf(file).flatMap(({ names, from }) => {
    const reason = refusal(file, from, names)
    return reason === null ? [] : [`${file} imports ${from}: ${reason}`]
  })
}

function importsOf(file: string): { names: string; from: string }[] {
  const text = readFileSync(join(ROOT, file), 'utf8')
  const statements = text.matchAll(/^(?:import|export)\s(?:([^'"]*?)\sfrom\s)?\s*'([^']+)'/gm)
  const calls = text.matchAll(/\bimport\(()'([^']+)'\)/g)
  return [...statements, ...calls].map(([, names = '', from]) => ({ names, from: from! }))
}

/** Why the import is refused, or null. */
export function refusal(file: string, from: string, names = ''): string | null {
  const place = Object.keys(PACKAGES)
    .filter((name) => file.startsWith(`${name}/`))
    .sort((a, b) => b.length - a.length)[0]!
  if (!from.startsWith('.')) {
    if (!mayUse(PACKAGES[place]!, from)) return `not a package for ${place}/`
    if (from === 'react-native' && place !== 'app/platform' && DEVICE_PARTS.test(names))
      return 'the device is used through app/platform/'
    return null
  }

  const target = posix.join(dirname(file), from)
  const [workspace] = file.split('/')
  if (target.split('/')[0] !== workspace) return 'another workspace is imported by its package name'
  if (workspace === 'app' && /\.tsx?$/.test(from))
    return 'in app/ an extension hides the .web twin of a module'
  if (workspace === 'data' && place === 'data' && target.startsWith('data/react/'))
    return 'hooks are above the rest of data/'
  return orderRefusal(file, target)
}

function mayUse(packages: readonly string[] | 'any', from: string): boolean {
  if (packages === 'any') return true
  return packages.some((name) =>
    name.endsWith('*') ? from.startsWith(name.slice(0, -1)) : `${from}/`.startsWith(`${name}/`),
  )
}

function orderRefusal(file: string, target: string): string | null {
  const workspace = file.split('/')[0]!
  const order = ORDER[workspace]
  if (!order) return null
  if (file.split('/').length === 2) return null // an entry of the package
  if (target.split('/').length === 2)
    return 'modules import their neighbours, not an entry of the package'

  const [own, other] = [file, target].map((path) =>
    order.findIndex((folder) => path.startsWith(`${workspace}/${folder}/`)),
  ) as [number, number]
  if (own === -1 || other === -1) return 'a folder has no place in ORDER yet'
  return other <= own ? null : `${order[other]}/ comes after ${order[own]}/`
}
