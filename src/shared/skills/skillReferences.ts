/**
 * How a person names a skill in a message, and what the model gets to read in its place:
 * "/Name" on the first line forces a skill, "@Name" anywhere mentions one.
 */
import type { AgentSkill } from "@/contract/bots/agentSkills";

type SkillText = Pick<AgentSkill, "name" | "content">;

interface Mention {
  /** As the list of skills writes it. */
  name: string;
  start: number;
  end: number;
}

const NAME_MAX_LENGTH = 80;
const FORCED_SKILL = /^(?:\/|use\s+skill:\s*)/i;
/** Actions of the composer that begin like a skill. */
const COMPOSER_ACTION = /^(?:chat\s+settings|settings:)/i;

/**
 * An `@` counts at the start of the text or behind one of these, which keeps `me@pdf` out.
 */
const BEFORE_MENTION = /[\s(,，。、；：！？（【「『《]/;
const AFTER_MENTION = /[\s,.)，。、；：！？）】」』》]/;
/**
 * One to six words. The double negative at the end means that the text stops there or a closing
 * mark follows. The sticky flag ties the match to `lastIndex`, so that has to be set before each
 * use.
 */
const MENTIONED_WORDS =
  /[A-Za-z][\w-]*(?: +[A-Za-z][\w-]*){0,5}(?![^\s,.)，。、；：！？）】」』》])/y;
const STOP_WORDS = new Set(
  "then and or to for with from via before after please the a an".split(" "),
);

/**
 * Gives the name whether or not such a skill exists: `/etc/hosts` yields `etc/hosts`, and the
 * caller has to look it up.
 */
export function extractForcedSkillName(text: string): { name: string; rest: string } | undefined {
  const message = text.trimStart();
  const command = FORCED_SKILL.exec(message)?.[0];
  if (command === undefined) return undefined;
  // The search starts behind the command, since `use skill:` also takes in line breaks that follow
  // it. The name may then stand on a later line.
  const lineEnd = message.indexOf("\n", command.length);
  const line = message.slice(command.length, lineEnd === -1 ? undefined : lineEnd);
  const name = line.trim().replace(/^\/+/, "").trim();
  // Tests the untrimmed line, because trimming would already have removed a carriage return at its
  // end.
  if (/[\r\u2028\u2029]/.test(line) || !name || name.length > NAME_MAX_LENGTH) return undefined;
  if (COMPOSER_ACTION.test(name)) return undefined;
  return { name, rest: lineEnd === -1 ? "" : message.slice(lineEnd + 1).trimStart() };
}

/** The skills that a text mentions. Without a list of names, whatever reads like one counts. */
export function extractRoutineSkillMentions(text: string, names: readonly string[] = []): string[] {
  // With known names the result runs from longest to shortest; guessed ones keep the order of the
  // text. Names that differ in letter case are given once.
  const found = names.length === 0 ? guessMentions(text) : mentionedNames(text, names);
  return [...namesByKey(found).values()];
}

export function findSkillByName<Skill extends Pick<AgentSkill, "name">>(
  skills: readonly Skill[],
  name: string,
): Skill | undefined {
  // A blank name finds nothing, even if a skill in the list has a blank name too.
  const key = nameKey(name);
  return key ? skills.find((skill) => nameKey(skill.name) === key) : undefined;
}

export function formatForcedSkillPrompt(name: string, content: string, rest = ""): string {
  const lines = [`Use skill: ${name}`, "", content.trim()];
  if (rest.trim()) lines.push("", rest.trim());
  return lines.join("\n");
}

/** Puts the texts of the named skills into the prompt. */
export function expandSkillReferencesInPrompt(
  prompt: string,
  skills: readonly SkillText[],
): string {
  const forced = extractForcedSkillName(prompt);
  const skill = forced && findSkillByName(skills, forced.name);
  // An unknown forced name falls through to the mentions below. When the skill is found, mentions
  // in the rest of the message stay as they are.
  if (forced && skill) {
    // Expanding a prompt twice must not add the same text twice: the first result again begins
    // with `Use skill:` and the skill's content, so it comes back as it was.
    return startsWithSkill(forced.rest, skill.content)
      ? prompt.trimStart()
      : formatForcedSkillPrompt(skill.name, skill.content, forced.rest);
  }

  const names = skills.map(({ name }) => name);
  const blocks = extractRoutineSkillMentions(prompt, names)
    .map((name) => findSkillByName(skills, name))
    .filter((mentioned) => mentioned !== undefined)
    .map((mentioned) => formatForcedSkillPrompt(mentioned.name, mentioned.content));
  if (blocks.length === 0) return prompt;
  const remaining = replaceMentions(prompt, names, () => "")
    .replace(/[ \t]{2,}/g, " ")
    .trim();
  return [...blocks, ...(remaining ? [remaining] : [])].join("\n\n");
}

