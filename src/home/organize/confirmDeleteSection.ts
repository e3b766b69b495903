import type { BotSection } from "@/contract/bots/groups";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";

export function confirmDeleteSection({ name }: Pick<BotSection, "name">, onConfirm: () => void) {
  dialogs.alert(
    t("Delete {name}?", { name }),
    t("Its bots and groups are kept and leave the section."),
    [
      { text: t("Cancel"), style: "cancel" },
      { text: t("Delete"), style: "destructive", onPress: onConfirm },
    ],
  );
}
