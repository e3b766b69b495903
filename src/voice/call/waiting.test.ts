import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";
import { waitingIn } from "./waiting";

const said = { role: "user", callId: "call", runId: "run", blocks: [{ kind: "text", text: "Go" }] };
const choice = { kind: "choice", question: "Which?", options: [] };
const connect = { kind: "app_connect", status: "pending" };

test.each([
  ["an app to connect waits", [said, { runId: "run", callId: "call", blocks: [connect] }], true],
  ["so does one that names only its run", [said, { runId: "run", blocks: [connect] }], true],
  ["one of another run doesn't", [said, { runId: "older", blocks: [connect] }], false],
  ["a choice waits", [said, { runId: "run", blocks: [choice] }], true],
  ["until the user talks on", [said, { runId: "run", blocks: [choice] }, said], false],
])("%s", (_, given, waits) => {
  const messages = given.map((each, seq) => ({ role: "bot", ...each, id: `${seq}`, seq }));
  const chat = { messages: messages as unknown as ThreadMessage[], run: null } as ThreadSnapshot;
  expect(waitingIn(chat, "call")).toBe(waits ? "something" : null);
});
