/** What the taps in the inbox do. None of it happens while the user is changing spaces. */
import { type Href, router, useNavigation, useNavigationContainerRef } from "expo-router";
import { useCallback, useMemo, useRef } from "react";
import type { InboxBot } from "@/client/chats/inboxSnapshot";
import { errorText } from "@/client/errors/errorText";
import { useVisit } from "@/client/screen/useVisit";
import { t } from "@/i18n/translate";
import { unsavedScreens } from "@/ui/navigation/unsavedScreens";
import type { ChatActions } from "../inbox/chatActions";
import type { CreateAction } from "../inbox/createMenu";
import { openMobileSpace } from "../inbox/inboxSpaces";
import type { InboxHandlers } from "../inbox/useInboxRenderItem";
import { createInboxBot } from "../start/createInboxBot";
import type { Inbox } from "./Inbox";
import { chooseInboxSpace, confirmDeleteSpace } from "./spaceMoves";

export interface HomeProps {
  /** Stands beside the open chat, and outlives it. */
  embedded?: boolean;
  onSelectSpace?: (spaceId: string) => void;
  /** Makes the inbox a list of bots to choose from. */
  onShareSelect?: (bot: InboxBot) => void;
}

const CHATS = ["thread", "group-thread"];

/**
 * Beside the inbox, a chat takes the place of the one before it, and of all else but what somebody is
 * still writing.
 */
export function useOpenChat(embedded: boolean): (route: Href) => void {
  const screens = useNavigationContainerRef();
  return useCallback(
    (route) => {
      const open = screens.getCurrentRoute() as { name: string } | undefined;
      if (embedded && open && CHATS.includes(open.name)) return router.replace(route);
      if (embedded && unsavedScreens.size === 0 && router.canDismiss()) router.dismissAll();
      router.push(route);
    },
    [embedded, screens],
  );
}

interface Organizers extends Pick<InboxHandlers, "organizeBot" | "organizeGroup"> {
  toggleCollapsed: (key: string) => void;
}

export function useHomeHandlers(
  inbox: Inbox,
  actions: ChatActions,
  props: HomeProps,
  openChat: (route: Href) => void,
  organizers: Organizers,
) {
  const navigation = useNavigation();
  const visit = useVisit();
  const latest = useRef({ ...props, ...organizers });
  latest.current = { ...props, ...organizers };

  return useMemo(() => {
    /** The second tap of two quick ones finds the screen already left. */
    const mayOpen = () => !inbox.isClosed && (latest.current.embedded || navigation.isFocused());

    const handlers: InboxHandlers = {
      // A chat tells the server that it has been read. Its row needn't wait for that.
      openBot(bot) {
        if (!mayOpen()) return;
        void openMobileSpace(bot.spaceId, () => {
          const { onShareSelect } = latest.current;
          if (onShareSelect) return onShareSelect(bot);
          inbox.setUnread("bot", bot.id, false);
          openChat({ pathname: "/thread", params: { botId: bot.id, name: bot.name } });
        });
      },
      openGroup({ id: groupId, spaceId, name }) {
        if (!mayOpen()) return;
        void openMobileSpace(spaceId, () => {
          inbox.setUnread("group", groupId, false);
          openChat({ pathname: "/group-thread", params: { groupId, name } });
        });
      },
      organizeBot: (bot) => latest.current.organizeBot(bot),
      organizeGroup: (group) => latest.current.organizeGroup(group),
      runRowAction: (kind, chat, action) => void actions.runRowAction(kind, chat, action),
      chooseInboxSpace: (spaceId) =>
        void chooseInboxSpace(inbox, spaceId, latest.current.onSelectSpace),
      confirmDeleteSpace: (space) => confirmDeleteSpace(inbox, space, latest.current.onSelectSpace),
      deleteSection(section) {
        const { account } = inbox.state.get();
        if (account) actions.deleteSection(account.spaceId, section);
      },
      toggleCollapsed: (key) => latest.current.toggleCollapsed(key),
    };
    return { handlers, runCreateAction: createRunner(inbox, openChat, visit) };
  }, [inbox, actions, navigation, openChat, visit]);
}

function createRunner(inbox: Inbox, openChat: (route: Href) => void, visit: () => () => boolean) {
  async function createBot() {
    if (inbox.state.get().isCreating) return;
    inbox.change({ isCreating: true, actionError: undefined });
    try {
      await createInboxBot({ refreshBots: () => inbox.refresh(), openChat, isHere: visit() });
    } catch (error) {
      inbox.change({ actionError: errorText(error, t("Could not create bot")) });
    } finally {
      inbox.change({ isCreating: false });
    }
  }

  return (action: CreateAction) => {
    if (inbox.isClosed) return;
    if (action === "bot") void createBot();
    else router.push(action === "group" ? "/new-group" : "/new-space");
  };
}
