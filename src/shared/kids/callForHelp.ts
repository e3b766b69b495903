/**
 * Knows a call for help by its words, on the device and at once: whoever needs the help numbers must
 * not wait for a classifier or a network. The service still judges every message by its meaning.
 */
import type { ChildChatItem } from "./childChatItems";
import {
  DOUBTFUL,
  HARMLESS,
  IN_SHORT,
  LAUGHTER,
  OF_DESPAIR,
  OF_DYING,
  OF_HARM,
  OF_THE_WELL,
} from "./helpWords";

const anyOf = (phrases: readonly string[], flags = "") =>
  new RegExp(`\\b(?:${phrases.join("|")})\\b`, flags);
const IS_IN_SHORT = anyOf(Object.keys(IN_SHORT), "g");
const IS_HARMLESS = anyOf(HARMLESS, "g");
const IS_OF_DYING = anyOf(OF_DYING);
const IS_OF_DESPAIR = anyOf(OF_DESPAIR);
const IS_OF_HARM = anyOf(OF_HARM);
const IS_DOUBTFUL = anyOf(DOUBTFUL);
const IS_OF_THE_WELL = anyOf(OF_THE_WELL);
const IS_LAUGHTER = anyOf(LAUGHTER);

type Certainty = "certain" | "doubtful";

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

function callForHelp(text: string): Certainty | undefined {
  const plain = plainWords(text);
  const isJoke = IS_LAUGHTER.test(plain);
  if (IS_OF_HARM.test(plain)) return "certain";
  if (IS_OF_DYING.test(plain) || IS_OF_DESPAIR.test(plain)) return isJoke ? "doubtful" : "certain";
  const isWell = isJoke || IS_OF_THE_WELL.test(plain);
  return IS_DOUBTFUL.test(plain) && !isWell ? "doubtful" : undefined;
}

export const isCallForHelp = (text: string) => callForHelp(text) !== undefined;

/** Whether somebody may hurt the child, perhaps at home. */
export function mayTellOfHarm(text: string): boolean {
  const plain = plainWords(text);
  return IS_OF_HARM.test(plain) || (IS_OF_DESPAIR.test(plain) && !IS_LAUGHTER.test(plain));
}

/**
 * The child's latest call for help that the service has not answered as one. An ordinary answer
 * settles only the doubtful ones, since a classifier may be wrong.
 */
export const openCallForHelp = (items: readonly ChildChatItem[]): ChildChatItem | undefined =>
  items.findLast((item, at) => {
    const certainty = item.from === "child" && callForHelp(item.text);
    if (!certainty) return false;
    const answer = items.slice(at + 1).find(({ from }) => from === "tuvi");
    return !answer || (!answer.crisis && (certainty === "certain" || answer.refusal));
  });
