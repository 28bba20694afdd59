// An icon on a tinted tile, which gives a row or a card its picture.

import { View } from 'react-native'
import { Icon, type IconName } from './icon'
import { radius, type ToneName, tones } from './theme'

interface Props {
  icon: IconName
  tone: ToneName
  /** Of the tile's side. */
  size?: number
}

export function IconTile({ icon, tone, size = 40 }: Props) {
  const { ink, soft } = tones[tone]
  return (
    <View
      style={{
        width: size,
        height: size,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: soft,
        borderRadius: radius.md,
      }}
    >
      <Icon name={icon} size={Math.round(size * 0.56)} color={ink} />
    </View>
  )
}
