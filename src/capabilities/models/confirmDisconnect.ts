import { t } from "@/i18n/translate";
import { confirm } from "@/ui/sheets/confirm";

/** Before a provider is disconnected, which reaches further than the space on the screen. */
export const confirmDisconnect = (name: string, disconnect: () => unknown) =>
  confirm(
    {
      title: t("Disconnect {name}?", { name }),
      message: t("This removes the connection from every space."),
      action: t("Disconnect"),
    },
    disconnect,
  );
