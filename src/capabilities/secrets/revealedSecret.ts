/** Shows a secret for as long as its dialog is open. It is kept nowhere. */
import type { ProcedureReply } from "@/contract/procedures/types";
import { t } from "@/i18n/translate";
import { clipboard } from "@/platform/clipboard";
import { dialogs } from "@/platform/dialogs";
import { presentMessageActionSheet } from "@/ui/sheets/actionSheet";

const copy = (text: string) => void clipboard.writeText(text).catch(() => {});

export function presentRevealedSecret(
  title: string,
  secret: ProcedureReply<"vault/reveal">,
  colorScheme: "light" | "dark",
) {
  const isLogin = "fields" in secret;
  const text = isLogin
    ? secret.fields.map(({ label, value }) => `${label}\n${value}`).join("\n\n")
    : secret.value;
  const copyField = () =>
    presentMessageActionSheet({
      title,
      colorScheme,
      cancel: t("Cancel"),
      more: t("More"),
      actions: (isLogin ? secret.fields : []).map(({ label, value }) => ({
        text: t("Copy {label}", { label }),
        onPress: () => copy(value),
      })),
    });
  dialogs.alert(title, text, [
    { text: t("Copy"), onPress: () => (isLogin ? copyField() : copy(text)) },
    { text: t("Done"), style: "cancel" },
  ]);
}
