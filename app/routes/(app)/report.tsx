import { Screen } from '../../ui/screen'

export default function ReportPickerRoute() {
  return <Screen title="Отчёт за день" back="/projects" />
}
