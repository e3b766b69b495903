/** Stands in place of the composer where the chat was deleted. What was written there can be copied. */
import { useEffect, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/useI18n";
import { KeptText } from "@/messages/cards/KeptText";
import type { ThreadIds } from "@/messages/types";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import { composerDraftScope, readComposerDraft } from "./composerDrafts";

export function GoneChat({ userId, botId, groupId }: ThreadIds & { userId: string }) {
  const { t } = useI18n();
  const { card, foreground } = useMobileTokens();
  const { bottom } = useSafeAreaInsets();
  const [draft, setDraft] = useState("");
  // The composer writes down its last words as it goes.
  useEffect(() => {
    setDraft(readComposerDraft(composerDraftScope(userId, botId, groupId)).text);
  }, [userId, botId, groupId]);
  return (
    <View style={[styles.card, { backgroundColor: card, marginBottom: Math.max(bottom + 12, 24) }]}>
      <Text accessibilityRole="alert" style={[typeScale.cardTitle, { color: foreground }]}>
        {groupId ? t("This group was deleted") : t("This bot was deleted")}
      </Text>
      {draft !== "" && <KeptText text={draft} />}
    </View>
  );
}

const styles = StyleSheet.create({ card: { borderRadius: 20, padding: 16, gap: 12 } });
