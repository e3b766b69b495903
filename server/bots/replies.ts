/** Who answers a message, and with which script. */
import { expandSkillReferencesInPrompt } from "@/shared/skills/skillReferences";
import { resolveGroupTargetBotIds } from "@/shared/thread/groupMentions";
import { answeringModel } from "../models/roles";
import type { Account } from "../world/Account";
import { type Message, type Run, textOf } from "../world/records";
import type { Space } from "../world/Space";
import type { Thread } from "../world/Thread";
import { BotRun } from "./BotRun";
import { scriptFor } from "./scripts";

interface Place {
  account: Account;
  space: Space;
  thread: Thread;
}

interface Task {
  botId: string;
  text: string;
  trigger: Run["trigger"];
  routineId?: string;
  callId?: string | undefined;
}

export function startRun({ account, space, thread }: Place, task: Task): Run {
  const { botId, text, callId } = task;
  const prompt = expandSkillReferencesInPrompt(text, [...account.skills.values()]);
  const run = new BotRun({ thread, userId: account.id, ...task });
  void run.play(() => {
    const model = answeringModel({ account, space }, space.bots.get(botId));
    run.answersWith(model);
    const scene = { run, account, space, botId, text, prompt, callId, model: model.name };
    return scriptFor(text)(scene);
  });
  return run.record;
}

interface Said {
  message: Message;
  /** The bots that the composer bound to names in the text. */
  mentions: readonly string[];
  botId?: string | undefined;
  groupId?: string | undefined;
}

export function startReplies(place: Place, { message, mentions, botId, groupId }: Said): Run[] {
  const text = textOf(message);
  const group = groupId && place.space.groups.get(groupId);
  const members = group ? group.members.map((member) => ({ ...member, id: member.botId })) : [];
  const botIds = botId
    ? [botId]
    : resolveGroupTargetBotIds({ members, explicitMentions: mentions, text });
  return botIds.map((id) =>
    startRun(place, { botId: id, text, trigger: "user", callId: message.callId }),
  );
}
