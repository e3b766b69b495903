import { Pressable, StyleSheet } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { MenuView } from "@/ui/controls/MenuView";
import { NativeSymbol } from "@/ui/controls/NativeSymbol";
import { androidRipple, native, useMobileTokens } from "@/ui/theme/useTheme";
import type { SourceKind } from "./sourceForm";

/** What somebody adds that the catalogue doesn't have. */
export type Adding = SourceKind | "github";

export function AddCustomMenu({ onChoose }: { onChoose: (kind: Adding) => void }) {
  const { t } = useI18n();
  useMobileTokens();
  const entries: [Adding, string][] = [
    ["github", t("From GitHub")],
    ["mcp", t("MCP server")],
    ["api", "OpenAPI"],
    ["graphql", "GraphQL"],
    ["executor", "Executor"],
    ["treg", "Treg"],
  ];
  return (
    <MenuView
      actions={entries.map(([id, title]) => ({ id, title }))}
      onPressAction={({ nativeEvent }) => onChoose(nativeEvent.event as Adding)}
    >
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t("Add custom")}
        android_ripple={androidRipple()}
        style={[styles.button, { backgroundColor: native.groupedCell }]}
      >
        <NativeSymbol android="add" size={22} />
      </Pressable>
    </MenuView>
  );
}

const styles = StyleSheet.create({
  button: {
    width: 44,
    height: 44,
    borderRadius: 22,
    overflow: "hidden",
    alignItems: "center",
    justifyContent: "center",
  },
});
