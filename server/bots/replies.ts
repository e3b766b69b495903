/** Who answers a message, and with which script. */
import { resolveGroupTargetBotIds } from "@/shared/thread/groupMentions";
import type { Account } from "../world/Account";
import type { Message, Run } from "../world/records";
import type { Space } from "../world/Space";
import type { Thread } from "../world/Thread";
import { BotRun } from "./BotRun";
import { scriptFor } from "./scripts";

const textOf = ({ blocks }: Message) =>
  blocks.flatMap((block) => (block.kind === "text" ? [block.text] : [])).join(" ");

export const isMessageFor = (message: Message, wanted: string) =>
  wanted !== "" && textOf(message).toLowerCase().includes(wanted);

export function startReplies(said: {
  account: Account;
  space: Space;
  thread: Thread;
  message: Message;
  botId?: string | undefined;
  groupId?: string | undefined;
}): Run[] {
  const { account, space, thread, message, botId, groupId } = said;
  const text = textOf(message);
  const group = groupId && space.groups.get(groupId);
  const members = group
    ? group.members.map((member) => ({ id: member.botId, name: member.name }))
    : [];
  const botIds = botId ? [botId] : resolveGroupTargetBotIds({ members, text });
  return botIds.map((id) => {
    const run = new BotRun({ thread, botId: id, userId: account.id, trigger: "user" });
    void run.play((own) => scriptFor(text)({ run: own, account, space, botId: id, text }));
    return run.record;
  });
}
