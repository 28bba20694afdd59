import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['{domain,data,app,service,scripts}/**/*.test.{ts,tsx}'],
    isolate: false,
  },
})
