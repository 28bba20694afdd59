export { AppLayout as default } from '../../start/gates'
