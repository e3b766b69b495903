/** The nouns that stand in for a name that nobody should have to read. */
import { t } from "@/i18n/translate";

export const identityLabels = () => ({
  bot: t("Bot"),
  group: t("Group"),
  space: t("Space"),
  chats: t("Chats"),
  routine: t("Routine"),
  member: t("Member"),
  subagent: t("subagent"),
  owner: t("Owner"),
});
