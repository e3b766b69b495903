import { useRef } from "react";
import { rpcQuery } from "@/client/cache/queryCache";
import { useLoaded } from "@/client/screen/useLoaded";
import type { Bot } from "@/contract/bots/bots";
import { t } from "@/i18n/translate";

/** An older server may leave these out. */
const DEFAULTS = { description: "", instructions: "", notifyOnFinish: true };

/** The bot as it was when its settings were opened: what the user then edits is compared with it. */
export function useBot(botId: string) {
  const { data, isFresh, error, reload } = useLoaded(
    { ...rpcQuery("bots/get", { botId }), enabled: botId !== "" },
    t("Could not load bot"),
  );
  const opened = useRef<Bot>(undefined);
  if (data && isFresh && opened.current?.id !== botId) {
    opened.current = Object.assign({}, DEFAULTS, data);
  }
  return { bot: opened.current, error, reload };
}
