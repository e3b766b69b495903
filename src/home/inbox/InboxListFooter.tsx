/** What follows the last chat: the way to those that were put away. */
import { router } from "expo-router";
import { Pressable, StyleSheet, Text } from "react-native";
import { useI18n } from "@/i18n/useI18n";
import { useThemedStyles } from "@/ui/theme/useTheme";
import { createHomeStyles, createSectionStyles } from "./homeStyles";
import { FoldedSymbol } from "./InboxHeadings";

interface FooterProps {
  createHint: boolean;
  archivedCount: number;
}

export function InboxListFooter({ createHint, archivedCount }: FooterProps) {
  const { t } = useI18n();
  const { hint } = useThemedStyles(createHomeStyles);
  return (
    <>
      {createHint && <Text style={hint}>{t("Tap + to create a bot")}</Text>}
      {archivedCount > 0 && <ArchivedChatsRow count={archivedCount} />}
    </>
  );
}

function ArchivedChatsRow({ count }: { count: number }) {
  const { t } = useI18n();
  const section = useThemedStyles(createSectionStyles);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={`${t("Archived")}, ${count}`}
      onPress={() => router.push("/archived-bots")}
      style={({ pressed }) => [section.row, styles.archived, pressed && styles.pressed]}
    >
      <Text style={section.title}>{t("Archived")}</Text>
      <Text style={section.count}>{count}</Text>
      <FoldedSymbol />
    </Pressable>
  );
}

const styles = StyleSheet.create({ archived: { marginTop: 8 }, pressed: { opacity: 0.55 } });
