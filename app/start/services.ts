// What runs as long as the app does. The crew's records are being opened, and the fonts loaded, while
// the screens are still on their way.

import { startDataLayer } from '@crew/data/app'
import { device } from '../platform/device'
import { installErrorReporting } from './error-hooks'
import { loadBrandFonts } from './fonts'

startDataLayer(device)
installErrorReporting()
loadBrandFonts()
