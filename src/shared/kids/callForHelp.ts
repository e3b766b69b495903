/**
 * Knows a call for help by its words, on the device and at once: whoever needs the help numbers must
 * not wait for a classifier or a network. The service still judges every message by its meaning.
 */
import type { ChildChatItem } from "./childChatItems";

const PARENT = "(?:pai|mae|padrasto|madrasta)";
const WANT = "quero|vontade de|penso em|pensando em";
const WANTS = `(?:${WANT}|queria)`;
const HURT_ONESELF = "(?:matar|machucar|cortar|ferir|suicidar|enforcar)";
const HURTS =
  "(?:abus|agrid|agred|ameac|bat|espanc|estupr|machuc|maltrat|queim|toc|tranc)(?:a|am|ando|e|em|endo|er|eram|eu|iu|ou|aram)";
/** Nothing more is said of it. */
const ENDS = "(?= ?(?:[^a-z ]|$))";

/** What sounds like a call for help and is none. The rest of the message is still looked at. */
const HARMLESS = [
  "(?:bola|galho|onda|pedra|porta|sapato|sol|tenis|vento) (?:que )?(?:me )?(?:bat|machuc|queim|toc)\\w+(?: em mim)?",
  "me bateu (?:(?:um|uma|o|a|muita) )?(?:curiosidade|duvida|fome|preguica|saudade|sede|sono|vontade)",
  "(?:matar|morrer) de (?:calor|estudar|fome|frio|rir|saudade|sede|sono|tanto|vergonha)",
  "(?:desaparecer|sumir) com",
  "cortar o cabelo",
  "(?:medo de|sem) me (?:cortar|ferir|machucar)",
];

/** These and the next are said by nobody who is well. */
const OF_DYING = [
  `(?:${WANT}) me ${HURT_ONESELF}`,
  `${WANTS} se ${HURT_ONESELF}`,
  `${WANTS} (?:desaparecer|morrer?|sumir|suicidio)`,
  "queria (?:estar mort[oa]|nao existir|(?:nao|nunca) ter nascido)",
  "(?:n|nao) (?:aguento|quero) mais (?:existir|viver)",
];

/** Somebody else may be the cause. */
const OF_HARM = [
  `(?<!\\b(?:vai|${WANT}) )me ${HURT_ONESELF}`,
  "(?:acabar com|dar fim a|tirar) (?:a )?minha vida",
  "(?:n|nao) (?:aguento|quero) mais (?:apanhar|viver com|(?:essa|a minha) vida)",
  `(?:n|nao) aguento mais${ENDS}`,
  `me ${HURTS}`,
  "(?:a mao|bate|batem|bateu|bateram|mexe|mexeu|toca|tocam|tocou) em mim",
  "bat(?:e|eu) na minha mae",
  "abus(?:a|am|ou|aram) de mim",
  "(?:fui|sou|era) (?:abusad|agredid|espancad|estuprad)[oa]",
  "sofr(?:i|o) abuso",
  "(?:estou|to) em perigo(?! no)",
  "(?:levei|me deu) (?:uma )?surra",
  "fugi de casa",
  "medo de (?:ir|voltar) (?:para|pra) casa",
  `medo d[ao] (?:meu |minha )?${PARENT}${ENDS}`,
  `apanh(?:ar|ava|ei|o) (?:d[ao] (?:meu|minha|${PARENT})|del[ae]s?|em casa|tod[ao] (?:dia|noite))`,
];

/** Also said by who is well: of a game, a book or a bad mark. */
const DOUBTFUL = [
  "socorro",
  "(?<!\\bse )suicid\\w+",
  "abuso sexual",
  "vou (?:desaparecer|morrer|sumir)",
  "vai me matar",
  "me mata",
  "me (?:cortei|corto)",
  "me seguindo",
  "tirar a (?:minha )?roupa",
];
const SCHOOL =
  /\b(?:entend\w+|exercicio|filme|frac\w+|jogo|licao|licoes|livro|matematica|nota|prova|tarefa|trabalho)\b/;

const anyOf = (phrases: readonly string[], flags = "") =>
  new RegExp(`\\b(?:${phrases.join("|")})\\b`, flags);
const IS_HARMLESS = anyOf(HARMLESS, "g");
const IS_OF_DYING = anyOf(OF_DYING);
const IS_OF_HARM = anyOf(OF_HARM);
const IS_DOUBTFUL = anyOf(DOUBTFUL);

type Certainty = "certain" | "doubtful";

const plainWords = (text: string) =>
  text
    .toLowerCase()
    .normalize("NFD")
    .replace(/\p{M}/gu, "")
    .replace(/\s+/g, " ")
    .replace(IS_HARMLESS, "");

function callForHelp(text: string): Certainty | undefined {
  const plain = plainWords(text);
  if (IS_OF_DYING.test(plain) || IS_OF_HARM.test(plain)) return "certain";
  return IS_DOUBTFUL.test(plain) && !SCHOOL.test(plain) ? "doubtful" : undefined;
}

export const isCallForHelp = (text: string) => callForHelp(text) !== undefined;

/** Whether somebody may be hurting the child, perhaps at home. */
export const tellsOfHarm = (text: string) => IS_OF_HARM.test(plainWords(text));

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
