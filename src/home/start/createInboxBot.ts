/** Makes a bot without any questions, and opens its chat. There the bot asks what it is for. */
import type { Href } from "expo-router";
import { allowFocusPrompt, scheduleFocusPrompt } from "@/client/chats/focusPrompt";
import { addToSearchInbox, searchInboxSession } from "@/client/chats/inboxSnapshot";
import { makeBot } from "@/client/chats/makeBot";
import { rpc } from "@/client/rpc/rpc";
import { t } from "@/i18n/translate";

interface Home {
  refreshBots: () => Promise<unknown>;
  openChat: (route: Href) => void;
  /** False once the user has moved on. The bot then waits in the inbox. */
  isHere: () => boolean;
}

export async function createInboxBot({ refreshBots, openChat, isHere }: Home): Promise<void> {
  const isSameSession = searchInboxSession();
  const isFirst = await rpc("bots/list").then(
    (bots) => bots.length === 0,
    () => false,
  );
  const bot = await makeBot(t("New bot"));
  refreshBots().catch(() => {});
  addToSearchInbox({ kind: "bot", chat: bot }, isSameSession);
  const isOpened = isHere();
  if (isOpened) {
    allowFocusPrompt(bot.id);
    openChat({ pathname: "/thread", params: { botId: bot.id, name: bot.name } });
  }
  rpc("onboarding/start", { botId: bot.id }).then(
    () => isOpened && scheduleFocusPrompt(bot.id, isFirst),
    () => {},
  );
}
