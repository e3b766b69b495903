/** Gives imported things names that are not taken yet, and writes the new name into a skill. */
import { truncatePlainText } from "../text/textCut";

const NAME_MAX_LENGTH = 80;
const PLAIN_NAME = /^[A-Za-z0-9][A-Za-z0-9_ .-]*$/;
/** Words that YAML reads as something else than text when they stand without quotes. */
const NOT_TEXT = /^(?:true|false|null|yes|no|on|off|-?\d+(?:\.\d+)?)$/i;

/** Up to where the numbers of a name are taken: thousands of things can come with the same one. */
const usedNumbers = new WeakMap<Set<string>, Map<string, number>>();

/** Adds the name that it gives to those that are taken, all in lower case. */
export function freeName(name: string, taken: Set<string>, extension = ""): string {
  const hasExtension = extension !== "" && name.toLowerCase().endsWith(extension);
  const base = hasExtension ? name.slice(0, -extension.length) : name;
  const ending = name.slice(base.length);
  const numbers = usedNumbers.get(taken) ?? new Map<string, number>();
  usedNumbers.set(taken, numbers);
  let number = numbers.get(name.toLowerCase()) ?? 1;
  let free = name;
  while (taken.has(free.toLowerCase())) {
    number++;
    const suffix = `-${number}${ending}`;
    free = truncatePlainText(base, Math.max(NAME_MAX_LENGTH - suffix.length, 1)) + suffix;
  }
  numbers.set(name.toLowerCase(), number);
  taken.add(free.toLowerCase());
  return free;
}

/** Changes the line from which the name is read, and nothing else. */
export function renameSkillMd(text: string, name: string): string {
  // Lines, each followed by its line end.
  const parts = text.split(/(\r\n|\r|\n)/);
  if (parts[0]?.replace(/^\uFEFF/, "") !== "---") return text;
  const end = parts.findIndex((part, at) => at > 0 && part.startsWith("---"));
  const nameAt = parts
    .slice(0, Math.max(end, 0))
    .findLastIndex((part) => /^name[ \t]*:/.test(part));
  if (nameAt === -1) return text;

  const line = parts[nameAt] ?? "";
  const key = line.slice(0, line.indexOf(":") + 1);
  const isBlock = /^[ \t]*[|>]/.test(line.slice(key.length));
  let next = nameAt + 2;
  while (isBlock && next < end && /^(?:[ \t]|$)/.test(parts[next] ?? "")) next += 2;
  const isPlain = PLAIN_NAME.test(name) && !name.endsWith(" ") && !NOT_TEXT.test(name);
  const renamed = `${key} ${isPlain ? name : JSON.stringify(name)}`;
  const lineEnd = parts[nameAt + 1] ?? "";
  return [...parts.slice(0, nameAt), renamed, lineEnd, ...parts.slice(next)].join("");
}
