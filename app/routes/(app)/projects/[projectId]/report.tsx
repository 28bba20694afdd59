export { ReportScreen as default } from '../../../../work/report/report-screen'
