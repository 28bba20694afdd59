// What the app knows of itself and of the system under it.

import type { AppInfo } from '@crew/data/ports'
import Constants from 'expo-constants'
import { Platform } from 'react-native'
import { SERVICE_ADDRESS } from './service-address'

export const appInfo: AppInfo = {
  os: Platform.OS,
  osVersion: Platform.OS === 'android' ? Platform.constants.Release : '',
  version: Constants.expoConfig?.version ?? '',
  buildId: process.env.EXPO_PUBLIC_BUILD_ID ?? '',
  serviceAddress: SERVICE_ADDRESS,
  development: __DEV__,
}
