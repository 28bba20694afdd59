// Android refuses plain HTTP. This allows it where it can't be overheard, to the phone itself (and so
// to a computer behind `adb reverse`), and in development builds to any address.

const { mkdir, writeFile } = require('node:fs/promises')
const { join } = require('node:path')
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins')

const RELEASE = `  <domain-config cleartextTrafficPermitted="true">
    <domain>localhost</domain>
    <domain>127.0.0.1</domain>
  </domain-config>`
const DEVELOPMENT = '  <base-config cleartextTrafficPermitted="true" />'

function withRules(config) {
  return withDangerousMod(config, [
    'android',
    async (mod) => {
      for (const [variant, rules] of Object.entries({
        main: RELEASE,
        debug: DEVELOPMENT,
        debugOptimized: DEVELOPMENT,
      })) {
        const folder = join(mod.modRequest.platformProjectRoot, 'app/src', variant, 'res/xml')
        await mkdir(folder, { recursive: true })
        const text = `<network-security-config>\n${rules}\n</network-security-config>\n`
        await writeFile(join(folder, 'network_rules.xml'), text)
      }
      return mod
    },
  ])
}

function withRulesNamed(config) {
  return withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults)
    application.$['android:networkSecurityConfig'] = '@xml/network_rules'
    return mod
  })
}

module.exports = (config) => withRulesNamed(withRules(config))
