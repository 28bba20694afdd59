export { ReportPickerScreen as default } from '../../work/report/picker'
