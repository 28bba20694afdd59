import { Screen } from '../../ui/screen'

export default function EarningsRoute() {
  return <Screen title="Мой заработок" back="/projects" />
}
