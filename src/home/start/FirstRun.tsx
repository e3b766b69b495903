/** Welcomes a user who has no chats yet, with three things to try. */
import type { Href } from "expo-router";
import { useRef } from "react";
import { StyleSheet, Text, View } from "react-native";
import { accountRpcQuery } from "@/client/cache/queryCache";
import { alertFailure } from "@/client/errors/alertFailure";
import { offerModelSettings } from "@/client/outbox/unsentSends";
import { useLoaded } from "@/client/screen/useLoaded";
import { useOneAtATime } from "@/client/screen/useOneAtATime";
import { useVisit } from "@/client/screen/useVisit";
import { useI18n } from "@/i18n/useI18n";
import { isConsentRefused } from "@/shared/consent/consentGate";
import { isModelRequiredSendError } from "@/shared/runs/runErrorTexts";
import { BrandMoment } from "@/ui/brand/BrandMoment";
import { ChapterMoment } from "@/ui/brand/ChapterMoment";
import { useDisplayFont } from "@/ui/brand/displayFont";
import { NativeActionButton } from "@/ui/controls/NativeActionButton";
import { useMobileTokens } from "@/ui/theme/useTheme";
import { typeScale } from "@/ui/tokens/tokens";
import {
  computersUnavailable,
  type StarterKind,
  type StarterProgress,
  starterLabel,
  startStarterTask,
} from "./starterTasks";

export function FirstRun({ openChat }: { openChat: (route: Href) => void }) {
  const { t } = useI18n();
  const { foreground, mutedForeground } = useMobileTokens();
  const font = useDisplayFont();
  // The card works without the account: computers then count as available.
  const { data: account } = useLoaded(accountRpcQuery("me"));
  const computer = !computersUnavailable(account?.sandboxProvider);
  const visit = useVisit();
  const { busy, run } = useOneAtATime();
  const progress = useRef<StarterProgress>({}).current;

  const start = (kind: StarterKind): Promise<void> =>
    run(async () => {
      const isHere = visit();
      const { timezone } = account ?? {};
      try {
        await startStarterTask(kind, { openChat, isHere, progress, timezone, computer });
      } catch (error) {
        if (isConsentRefused(error)) return;
        if (isModelRequiredSendError(error)) return offerModelSettings();
        // The new bot stands in the inbox by then, and this card may have gone.
        alertFailure(progress.failure ?? "", error, () => void start(kind));
      }
    });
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

const styles = StyleSheet.create({
  card: { margin: 16, paddingHorizontal: 20, paddingVertical: 32, gap: 20, alignItems: "center" },
  title: { fontSize: 36, lineHeight: 38, textAlign: "center" },
  actions: { alignSelf: "stretch", gap: 12 },
  note: { textAlign: "center" },
});
