// What Gradle must know of this repository. The app's JavaScript also comes from other folders and from
// settings of the environment, which Gradle doesn't watch: without the first rule a second release build
// would install the old one. The second gives it the memory that a release build needs.

const { withAppBuildGradle, withGradleProperties } = require('expo/config-plugins')

const ALWAYS_BUNDLE = `
tasks.matching { it.name ==~ /createBundle.+JsAndAssets/ }.configureEach {
    outputs.upToDateWhen { false }
}
`
const MEMORY = { key: 'org.gradle.jvmargs', value: '-Xmx2048m -XX:MaxMetaspaceSize=1024m' }

function withFreshBundle(config) {
  return withAppBuildGradle(config, (mod) => {
    mod.modResults.contents += ALWAYS_BUNDLE
    return mod
  })
}

function withMemory(config) {
  return withGradleProperties(config, (mod) => {
    const others = mod.modResults.filter(({ key }) => key !== MEMORY.key)
    mod.modResults = [...others, { type: 'property', ...MEMORY }]
    return mod
  })
}

module.exports = (config) => withMemory(withFreshBundle(config))
