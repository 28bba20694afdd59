// The app has light colours only. Android's own parts, such as the cursor's menu and what shows
// before the first screen, would otherwise turn dark with the phone.

const { withAndroidStyles } = require('expo/config-plugins')

module.exports = (config) =>
  withAndroidStyles(config, (mod) => {
    const theme = mod.modResults.resources.style.find(({ $ }) => $.name === 'AppTheme')
    theme.$.parent = 'Theme.AppCompat.Light.NoActionBar'
    return mod
  })
