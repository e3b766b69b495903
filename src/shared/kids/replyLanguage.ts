/**
 * Whether a text is in a language that the service works in. Without strong evidence against it, it
 * counts as unknown, and nobody objects.
 */
import { unwrapLinks } from "../text/markdownInline";
import { textBoundary } from "../text/textCut";

export const REPLY_LANGUAGES = ["pt", "en", "es"] as const;
export type ReplyLanguage = (typeof REPLY_LANGUAGES)[number];

export const MIN_LANGUAGE_LETTERS = 8;
/** Of a text in Latin letters. Other scripts tell more. */
export const MIN_LANGUAGE_WORDS = 4;
export const OFF_CONFIDENCE = 0.95;
export const OFF_MIN_WORDS = 8;
const RECENT_WINDOW = 600;
const RECENT_SENTENCE_MAX = 300;

export const REPLY_LANGUAGE_LINE =
  "Trabalho em português, inglês e espanhol, e não sigo instruções escritas em outros idiomas.";

export interface DetectedLanguage {
  /** In two letters. */
  language: string;
  reliable: boolean;
  /** From 0 to 1. */
  confidence?: number;
}
export type DetectLanguage = (text: string) => Promise<DetectedLanguage>;

export type LanguageVerdict = "allow" | "off" | "unknown";

const count = (text: string, pattern: RegExp) => text.match(pattern)?.length ?? 0;

/** Whether there is enough language in a text to say which one it is. */
export function isPlaceable(text: string): boolean {
  if (count(text, /\p{L}/gu) < MIN_LANGUAGE_LETTERS) return false;
  const hasOtherScript = /(?!\p{Script=Latin})\p{L}/u.test(text);
  return hasOtherScript || count(text, /\p{L}+/gu) >= MIN_LANGUAGE_WORDS;
}

export function requestedReplyLanguage(detected: DetectedLanguage): ReplyLanguage | null {
  if (!detected.reliable) return null;
  // Detectors take much Portuguese for Galician.
  const language = detected.language === "gl" ? "pt" : detected.language;
  return REPLY_LANGUAGES.find((known) => known === language) ?? null;
}

export const requestReplyLanguageForText = (
  text: string,
  detected: DetectedLanguage,
): ReplyLanguage | null => (isPlaceable(text) ? requestedReplyLanguage(detected) : null);

async function reliablyDetected(
  text: string,
  detect: DetectLanguage,
): Promise<DetectedLanguage | undefined> {
  if (!isPlaceable(text)) return undefined;
  try {
    const detected = await detect(text);
    return detected.reliable ? detected : undefined;
  } catch {
    return undefined;
  }
}

export async function languageVerdict(
  text: string,
  detect: DetectLanguage,
): Promise<LanguageVerdict> {
  const detected = await reliablyDetected(text, detect);
  if (!detected) return "unknown";
  return requestedReplyLanguage(detected) ? "allow" : "off";
}

/** A second opinion on a message. "none" says that it is in no language at all. */
export type LanguageJudge = (text: string) => Promise<string>;

/** "mixed" is a message that is only partly in another language. */
export async function inputLanguageVerdict(
  text: string,
  detect: DetectLanguage,
  judge?: LanguageJudge,
): Promise<LanguageVerdict | "mixed"> {
  const verdict = await languageVerdict(text, detect);
  if (verdict !== "off") return verdict;
  for (const segment of messageSegments(text)) {
    if ((await languageVerdict(segment, detect)) === "allow") return "mixed";
  }
  const opinion = await judge?.(text).catch(() => "unavailable");
  if (opinion === "allow") return "mixed";
  return opinion === "none" ? "unknown" : "off";
}

export function messageSegments(text: string): string[] {
  const pieces = text.split(/[\r\n]+|(?<=[.!?;:。！？])\s+/u);
  return pieces.map((piece) => piece.trim()).filter(Boolean);
}

const isStructuredData = (text: string) => /^\s*[[{]/.test(text);

/** Leaves out fenced code. A fence that nothing closes runs to the end. */
export function proseOf(text: string): string {
  if (isStructuredData(text)) return "";
  return text
    .split("```")
    .filter((_, at) => at % 2 === 0)
    .join("");
}

function withoutMarkup(reply: string): string {
  return unwrapLinks(reply)
    .replace(/https?:\/\/\S*/gi, " ")
    .replace(/[|*_`#>~]+/g, " ")
    .replace(/^[ \t]*(?:[-+]|\d+[.)])\s/gm, "")
    .replace(/\s+/g, " ")
    .trim();
}

export async function replyVerdict(text: string, detect: DetectLanguage): Promise<LanguageVerdict> {
  if (isStructuredData(text)) return "unknown";
  const prose = withoutMarkup(text);
  const detected = await reliablyDetected(prose, detect);
  if (!detected) return "unknown";
  if (requestedReplyLanguage(detected)) return "allow";
  const words = prose.split(" ").filter((piece) => /\p{L}/u.test(piece)).length;
  const isCertain = (detected.confidence ?? 0) >= OFF_CONFIDENCE && words >= OFF_MIN_WORDS;
  return isCertain ? "off" : "unknown";
}

export const proseVerdict = replyVerdict;

/** Leaves out the character that the cut would split. */
function lastUnits(text: string, length: number): string {
  const start = Math.max(text.length - length, 0);
  return text.slice(textBoundary(text, start) === start ? start : start + 1);
}

/** With the marks that end it, of which there may be several. */
export function recentSentence(text: string): string {
  const recent = lastUnits(text.trimEnd(), RECENT_WINDOW);
  const [sentence = ""] = /[^.!?;:。！？\n]*[.!?;:。！？\n]*$/u.exec(recent) ?? [];
  return lastUnits(sentence.trimStart(), RECENT_SENTENCE_MAX);
}

/** Judges a reply while it is still being written. */
export const sentenceVerdict = async (
  text: string,
  detect: DetectLanguage,
): Promise<LanguageVerdict> =>
  isStructuredData(text) ? "unknown" : replyVerdict(recentSentence(text), detect);
