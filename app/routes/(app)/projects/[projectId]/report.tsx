import { Screen } from '../../../../ui/screen'

export default function ProjectReportRoute() {
  return <Screen title="Отчёт за день" back="/projects" />
}
