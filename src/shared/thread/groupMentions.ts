/** Finds bots by name in what people and bots write: "@Scout, please", "hand it to Scout". */

interface Bot {
  id: string;
  name: string;
}

const NAME_CHARACTER = String.raw`[\p{L}\p{N}_-]`;
const NAME_START = `(?<!${NAME_CHARACTER})`;
const NAME_END = `(?!${NAME_CHARACTER})`;
const HANDOFF_NAME = "[a-z0-9][a-z0-9_-]{0,39}";

const literally = (name: string) => name.replace(/[\\^$.*+?()[\]{}|/]/g, "\\$&");
const same = (a: string, b: string) => a.toLowerCase() === b.toLowerCase();

export function memberName(
  members: readonly { botId: string; name: string }[] | undefined,
  botId: string | undefined,
): string | undefined {
  return botId ? members?.find((member) => member.botId === botId)?.name : undefined;
}

function mentionPattern(names: readonly string[], flags: string): RegExp {
  return new RegExp(`${NAME_START}@(${names.map(literally).join("|")})${NAME_END}`, flags);
}

export function hasMentionToken(text: string, name: string): boolean {
  const wanted = name.trim();
  return wanted !== "" && mentionPattern([wanted], "iu").test(text);
}

/** What a message says to the members that it mentions, without their names. */
export function withoutMentions(text: string, members: readonly { name: string }[]): string {
  const names = members.map(({ name }) => name.trim()).filter(Boolean);
  if (names.length === 0) return text;
  return text
    .replace(
      mentionPattern(
        names.sort((a, b) => b.length - a.length),
        "giu",
      ),
      " ",
    )
    .trim();
}

interface GroupMessage {
  members: readonly Bot[];
  explicitMentions?: readonly string[];
  text: string;
}

/** Whom a group message addresses: those it names, or else the group's first bot. */
export function resolveGroupTargetBotIds(message: GroupMessage): string[] {
  const named = mentionedBotIds(message);
  return named.length > 0 ? named : message.members.slice(0, 1).map(({ id }) => id);
}

export function mentionedBotIds(message: GroupMessage): string[] {
  const { members, explicitMentions = [], text } = message;
  const isMember = (id: string) => members.some((member) => member.id === id);
  const targets = new Set(explicitMentions.filter(isMember));
  // Longest first, so that "Ann Lee" is not read as "Ann".
  const names = ["everyone", ...members.map(({ name }) => name.trim())]
    .filter(Boolean)
    .sort((a, b) => b.length - a.length);
  for (const [, mentioned = ""] of text.matchAll(mentionPattern(names, "giu"))) {
    const everyone = same(mentioned, "everyone");
    for (const { id, name } of members) {
      if (everyone || same(name.trim(), mentioned)) targets.add(id);
    }
  }
  return [...targets];
}

export function inferHandoffTargetName(text: string): string | undefined {
  const given = new RegExp(
    String.raw`hand(?:\s{1,8}(?:this|off|it))?\s{1,8}to\s{1,8}@?(${HANDOFF_NAME})`,
    "i",
  ).exec(text);
  const taken = new RegExp(String.raw`@(${HANDOFF_NAME})\s{1,8}take`, "i");
  return given?.[1] ?? taken.exec(text)?.[1];
}

export function inferHandoffTargetBotId(text: string, bots: readonly Bot[]): string | undefined {
  const namedAfterTo = bots.find(({ name }) => {
    const wanted = name.trim();
    if (!wanted) return false;
    return new RegExp(
      String.raw`(?<![\p{L}\p{N}_])to\s{1,8}@?${literally(wanted)}${NAME_END}`,
      "iu",
    ).test(text);
  });
  const target = namedAfterTo ?? bots.find(({ name }) => hasMentionToken(text, name));
  if (target) return target.id;
  const name = inferHandoffTargetName(text)?.toLowerCase();
  return name === undefined ? undefined : bots.find((bot) => bot.name.toLowerCase() === name)?.id;
}
