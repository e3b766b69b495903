/**
 * What is asked for again and again while somebody looks at the inbox. Mostly the answer is the one
 * before: a server that gives tags then says so in a word, and otherwise it isn't read anew.
 */
import { getActiveUiLocale } from "@/i18n/activeLocale";
import { subscribeSessionGeneration } from "../session/sessionGeneration";

const POLLED = new Set(["me", "runs/list", "spaces/list"]);

export interface Question {
  procedure: string;
  body: string;
  apiBase: string;
  /** They name the session and the space. */
  headers: Record<string, string>;
}

export interface LastAnswer {
  /** To whom it was given, in which language. */
  place: string;
  tag: string | null;
  /** As they came, one for each byte. */
  letters: string;
  /** As it is shown. Nobody changes it. */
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

/** The server may say it as if a page had been asked for, or as if something were to be changed. */
export const isUnchanged = (
  last: LastAnswer | undefined,
  { status }: Response,
): last is LastAnswer => Boolean(last?.tag) && (status === 304 || status === 412);
