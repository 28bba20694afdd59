export { EarningsScreen as default } from '../../work/earnings/screen'
