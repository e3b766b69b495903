/** A chat that is being arranged, in its space. */
import type { InboxBot, InboxGroup } from "@/client/chats/inboxSnapshot";
import type { BotSection } from "@/contract/bots/groups";
import type { ChatKind } from "../inbox/readState";

export interface OrganizeTarget {
  kind: ChatKind;
  spaceId: string;
  chat: InboxBot | InboxGroup;
  sections: readonly BotSection[];
}

/** The name of a section that is being typed. */
export interface SectionDraft {
  mode: "idle" | "create" | "rename";
  name: string;
}

/** Outlives the sheet, which opens anew when the phone is turned. */
export interface Organizing {
  target: OrganizeTarget;
  draft: SectionDraft;
}
