import { StyleSheet, View } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { MenuView } from "@/ui/controls/MenuView";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useResolvedAppearance } from "@/ui/theme/useTheme";
import type { SourceKind } from "./sourceForm";

/** What somebody adds that the catalogue doesn't have. */
export type Adding = SourceKind | "github";

export function AddCustomMenu({ onChoose }: { onChoose: (kind: Adding) => void }) {
  const { t } = useI18n();
  const colorScheme = useResolvedAppearance();
  const entries: [Adding, string][] = [
    ["github", t("From GitHub")],
    ["mcp", t("MCP server")],
    ["api", "OpenAPI"],
    ["graphql", "GraphQL"],
    ["executor", "Executor"],
    ["treg", "Treg"],
  ];
  return (
    <View style={styles.corner}>
      <MenuView
        colorScheme={colorScheme}
        actions={entries.map(([id, title]) => ({ id, title }))}
        onPressAction={({ nativeEvent }) => onChoose(nativeEvent.event as Adding)}
      >
        <NativeActionButton
          label={t("Add custom")}
          icon={{ ios: "plus", android: "add" }}
          variant="text"
        />
      </MenuView>
    </View>
  );
}

const styles = StyleSheet.create({ corner: { alignSelf: "flex-end" } });
