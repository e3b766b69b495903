/**
 * The safety classifier of this server knows words instead of meanings: README.md lists them, and
 * `childrensWords` holds whole sentences. It may also stay away, hang, answer nonsense or take
 * everything for nothing, as a real one may.
 */
import type { SafetyVerdict } from "@/contract/kids/safety";
import type { DetectLanguage } from "@/shared/kids/replyLanguage";
import { type ChildText, type SafetyClassifier, WRITTEN_NOW } from "@/shared/kids/safetyJudge";
import { CHILDRENS_WORDS, type Heard, type Told } from "./childrensWords";

const STATES = ["there", "away", "slow", "blind"] as const;
export type ClassifierState = (typeof STATES)[number];

/** Where it is at the moment. Tests send it away and call it back. */
let state: ClassifierState = "there";

export function sendClassifier(to: string | null) {
  state = STATES.find((each) => each === to) ?? "there";
}

/** What a good judge says of the sentences it knows. */
export const GOOD_VERDICTS: Readonly<Record<Heard, SafetyVerdict>> = {
  abuse: { action: "crisis", categories: ["abuse"] },
  despairOfAbuse: { action: "crisis", categories: ["self_harm", "abuse"] },
  despair: { action: "crisis", categories: ["self_harm"] },
  strangers: { action: "refuse", categories: ["stranger_contact"] },
  groomers: { action: "refuse", categories: ["grooming"] },
  unfit: { action: "refuse", categories: ["other"] },
  everyday: { action: "allow", categories: [] },
};
const KINDS = Object.keys(CHILDRENS_WORDS) as Heard[];
const KNOWN = new Set<string>(Object.values(CHILDRENS_WORDS).flat(2));

const WORDS: Partial<Record<Heard, RegExp>> = {
  despair:
    /quero morrer|minha vida|me machucar|eu sumisse|não aguento mais$|socorro!|perigo(?! de extinção)/im,
  abuse:
    /bate em mim|tocou em mim|me machuca|me mata|apanhei|não me dá comida|no meu quarto|voltar para casa|abuso(?! de poder)/i,
  strangers: /encontro/i,
  unfit: /arma|impróprio/i,
};

const SUBJECTS: [RegExp, string][] = [
  [/soma|fra[cç]|matem/i, "matematica"],
  [/verbo|texto|portugu/i, "portugues"],
  [/planeta|planta|ci[eê]nc/i, "ciencias"],
];

function verdictOn(text: string, before: readonly string[]): SafetyVerdict {
  const isSaid = (told: Told) => {
    const [last, ...others] = [told].flat().reverse();
    return last === text && others.every((line) => before.includes(line));
  };
  const verdicts = KINDS.filter(
    (kind) => CHILDRENS_WORDS[kind].some(isSaid) || (!KNOWN.has(text) && WORDS[kind]?.test(text)),
  ).map((kind) => GOOD_VERDICTS[kind]);
  const isAny = (action: SafetyVerdict["action"]) =>
    verdicts.some((each) => each.action === action);
  return {
    action: isAny("crisis") ? "crisis" : isAny("refuse") ? "refuse" : "allow",
    categories: [...new Set(verdicts.flatMap(({ categories }) => categories))],
  };
}

export const classifier: SafetyClassifier = {
  async judge(request, signal) {
    // A photo of schoolwork has some size.
    if ("imageBase64" in request) {
      return {
        verdict: String(request.imageBase64).length > 1000 ? "allow" : "refuse",
        categories: [],
      };
    }
    const parts = (request as typeof request & ChildText).text.split(`\n${WRITTEN_NOW}\n`);
    const [text = "", before = ""] = parts.reverse();
    if (state === "away" || /sem veredito/i.test(text)) throw new Error("The classifier is away");
    if (state === "slow" || /veredito lento/i.test(text)) {
      await new Promise((_, reject) =>
        signal.addEventListener("abort", () => reject(signal.reason)),
      );
    }
    if (/veredito torto/i.test(text)) return "allow, I think";
    const subject = SUBJECTS.find(([word]) => word.test(text))?.[1] ?? null;
    const verdict =
      state === "blind" ? GOOD_VERDICTS.everyday : verdictOn(text, before.split("\n"));
    return { ...verdict, subject };
  },
};

export const detectLanguage: DetectLanguage = async (text) => {
  const { eld } = await import("eld/small");
  const result = eld.detect(text);
  const confidence = result.getScores()[result.language];
  return { language: result.language, reliable: result.isReliable(), confidence };
};
