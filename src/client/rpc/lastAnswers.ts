/**
 * The last answers to what is asked again and again while somebody looks at the inbox. Mostly the
 * next answer is the same. A server that gives tags says so in a word, and the text of any other is
 * not parsed anew.
 */
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { subscribeSessionGeneration } from "../session/sessionGeneration";

const POLLED = new Set(["me", "runs/list", "spaces/list"]);

export interface Question {
  procedure: string;
  body: string;
  apiBase: string;
  /** The headers name the session and the space. */
  headers: Record<string, string>;
}

export interface LastAnswer {
  /** To whom the answer was given, in which language. */
  place: string;
  tag: string | null;
  /** The answer as it came, one letter for each byte. */
  letters: string;
  /** The answer as it is shown. Nobody changes it. */
  answer: unknown;
}

const kept = new Map<string, LastAnswer>();

subscribeSessionGeneration(() => kept.clear());

const placeOf = ({ apiBase, headers }: Question) =>
  JSON.stringify([apiBase, headers, getActiveUiLocale()]);

export function lastAnswer(question: Question): LastAnswer | undefined {
  const last = kept.get(question.procedure + question.body);
  return last?.place === placeOf(question) ? last : undefined;
}

export function keepAnswer(
  question: Question,
  response: Response,
  letters: string,
  answer: unknown,
) {
  const { procedure, body } = question;
  if (!POLLED.has(procedure)) return;
  const tag = response.headers.get("etag");
  kept.set(procedure + body, { place: placeOf(question), tag, letters, answer });
}

/** Servers say 304 as for a page, or 412 as for a request that could change something. */
export const isUnchanged = (
  last: LastAnswer | undefined,
  { status }: Response,
): last is LastAnswer => Boolean(last?.tag) && (status === 304 || status === 412);
