import { Screen } from '../../../../ui/screen'

export default function ProjectPurchasesRoute() {
  return <Screen title="Закупки" back="/projects" />
}
