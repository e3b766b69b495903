/** What can be begun from the inbox. */
import { t } from "@/i18n/translate";
import type { MenuAction } from "@/ui/controls/menuActions";

export type CreateAction = "bot" | "group" | "space";

export const createMenuActions = (): (MenuAction & { id: CreateAction })[] => [
  { id: "bot", title: t("New bot"), image: require("./icons/new-bot.png") },
  { id: "group", title: t("New group chat"), image: require("./icons/new-group.png") },
  { id: "space", title: t("New private space"), image: require("./icons/new-space.png") },
];
