export { Index as default } from '../start/gates'
