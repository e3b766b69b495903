import { useState } from "react";
import { useI18n } from "@/i18n/useI18n";
import { announce } from "@/platform/announce";
import { truncatePlainText } from "@/shared/text/textCut";
import { SettingsGroup, SettingsRow } from "@/ui/controls/SettingsGroup";
import { SettingsPage } from "@/ui/layout/SettingsPage";
import { goBack } from "@/ui/navigation/goBack";
import { MessageForm } from "./MessageForm";
import { useLetter } from "./useLetter";

/** Tells the people who make the app what could be better. */
export function FeedbackScreen() {
  const { t } = useI18n();
  const [isSent, setSent] = useState(false);
  const sendLetter = useLetter();
  const thanks = t("Thank you. We read every message.");
  const send = async (body: string) => {
    const [firstLine = ""] = body.trim().split("\n", 1);
    await sendLetter(`[Feedback] ${truncatePlainText(firstLine, 80)}`, body);
    setSent(true);
    announce(thanks);
  };
  return (
    <SettingsPage>
      {isSent ? (
        <SettingsGroup>
          <SettingsRow title={thanks} />
          <SettingsRow prominent title={t("Done")} onPress={goBack} />
        </SettingsGroup>
      ) : (
        <MessageForm
          name={t("Feedback")}
          placeholder={t("What works, what doesn't, what is missing?")}
          send={send}
        />
      )}
    </SettingsPage>
  );
}
