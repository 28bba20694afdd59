export { AppCrash as ErrorBoundary } from '../start/crash-view'
export { RootLayout as default } from '../start/root-layout'
