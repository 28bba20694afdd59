// A brigade's data stay on the phone that signed in. `allowBackup` in app.json ends backups, but since
// Android 12 a new phone may still copy an app's files from the old one: these rules end that, too.

const { mkdir, writeFile } = require('node:fs/promises')
const { join } = require('node:path')
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins')

const DOMAINS = ['root', 'file', 'database', 'sharedpref', 'external']

function rules() {
  const nothing = DOMAINS.map((domain) => `    <exclude domain="${domain}" path="." />`).join('\n')
  const ways = ['cloud-backup', 'device-transfer'].map(
    (way) => `  <${way}>\n${nothing}\n  </${way}>`,
  )
  return `<data-extraction-rules>\n${ways.join('\n')}\n</data-extraction-rules>\n`
}

function withRules(config) {
  return withDangerousMod(config, [
    'android',
    async (mod) => {
      const folder = join(mod.modRequest.platformProjectRoot, 'app/src/main/res/xml')
      await mkdir(folder, { recursive: true })
      await writeFile(join(folder, 'transfer_rules.xml'), rules())
      return mod
    },
  ])
}

function withRulesNamed(config) {
  return withAndroidManifest(config, (mod) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(mod.modResults)
    application.$['android:dataExtractionRules'] = '@xml/transfer_rules'
    return mod
  })
}

module.exports = (config) => withRulesNamed(withRules(config))
