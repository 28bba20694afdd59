// A bar of equal tabs with an underline under the open one. A count of what waits stands above the
// end of its label, so that five tabs keep their whole names on a narrow phone.

import { Pressable, StyleSheet, View } from 'react-native'
import { Text } from './text'
import { colors, radius } from './theme'

interface Props<Value extends string> {
  items: readonly { value: Value; label: string; count?: number }[]
  value: Value
  onChange: (value: Value) => void
}

export function Tabs<Value extends string>({ items, value, onChange }: Props<Value>) {
  return (
    <View accessibilityRole="tablist" style={styles.bar}>
      {items.map((item) => {
        const selected = item.value === value
        return (
          <Pressable
            key={item.value}
            onPress={() => onChange(item.value)}
            accessibilityRole="tab"
            accessibilityLabel={item.count ? `${item.label}, ${item.count}` : item.label}
            accessibilityState={{ selected }}
            aria-selected={selected}
            style={({ pressed }) => [styles.tab, pressed && styles.held]}
          >
            <View style={styles.content}>
              <Text
                numberOfLines={1}
                adjustsFontSizeToFit
                minimumFontScale={0.75}
                maxFontSizeMultiplier={1.1}
                style={[styles.label, selected && styles.selectedLabel]}
              >
                {item.label}
              </Text>
              {item.count ? (
                <View style={styles.pill}>
                  <Text maxFontSizeMultiplier={1} style={styles.count}>
                    {item.count}
                  </Text>
                </View>
              ) : null}
            </View>
            <View style={[styles.line, selected && styles.selectedLine]} />
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    backgroundColor: colors.card,
    borderBottomWidth: 1,
    borderBottomColor: colors.border,
  },
  tab: { flex: 1, minWidth: 'auto', minHeight: 50, justifyContent: 'flex-end' },
  held: { backgroundColor: colors.primarySoft },
  content: { alignSelf: 'center', maxWidth: '100%', paddingHorizontal: 1, marginBottom: 7 },
  label: { fontSize: 13.5, lineHeight: 19, fontWeight: '600', color: colors.muted },
  selectedLabel: { color: colors.primary },
  pill: {
    position: 'absolute',
    right: -6,
    bottom: 16,
    minWidth: 17,
    alignItems: 'center',
    paddingHorizontal: 4,
    backgroundColor: colors.danger,
    borderRadius: radius.pill,
  },
  count: { fontSize: 11, lineHeight: 16, fontWeight: '600', color: colors.onColor },
  line: { height: 3, backgroundColor: 'transparent' },
  selectedLine: { backgroundColor: colors.primary },
})
