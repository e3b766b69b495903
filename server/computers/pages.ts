/** The pages that a bot's computer has to look at: an empty desk, and a mailbox behind a login. */
import type { IncomingMessage, ServerResponse } from "node:http";
import { text } from "node:stream/consumers";
import { DEMO_ACCOUNT } from "../auth/auth";

const page = (title: string, body: string) => `<!doctype html>
<html lang="en"><meta charset="utf-8"><title>${title}</title>
<style>
  * { box-sizing: border-box; font: 20px/1.5 "Liberation Sans", sans-serif; }
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #e8edf2; color: #1c2733; }
  main { width: 600px; padding: 36px; border-radius: 16px; background: white; display: grid; gap: 20px; }
  h1 { margin: 0; font-size: 32px; font-weight: bold; }
  p { margin: 0; }
  form { display: grid; gap: 20px; }
  label { display: grid; gap: 6px; font-size: 16px; }
  input, textarea { padding: 10px 14px; border: 1px solid #9aa7b4; border-radius: 8px; }
  button { padding: 12px; border: 0; border-radius: 8px; background: #1f6feb; color: white; }
</style>
<main><h1>${title}</h1>${body}</main></html>`;

const desk = page(
  "Desk",
  `<label>Notes<textarea rows="6" autofocus></textarea></label>
   <p><a href="/dev/mailbox">Mailbox</a></p>`,
);

const login = (complaint: string) =>
  page(
    "Sign in to your mailbox",
    `<form method="post">
       <label>Address<input name="address"></label>
       <label>Password<input name="password" type="password"></label>
       <p role="alert">${complaint}</p>
       <button>Sign in</button>
     </form>`,
  );

const inbox = page(
  "Two new messages",
  "<p>Library: your books are due on Friday.</p><p>Jon: see you at the station?</p>",
);

const OPEN = "mailbox=open";

export async function answerPage(
  pathname: string,
  request: IncomingMessage,
  response: ServerResponse,
) {
  const headers = { "content-type": "text/html; charset=utf-8" };
  if (pathname === "/dev/desk") return void response.writeHead(200, headers).end(desk);
  if (request.method === "POST") {
    const isRight =
      new URLSearchParams(await text(request)).get("password") === DEMO_ACCOUNT.password;
    if (!isRight) {
      return void response.writeHead(200, headers).end(login("That password is wrong."));
    }
    const cookie = `${OPEN}; HttpOnly; SameSite=Strict`;
    return void response.writeHead(303, { location: pathname, "set-cookie": cookie }).end();
  }
  const isOpen = request.headers.cookie?.includes(OPEN);
  response.writeHead(200, headers).end(isOpen ? inbox : login(""));
}
