/** Gives the blocks of a message that name somebody a name that can be shown. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import { displayName } from "./displayName";
import { identitySource, preserveIdentitySource } from "./identitySource";

/** The words, in the reader's language, that stand in for names that can't be shown. */
export interface IdentityLabels {
  bot: string;
  group: string;
  space: string;
  chats: string;
  routine: string;
  member: string;
  subagent: string;
  owner: string;
}

type BlockLabels = Pick<IdentityLabels, "bot" | "member" | "subagent">;

const ENGLISH: BlockLabels = { bot: "Bot", member: "Member", subagent: "subagent" };

const NAMES = new Map<string, { field: string; label: keyof BlockLabels }>([
  ["bot_message_sent", { field: "toBotName", label: "bot" }],
  ["bot_message_received", { field: "fromBotName", label: "bot" }],
  ["subagent", { field: "name", label: "subagent" }],
  ["child_bot", { field: "name", label: "bot" }],
  ["channel_message", { field: "fromLabel", label: "member" }],
]);

export function displayMessageBlock(
  block: MessageBlock,
  labels: BlockLabels = ENGLISH,
): MessageBlock {
  const source = identitySource(block);
  const named = NAMES.get(source.kind);
  if (!named) return source;
  const name = (source as Record<string, unknown>)[named.field];
  const shown = displayName(typeof name === "string" ? name : "", labels[named.label]);
  return preserveIdentitySource(block, { ...source, [named.field]: shown });
}
