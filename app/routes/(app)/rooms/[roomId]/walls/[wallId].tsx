import { Screen } from '../../../../../ui/screen'

export default function WallScreen() {
  return <Screen title="Стена" back="/projects" />
}
