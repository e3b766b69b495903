/**
 * Pages of other services, on which the user allows something with one button. Each address works
 * until its button has been pressed.
 */
import type { IncomingMessage, ServerResponse } from "node:http";
import { newId } from "../world/records";

export const CONSENT_PATH = "/consent/";

interface Question {
  title: string;
  button: string;
  onConfirm: () => void;
}

const open = new Map<string, Question>();

/** Gives the address of the page. */
export function consentPage(origin: string, question: Question): string {
  const path = CONSENT_PATH + newId();
  open.set(path, question);
  return origin + path;
}

export function answerConsent(path: string, request: IncomingMessage, response: ServerResponse) {
  const question = open.get(path);
  const isPressed = request.method === "POST";
  if (question && isPressed) {
    open.delete(path);
    question.onConfirm();
  }
  response.writeHead(question ? 200 : 404, { "content-type": "text/html; charset=utf-8" });
  response.end(pageOf(isPressed ? undefined : question));
}

const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

const pageOf = (question: Question | undefined) => `<!doctype html>
<meta name="viewport" content="width=device-width"><meta name="color-scheme" content="light dark">
<style>body { font: 18px system-ui; max-width: 24em; margin: 20vh auto; padding: 0 1em }
button { font: inherit; padding: .6em 1.2em }</style>
${
  question
    ? `<h1>${escaped(question.title)}</h1><form method="post"><button>${escaped(question.button)}</button></form>`
    : "<p>Done. You can close this page.</p>"
}`;
