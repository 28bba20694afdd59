// SQLite's build asks for the address of its own module. A bundle has none: the bundler reads this
// object in its place, which must be there before SQLite's code runs. So import this first.

Object.assign(globalThis, { __ExpoImportMetaRegistry: { url: `${location.origin}/` } })
