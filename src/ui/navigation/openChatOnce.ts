import { type Href, router } from "expo-router";
import { threadRouteId } from "./threadSpace";

/** Goes back to the chat where it is open already. */
export const openChatOnce = (chat: Href) =>
  router.push(chat, { dangerouslySingular: (name, params) => threadRouteId(name, params) });
