/** What bots have said since the user last heard from the chat. */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { isDurableMessage } from "@/shared/live/liveMessages";
import { plainTextFromMarkdown } from "@/shared/text/plainText";
import { memberName } from "@/shared/thread/groupMentions";
import { speechFromBlocks } from "@/shared/voice/speechFromBlocks";

export const newestStored = (messages: readonly ThreadMessage[]) =>
  messages.findLast(isDurableMessage)?.id;

/** Calls say nothing of a choice, but it waits for an answer. */
const textOf = (block: MessageBlock) =>
  block.kind === "choice"
    ? [block.question, block.options.map(({ label }) => label).join(", ")].join("\n")
    : speechFromBlocks([block]);

/** In a group each answer comes with its bot's name. `heardId` is empty where the chat was. */
export function answersSince(
  { messages, members }: Pick<ThreadSnapshot, "messages" | "members">,
  heardId: string | undefined,
): string[] {
  const heard = messages.findIndex(({ id }) => id === heardId);
  if (heard < 0 && heardId !== "") return [];
  return messages
    .slice(heard + 1)
    .filter((message) => message.role === "bot" && isDurableMessage(message))
    .flatMap(({ blocks, botId }) => {
      const text = plainTextFromMarkdown(blocks.map(textOf).filter(Boolean).join("\n")).trim();
      const name = memberName(members, botId);
      return text ? [name ? `${name}: ${text}` : text] : [];
    });
}
