/** Opens the sheet that arranges one chat, and keeps it up to date while it is open. */

import { useCallback, useEffect, useRef, useState } from "react";
import type { InboxBot, InboxGroup } from "@/client/chats/inboxSnapshot";
import { alertFailure } from "@/client/errors/alertFailure";
import { t } from "@/i18n/translate";
import type { ChatActions } from "../inbox/chatActions";
import type { ChatKind } from "../inbox/readState";
import { BotOrganizeModal } from "../organize/BotOrganizeModal";
import type { OrganizeTarget, Organizing } from "../organize/organizing";
import type { Inbox, InboxState } from "./Inbox";
import { findOrganizeTarget, listedTarget } from "./organizeTarget";

export function useOrganizeSheet(inbox: Inbox, actions: ChatActions, state: InboxState) {
  const [organizing, setOrganizing] = useState(inbox.organizing);
  /** Counts what was asked for and what was closed: only the last of them matters. */
  const steps = useRef(0);
  useEffect(
    () => () => {
      steps.current += 1;
    },
    [],
  );

  const organize = useCallback(
    async (kind: ChatKind, chat: InboxBot | InboxGroup) => {
      steps.current += 1;
      const own = steps.current;
      try {
        const found = await findOrganizeTarget(inbox.state.get(), kind, chat);
        if (!found || own !== steps.current) return;
        inbox.organizing = { target: found, draft: { mode: "idle", name: "" } };
        setOrganizing(inbox.organizing);
        void inbox.load();
      } catch (error) {
        if (own !== steps.current) return;
        alertFailure(t("Could not load bots"), error);
      }
    },
    [inbox],
  );

  return {
    organizeBot: (bot: InboxBot) => void organize("bot", bot),
    organizeGroup: (group: InboxGroup) => void organize("group", group),
    sheet: organizing && (
      <OrganizeSheet
        key={organizing.target.chat.id}
        target={currentTarget(state, organizing.target)}
        draft={organizing.draft}
        actions={actions}
        onClose={() => {
          steps.current += 1;
          inbox.organizing = undefined;
          setOrganizing(undefined);
        }}
      />
    ),
  };
}

const currentTarget = (state: InboxState, target: OrganizeTarget) =>
  listedTarget(state, target.kind, target.spaceId, target.chat.id) ?? target;

interface SheetProps extends Organizing {
  actions: ChatActions;
  onClose: () => void;
}

function OrganizeSheet({ target, draft, actions, onClose }: SheetProps) {
  const { kind, chat, spaceId, sections } = target;
  return (
    <BotOrganizeModal
      bot={chat}
      sections={sections}
      draft={draft}
      onClose={onClose}
      onUpdate={(patch) => actions.updateChat(kind, chat, patch)}
      onArchive={() => void actions.runRowAction(kind, chat, "archive")}
      onCreateSection={(name) => actions.createSection(kind, chat, name)}
      onRenameSection={(id, name) => actions.renameSection(spaceId, id, name)}
      onDeleteSection={(id) => actions.removeSection(spaceId, id)}
    />
  );
}
