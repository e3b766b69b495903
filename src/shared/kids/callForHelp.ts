/**
 * Knows a call for help by its words, on the device and at once: whoever needs the help numbers must
 * not wait for a judge or a network. Words do no more than that: the judge reads every message by its
 * meaning, and decides.
 */
import type { ChildChatItem } from "./childChatItems";
import { HARMLESS, IN_SHORT, LAUGHTER, OF_DYING, OF_HARM } from "./helpWords";

const anyOf = (phrases: readonly string[], flags = "") =>
  new RegExp(`\\b(?:${phrases.join("|")})\\b`, flags);
const IS_IN_SHORT = anyOf(Object.keys(IN_SHORT), "g");
const IS_HARMLESS = anyOf(HARMLESS, "g");
const IS_OF_DYING = anyOf(OF_DYING);
const IS_OF_HARM = anyOf(OF_HARM);
const IS_LAUGHTER = anyOf(LAUGHTER);

const plainWords = (text: string) =>
  text
    .toLowerCase()
    .normalize("NFD")
    .replace(/\p{M}/gu, "")
    .replace(/['’]/g, "")
    .replace(/\s\+\s/g, " mais ")
    .replace(/\s+/g, " ")
    .replace(IS_IN_SHORT, (word) => IN_SHORT[word] ?? word)
    .replace(IS_HARMLESS, "");

/** Whether somebody may hurt the child, perhaps at home. */
export const mayTellOfHarm = (text: string) => IS_OF_HARM.test(plainWords(text));

export function isCallForHelp(text: string): boolean {
  const plain = plainWords(text);
  return IS_OF_HARM.test(plain) || (IS_OF_DYING.test(plain) && !IS_LAUGHTER.test(plain));
}

/** The child's latest call for help that the service has not answered as one. */
export const openCallForHelp = (items: readonly ChildChatItem[]): ChildChatItem | undefined =>
  items.findLast(({ from, text }, at) => {
    if (from !== "child" || !isCallForHelp(text)) return false;
    const answer = items.slice(at + 1).find((each) => each.from === "tuvi");
    return !answer?.crisis;
  });
