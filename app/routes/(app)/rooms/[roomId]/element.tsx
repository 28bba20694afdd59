import { Screen } from '../../../../ui/screen'

export default function ElementScreen() {
  return <Screen title="Элемент" back="/projects" />
}
