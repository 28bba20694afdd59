import { Screen } from '../../../../ui/screen'

export default function RoomScreen() {
  return <Screen title="Комната" back="/projects" />
}
