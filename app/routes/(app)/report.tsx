export { ReportPickerRoute as default } from '../../work/report/picker'