export function renameRoutineSkillMentions(
  text: string,
  renames: ReadonlyMap<string, string>,
): string {
  const newNames = new Map([...renames].map(([from, to]) => [nameKey(from), to]));
  return replaceMentions(
    text,
    [...renames.keys()],
    ({ name }) => `@${newNames.get(nameKey(name)) ?? name}`,
  );
}

function startsWithSkill(text: string, content: string): boolean {
  const skill = content.trim();
  const message = text.trim();
  // The content must end at a line break or the end of the message: `Read it. Now` does not carry
  // `Read it.`. Empty content is ruled out, as any message starts with it.
  return (
    skill !== "" && message.startsWith(skill) && /^(?:$|\r?\n)/.test(message.slice(skill.length))
  );
}

function guessMentions(text: string): string[] {
  const found: string[] = [];
  for (const at of mentionStarts(text)) {
    MENTIONED_WORDS.lastIndex = at + 1;
    const words = MENTIONED_WORDS.exec(text)?.[0].split(/\s+/) ?? [];
    // Drops stop words from the end but keeps at least one word: `Alice then` becomes `Alice`,
    // while `Alice please send it` stays whole.
    while (words.length > 1 && STOP_WORDS.has(words.at(-1)?.toLowerCase() ?? "")) words.pop();
    const name = words.join(" ");
    if (name && name.toLowerCase() !== "everyone") found.push(name);
  }
  return found;
}

/** In the order of the names, longest first. */
function mentionedNames(text: string, names: readonly string[]): string[] {
  const found = new Set(findMentions(text, names).map(({ name }) => name));
  return longestFirst(names).filter((name) => found.has(name));
}

function replaceMentions(
  text: string,
  names: readonly string[],
  replacement: (mention: Mention) => string,
): string {
  let result = "";
  let done = 0;
  for (const mention of findMentions(text, names)) {
    result += text.slice(done, mention.start) + replacement(mention);
    done = mention.end;
  }
  return result + text.slice(done);
}

/**
 * Where a longer name fits, a shorter one that begins alike is not meant. Each length is tried once,
 * however many skills there are.
 */
function findMentions(text: string, names: readonly string[]): Mention[] {
  const known = namesByKey(longestFirst(names));
  // Maps and sets keep insertion order, so the lengths run from longest to shortest, as the names
  // did.
  const lengths = new Set([...known.values()].map((name) => name.length));
  const found: Mention[] = [];
  for (const start of mentionStarts(text)) {
    // A name may itself hold an `@`. Skipping one inside the last mention keeps the ranges apart
    // and in order, which `replaceMentions` relies on.
    if (start < (found.at(-1)?.end ?? 0)) continue;
    for (const length of lengths) {
      const end = start + 1 + length;
      const isWhole = end === text.length || AFTER_MENTION.test(text.charAt(end));
      const name = isWhole ? known.get(text.slice(start + 1, end).toLowerCase()) : undefined;
      if (name === undefined) continue;
      found.push({ name, start, end });
      break;
    }
  }
  return found;
}

function mentionStarts(text: string): number[] {
  const starts: number[] = [];
  for (let at = text.indexOf("@"); at !== -1; at = text.indexOf("@", at + 1)) {
    if (at === 0 || BEFORE_MENTION.test(text.charAt(at - 1))) starts.push(at);
  }
  return starts;
}

/**
 * Sorting is stable: names of equal length keep their given order, which decides whose spelling
 * `namesByKey` keeps.
 */
function longestFirst(names: readonly string[]): string[] {
  return names
    .map((name) => name.trim())
    .filter((name) => name !== "")
    .sort((a, b) => b.length - a.length);
}

/** Of names that differ only in their letter case, the first. */
function namesByKey(names: readonly string[]): Map<string, string> {
  const byKey = new Map<string, string>();
  for (const name of names) if (!byKey.has(nameKey(name))) byKey.set(nameKey(name), name);
  return byKey;
}

const nameKey = (name: string) => name.trim().toLowerCase();
