import { router } from "expo-router";
import { isHostedService } from "@/client/server/hostedService";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";

/** Says what is missing, and leads to where it can be mended. The hosted service has no such place. */
export function offerVoiceSettings(title: string, message: string, leave: string) {
  if (isHostedService()) return dialogs.alert(title, message);
  dialogs.alert(title, message, [
    { text: leave, style: "cancel" },
    { text: t("Open Voice"), onPress: () => router.push("/voice") },
  ]);
}
