import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useResolvedAppearance } from "../theme/useTheme";
import { MenuView } from "./MenuView";
import type { MenuAction } from "./menuActions";
import { type RowProps, SettingsRow } from "./SettingsGroup";

interface Props extends RowProps {
  actions: readonly MenuAction[];
  onAction: (id: string) => void;
}

/** A settings row that opens a menu. */
export function SettingsMenuRow({ actions, onAction, ...row }: Props) {
  const colorScheme = useResolvedAppearance();
  // The menu fits itself to what stands inside, so the row has to be told how wide it is.
  const [width, setWidth] = useState<number>();
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      <MenuView
        colorScheme={colorScheme}
        style={styles.stretched}
        actions={actions}
        onPressAction={({ nativeEvent }) => onAction(nativeEvent.event)}
      >
        <SettingsRow accessibilityRole="button" chevron="down" {...row} style={{ width }} />
      </MenuView>
    </View>
  );
}

const styles = StyleSheet.create({ stretched: { alignSelf: "stretch" } });
