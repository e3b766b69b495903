/** Opens the sheet that arranges one chat, and keeps it up to date while it is open. */

import { useCallback, useEffect, useRef, useState } from "react";
import type { InboxBot, InboxGroup } from "@/client/chats/inboxSnapshot";
import { alertFailure } from "@/client/errors/alertFailure";
import { t } from "@/i18n/translate";
import type { ChatActions } from "../inbox/chatActions";
import type { ChatKind } from "../inbox/readState";
import { BotOrganizeModal } from "../organize/BotOrganizeModal";
import type { Inbox, InboxState } from "./Inbox";
import { findOrganizeTarget, listedTarget, type OrganizeTarget } from "./organizeTarget";

export function useOrganizeSheet(inbox: Inbox, actions: ChatActions, state: InboxState) {
  const [target, setTarget] = useState<OrganizeTarget | null>(null);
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
        setTarget(found);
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
    sheet: target && (
      <OrganizeSheet
        key={target.chat.id}
        target={listedTarget(state, target.kind, target.spaceId, target.chat.id) ?? target}
        actions={actions}
        onClose={() => {
          steps.current += 1;
          setTarget(null);
        }}
      />
    ),
  };
}

interface SheetProps {
  target: OrganizeTarget;
  actions: ChatActions;
  onClose: () => void;
}

function OrganizeSheet({ target, actions, onClose }: SheetProps) {
  const { kind, chat, spaceId, sections } = target;
  return (
    <BotOrganizeModal
      bot={chat}
      sections={sections}
      onClose={onClose}
      onUpdate={(patch) => actions.updateChat(kind, chat, patch)}
      onCreateSection={(name) => actions.createSection(kind, chat, name)}
      onRenameSection={(id, name) => actions.renameSection(spaceId, id, name)}
      onDeleteSection={(id) => actions.removeSection(spaceId, id)}
    />
  );
}
