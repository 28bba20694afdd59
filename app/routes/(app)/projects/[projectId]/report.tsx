export { ProjectReportRoute as default } from '../../../../work/report/report-screen'
