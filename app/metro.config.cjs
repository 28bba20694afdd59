// How Metro bundles the app: the workspaces as TypeScript source, and SQLite's WebAssembly build,
// whose two helper workers are never started here (our own worker runs the database).

const { getDefaultConfig } = require('expo/metro-config')

const UNUSED_WORKERS = /sqlite3-worker1\.mjs$|sqlite3-opfs-async-proxy\.js$/

const config = getDefaultConfig(__dirname)
config.resolver.assetExts.push('wasm')
config.resolver.resolveRequest = (context, name, platform) =>
  UNUSED_WORKERS.test(name) ? { type: 'empty' } : context.resolveRequest(context, name, platform)

module.exports = config
