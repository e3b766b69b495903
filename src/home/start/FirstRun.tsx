/** Welcomes a user who has no chats yet, with three things to try. */
import type { Href } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { StyleSheet, Text, View } from "react-native";
import { errorText } from "@/client/errors/errorText";
import { rpc } from "@/client/rpc/rpc";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { BrandMoment } from "@/ui/brand/BrandMoment";
import { ChapterMoment } from "@/ui/brand/ChapterMoment";
import { useDisplayFont } from "@/ui/brand/displayFont";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import {
  computersUnavailable,
  type StarterKind,
  starterLabel,
  startStarterTask,
} from "./starterTasks";

export function FirstRun({ openChat }: { openChat: (route: Href) => void }) {
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  const font = useDisplayFont();
  const account = useAccount();
  const computer = !computersUnavailable(account?.sandboxProvider);
  const isRunning = useRef(false);
  const [busy, setBusy] = useState(false);

  const start = async (kind: StarterKind) => {
    if (isRunning.current) return;
    isRunning.current = true;
    setBusy(true);
    try {
      await startStarterTask(kind, { openChat, timezone: account?.timezone, computer });
    } catch (error) {
      dialogs.alert(t("Could not create bot"), errorText(error));
    } finally {
      isRunning.current = false;
      setBusy(false);
    }
  };
  return (
    <ChapterMoment style={styles.card} radius={28}>
      <BrandMoment kind="welcome" size={144} />
      <Text accessibilityRole="header" style={[styles.title, { color: foreground }, font]}>
        {t("Leave it to Tuvi.")}
      </Text>
      <View style={styles.actions}>
        <NativeActionButton
          label={starterLabel("watch")}
          prominence="primary"
          busy={busy}
          onPress={() => void start("watch")}
        />
        {!computer && (
          <Text style={[typeScale.footnote, styles.note, { color: mutedForeground }]}>
            {t("Computers are unavailable here.")}
          </Text>
        )}
        {(["routine", "voice"] as const).map((kind) => (
          <NativeActionButton
            key={kind}
            label={starterLabel(kind)}
            prominence="secondary"
            fill
            disabled={busy}
            onPress={() => void start(kind)}
          />
        ))}
      </View>
    </ChapterMoment>
  );
}

/** The card works without it: computers then count as available. */
function useAccount() {
  const [account, setAccount] = useState<ProcedureReply<"me">>();
  useEffect(() => {
    rpc("me").then(setAccount, () => {});
  }, []);
  return account;
}

const styles = StyleSheet.create({
  card: { margin: 16, paddingHorizontal: 20, paddingVertical: 32, gap: 20, alignItems: "center" },
  title: { fontSize: 36, lineHeight: 38, textAlign: "center" },
  actions: { alignSelf: "stretch", gap: 12 },
  note: { textAlign: "center" },
});
