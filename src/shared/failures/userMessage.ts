/**
 * What of a failure may be shown to a person. Stack frames, codes, raw JSON and the like never
 * reach the screen: the caller's own words stand in for them.
 */
import { isServerUnreachable } from "./failureKinds";

const REQUEST_PATH = /\[(?:body|query|params|headers)[.\]]/;

const TECHNICAL: readonly RegExp[] = [
  /\wException\b/,
  /^\w*Error:/,
  /\(at \S+:\d|\bat \S+ \(\S+:\d+\)/,
  /\.(?:swift|kt|java|mm?|[cm]?[jt]sx?):\d/,
  /^\s*[[{]/,
  /^rpc \S+ failed|\(\d{3}\)|\bstatus(?: code)?\s\d{3}\b/i,
  /\bE(?:CONN[A-Z]+|TIMEDOUT|NOTFOUND|AI_AGAIN|PIPE|HOSTUNREACH|NETUNREACH)\b/,
  /^[A-Z][A-Z\d]*(?:_[A-Z\d]+)+$/,
  /\d bytes\b/,
  /unexpected token|is not a function|cannot read propert|undefined is not|null is not an object|json parse error/i,
  /^input validation failed\b/i,
  // What the phone's own code refuses, say to store a file.
  /→ Caused by: /,
  // Files, databases and browsers, each in its own words.
  /^E[A-Z]{3,}: /,
  /\bSQLITE_[A-Z]+\b/,
  /\bviolates [\w -]{1,40} constraint\b/,
  /^Failed to execute '/,
];

export function isTechnicalErrorMessage(text: string): boolean {
  const path = text.search(REQUEST_PATH);
  const namesRequestPath = path >= 0 && text.includes("]", path);
  return namesRequestPath || TECHNICAL.some((pattern) => pattern.test(text));
}

/** The app's own mistakes, and answers that are no JSON. Each engine words them differently. */
const ENGINE_ERROR = /^(?:Eval|Range|Reference|Syntax|Type|URI)Error$/;

interface UserErrorTexts {
  offline: string;
  fallback: string;
}

export function userErrorMessage(failure: unknown, { offline, fallback }: UserErrorTexts): string {
  if (isServerUnreachable(failure)) return offline;
  if (failure instanceof Error && ENGINE_ERROR.test(failure.name)) return fallback;
  const said = failure instanceof Error ? failure.message : failure;
  const message = typeof said === "string" ? said.trim() : "";
  return message && !isTechnicalErrorMessage(message) ? message : fallback;
}

interface AuthErrorTexts {
  fallback: string;
  /** Shown when the service did not accept the address. */
  email: string;
  password: string;
}

/** Reads what the sign-in endpoints answer, which comes as plain records. */
export function authErrorMessage(failure: unknown, texts: AuthErrorTexts): string {
  const { code, message } = (failure ?? {}) as { code?: unknown; message?: unknown };
  const said = typeof message === "string" ? message : "";
  if (code !== "VALIDATION_ERROR") {
    return said && !isTechnicalErrorMessage(said) ? said : texts.fallback;
  }
  const refused = [...said.matchAll(/\[body\.(\w+)/g)].map(([, field]) => field);
  if (refused.includes("email")) return texts.email;
  return refused.includes("password") ? texts.password : texts.fallback;
}

export type CredentialIssue = "email" | "password";

/** The part after the "@" has a dot with something on both sides. */
const EMAIL = /^[^\s@]+@[^\s@][^\s@.]*\.[^\s@]+$/;

/** What is wrong with what the user typed. Forms without a password pass none. */
export function credentialIssue(typed: {
  email: string;
  password?: string;
}): CredentialIssue | undefined {
  if (!EMAIL.test(typed.email.trim())) return "email";
  return typed.password === "" ? "password" : undefined;
}
