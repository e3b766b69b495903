/** Says "Tuvi" where a text names the model or the provider behind it. People keep their names. */
import { KESTAL_INFERENCE_BASE_URL } from "@/contract/models/hostedInference";

export const HOSTED_MODEL_LABEL = "Tuvi";

const endpointHost = new URL(KESTAL_INFERENCE_BASE_URL).host.replaceAll(".", "\\.");

/** A version or variant that is written together with a name. */
const VARIANT = "(?:[\\d._-][\\w.-]*)?";

const NAMES = new RegExp(
  `\\b(?:${[
    "kestal[-_ ]?inference",
    endpointHost,
    "openrouter|anthropic|openai|deepseek|moonshot",
    "mistral(?:ai)?",
    "google[-_ ]?(?:vertex|gemini)|amazon[-_ ]?bedrock|cloudflare[-_ ]?ai",
    "(?:gpt|glm)-?\\d[\\w.-]*",
    "o[134](?:-mini|-pro)?",
    `(?:claude|gemini|llama|qwen|grok|kimi)${VARIANT}`,
  ].join("|")})\\b`,
  "gi",
);

/** In Spanish "llama" also tells somebody to call: "Llama al 188", "llama 190". */
const WHOM_TO_CALL = /^ (?:al?|ahora|ya|\d{3})\b/;
/** People of whom a lesson or a museum speaks. Any other word may follow the model: "Claude Today". */
const SURNAME_AFTER_CLAUDE =
  /^ (?:Monet|Debussy|Shannon|L[eé]vi-Strauss|Bernard|Lorrain|Gellée|Cahun|Chappe|Chabrol|Lelouch|Rains|Nougaro|Fran[cç]ois|Frollo|Simon|McKay|Makélélé)(?![\p{L}\p{N}])/u;
const FIRST_NAME_BEFORE_CLAUDE = /\bjean[- ]$/i;
const FIRST_NAME_BEFORE_MISTRAL = /\b(?:gabriela|fr[eé]d[eé]ric) $/i;

export const scrubModelNames = (text: string): string => replaceModelNames(text, NAMES);

export function replaceModelNames(text: string, names: RegExp): string {
  return text.replace(names, (name, at: number) => {
    const before = text.slice(Math.max(at - 12, 0), at);
    const after = text.slice(at + name.length, at + name.length + 14);
    return isOrdinaryWord(name, before, after) ? name : HOSTED_MODEL_LABEL;
  });
}

function isOrdinaryWord(name: string, before: string, after: string): boolean {
  if (name.toLowerCase() === "llama" && WHOM_TO_CALL.test(after)) return true;
  // In Spanish "llama" is what somebody is called: only a version makes it a model.
  if (name.startsWith("llama")) return !/^llama[-_. ]?\d/.test(name + after);
  if (name === "Claude") {
    return SURNAME_AFTER_CLAUDE.test(after) || FIRST_NAME_BEFORE_CLAUDE.test(before);
  }
  return name === "Mistral" && FIRST_NAME_BEFORE_MISTRAL.test(before);
}
