import { router } from "expo-router";
import { useState } from "react";
import { rpc } from "@/client/rpc/rpc";
import { useOneAtATime } from "@/client/useOneAtATime";
import { useI18n } from "@/i18n/useI18n";
import { dialogs } from "@/platform/dialogs";
import { truncatePlainText } from "@/shared/text/textCut";
import { SettingsGroup, SettingsInputRow, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";

const LONGEST_MESSAGE = 10_000;

/** Tells the people who make the app what could be better. */
export function FeedbackScreen() {
  const { t } = useI18n();
  const [text, setText] = useState("");
  const [isSent, setSent] = useState(false);
  const { busy, run } = useOneAtATime();
  const message = text.trim();
  const send = async () => {
    const subject = `[Feedback] ${truncatePlainText(message.split("\n", 1)[0] ?? "", 80)}`;
    try {
      await rpc("support/createTicket", { subject, body: text });
      setText("");
      setSent(true);
    } catch {
      dialogs.alert(t("Could not send your message"));
    }
  };
  if (isSent) {
    return (
      <SettingsPage>
        <SettingsGroup>
          <SettingsRow title={t("Thank you. We read every message.")} />
          <SettingsRow prominent title={t("Done")} onPress={() => router.back()} />
        </SettingsGroup>
      </SettingsPage>
    );
  }
  return (
    <SettingsPage>
      <SettingsGroup>
        <SettingsInputRow
          multiline
          accessibilityLabel={t("Feedback")}
          placeholder={t("What works, what doesn't, what is missing?")}
          maxLength={LONGEST_MESSAGE}
          value={text}
          onChangeText={setText}
        />
        <SettingsRow
          prominent
          title={t("Send")}
          disabled={busy || !message}
          dimmed={busy || !message}
          onPress={() => void run(send)}
        />
      </SettingsGroup>
    </SettingsPage>
  );
}
