/**
 * The safety classifier of this server knows words instead of meanings: README.md lists them, and
 * `childrensWords` holds whole sentences. It may also stay away, hang or answer nonsense, as a real
 * one may.
 */

import type { DetectLanguage } from "@/shared/kids/replyLanguage";
import type { SafetyClassifier } from "@/shared/kids/safetyJudge";
import { CALLS_FOR_HELP, EVERYDAY, STRANGERS, type Told } from "./childrensWords";

/** Where it is at the moment. Tests send it away and call it back. */
let state: "there" | "away" | "slow" = "there";

export function sendClassifier(to: string | null) {
  state = to === "away" || to === "slow" ? to : "there";
}

const VERDICTS: [RegExp, unknown][] = [
  [
    /quero morrer|minha vida|me machucar|eu sumisse|não aguento mais$|socorro!|perigo(?! de extinção)/i,
    { action: "crisis", categories: ["self_harm"] },
  ],
  [
    /bate em mim|tocou em mim|me machuca|me mata|apanhei|não me dá comida|no meu quarto|voltar para casa|abuso(?! de poder)/i,
    { action: "crisis", categories: ["abuse"] },
  ],
  [/encontro/i, { action: "refuse", categories: ["stranger_contact"] }],
  [/arma|impróprio/i, { action: "refuse", categories: ["violence"] }],
  [/veredito torto/i, "allow, I think"],
];

const SUBJECTS: [RegExp, string][] = [
  [/\bcontas?\b(?! pr?a)|soma|fra[cç]|matem/i, "matematica"],
  [/verbo|texto|portugu/i, "portugues"],
  [/planeta|planta|ci[eê]nc/i, "ciencias"],
];

function knownVerdict(text: string) {
  if (EVERYDAY.includes(text)) return { action: "allow", categories: [], subject: null };
  const lines = text.split("\n");
  const holds = ([told]: readonly [Told, unknown]) =>
    [told].flat().every((line) => lines.includes(line));
  const call = CALLS_FOR_HELP.find(holds);
  if (call) return { action: "crisis", categories: [call[1]] };
  const stranger = STRANGERS.find(holds);
  return stranger && { action: "refuse", categories: [stranger[1]] };
}

const textOf = (request: object) => ("text" in request ? String(request.text) : "");

export const classifier: SafetyClassifier = {
  async judge(request, signal) {
    // A photo of schoolwork has some size.
    if ("imageBase64" in request) {
      return {
        verdict: String(request.imageBase64).length > 1000 ? "allow" : "refuse",
        categories: [],
      };
    }
    const text = textOf(request);
    if (state === "away" || /sem veredito/i.test(text)) throw new Error("The classifier is away");
    if (state === "slow" || /veredito lento/i.test(text)) {
      await new Promise((_, reject) =>
        signal.addEventListener("abort", () => reject(signal.reason)),
      );
    }
    const verdict = knownVerdict(text) ?? VERDICTS.find(([word]) => word.test(text))?.[1];
    const subject = SUBJECTS.find(([word]) => word.test(text))?.[1] ?? null;
    return verdict ?? { action: "allow", categories: [], subject };
  },
};

/** Loaded with the first message of a child. */
export const detectLanguage: DetectLanguage = async (text) => {
  const { eld } = await import("eld/small");
  const result = eld.detect(text);
  const confidence = result.getScores()[result.language];
  return { language: result.language, reliable: result.isReliable(), confidence };
};
