/** Conversations that reach a bot through a messaging app. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { RunTrigger } from "@/contract/thread/runValues";
import { truncatePlainText } from "../text/textCut";

export type MessagingCommand = "approve" | "decline" | "leave";

const COMMANDS = new Map<string, MessagingCommand>([
  ["YES", "approve"],
  ["NO", "decline"],
  ["LEAVE", "leave"],
]);
const LABEL_MAX_LENGTH = 64;

export const parseMessagingCommand = (text: string): MessagingCommand | null =>
  COMMANDS.get(text.trim().toUpperCase()) ?? null;

export const messagingDmSurfaceNote = (): string =>
  [
    "Chat surface: the owner also reaches you over a messaging app (iMessage/SMS, Slack, WhatsApp, or similar).",
    "That conversation and this one are the same thread; anything you reply here is mirrored to their chat.",
    "Keep replies concise. They arrive as chat messages.",
  ].join(" ");

export const messagingChannelPrivacyBlock = (): string =>
  [
    "You are posting to a group chat with multiple people through the deployment's shared messaging line.",
    "Never reveal or share the owner's personal information, memory contents, scratchpad, or 1:1 conversation contents in the group.",
    `Your posts are publicly attributed to the owner ("<name>'s agent: …").`,
    "Reply only when you add value to the group; otherwise finish silently without posting.",
  ].join("\n");

export function messagingChannelId(blocks: readonly MessageBlock[] = []): string | undefined {
  return blocks.find((block) => block.kind === "channel_message")?.channelId;
}

export const isMessagingChannelRun = (
  trigger: RunTrigger,
  blocks?: readonly MessageBlock[],
): boolean => trigger === "messaging" && Boolean(messagingChannelId(blocks));

/** Names from outside stand inside a line of a prompt, in quotes or brackets. */
export function sanitizeMessagingLabel(label: string): string {
  const line = label.replace(/["[\]\s]+/g, " ").trim();
  return truncatePlainText(line, LABEL_MAX_LENGTH);
}
