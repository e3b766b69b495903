import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { GlassIconButton } from "../header/GlassIconButton";
import { cancelHeaderOptions, trailingHeaderOptions } from "../header/headerOptions";
import { InboxSkeleton } from "../layout/loading";
import { useMobileTokens } from "../theme/useTheme";
import { Samples, Section } from "./Section";

const nothing = () => {};

export function FrameSamples() {
  const { t } = useI18n();
  const { glassFill: backgroundColor } = useMobileTokens();
  return (
    <Section title="Headers and loading">
      <View style={styles.header}>
        {cancelHeaderOptions(t("Cancel"), nothing).headerLeft()}
        {trailingHeaderOptions(t("Save"), nothing).headerRight()}
        {trailingHeaderOptions(t("Save"), nothing, true).headerRight()}
      </View>
      <Samples>
        <GlassIconButton android="mic" accessibilityLabel="Plain" onPress={nothing} />
        <GlassIconButton
          android="mic"
          accessibilityLabel="Filled"
          fallbackStyle={{ backgroundColor }}
          onPress={nothing}
        />
        <GlassIconButton android="mic" accessibilityLabel="Selected" selected onPress={nothing} />
      </Samples>
      <InboxSkeleton rows={3} />
    </Section>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: "row", justifyContent: "space-between" },
});
