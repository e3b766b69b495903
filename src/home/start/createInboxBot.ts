/** Makes a bot without any questions, and opens its chat. What it is for, it asks there. */
import type { Href } from "expo-router";
import { allowFocusPrompt, scheduleFocusPrompt } from "@/client/chats/focusPrompt";
import { addToSearchInbox, searchInboxSession } from "@/client/chats/inboxSnapshot";
import { rpc } from "@/client/rpc/rpc";
import { t } from "@/i18n/translate";

interface Home {
  refreshBots: () => Promise<unknown>;
  openChat: (route: Href) => void;
}

export async function createInboxBot({ refreshBots, openChat }: Home): Promise<void> {
  const session = searchInboxSession();
  const isFirst = await rpc("bots/list").then(
    (bots) => bots.length === 0,
    () => false,
  );
  const input = { name: t("New bot"), notifyOnFinish: true, computerMode: "team" } as const;
  const bot = await rpc("bots/create", input);
  refreshBots().catch(() => {});
  allowFocusPrompt(bot.id);
  addToSearchInbox({ kind: "bot", chat: bot }, session);
  openChat({ pathname: "/thread", params: { botId: bot.id, name: bot.name } });
  rpc("onboarding/start", { botId: bot.id }).then(
    () => scheduleFocusPrompt(bot.id, isFirst),
    () => {},
  );
}
