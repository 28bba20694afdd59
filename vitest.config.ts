// Two kinds of unit tests: rules, data and service run in plain Node; screens and hooks run in a
// simulated browser, where react-native-web stands in for React Native as in the browser build.
// Expo's router can't be loaded there; a stand-in tells where a screen wanted to go.

import { join } from 'node:path'
import { defineConfig } from 'vitest/config'

const WEB_FIRST = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json']

/** No test asserts a time; on a busy machine the slowest take many seconds. */
const testTimeout = 120_000

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'node',
          include: ['{domain,data,service,scripts,bench}/**/*.test.ts'],
          isolate: false,
          testTimeout,
        },
      },
      {
        define: { __DEV__: 'false' },
        resolve: {
          alias: [
            { find: /^react-native$/, replacement: 'react-native-web' },
            {
              find: /^expo-router(\/react-navigation)?$/,
              replacement: join(import.meta.dirname, 'app/testing/router.ts'),
            },
            { find: /^expo$/, replacement: 'expo-modules-core' }, // without its development tools
          ],
          extensions: WEB_FIRST,
          mainFields: ['browser', 'module', 'main'],
        },
        test: {
          name: 'screen',
          include: ['app/**/*.test.{ts,tsx}', 'data/**/*.test.tsx'],
          isolate: false,
          testTimeout,
          environment: 'happy-dom',
          setupFiles: ['./vitest.setup.ts'],
          env: { EXPO_OS: 'web' },
          server: { deps: { inline: [/react-native/, /expo/] } },
        },
      },
    ],
  },
})
