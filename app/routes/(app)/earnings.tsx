export { EarningsRoute as default } from '../../work/earnings/screen'
