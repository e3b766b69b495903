/*
 * Checks the gate that asks for consent before data goes to AI services: which uses a procedure
 * has, which target the question concerns, and how questions are asked, shared and refused. The
 * gate gets its status, prompt and allow functions from the caller, so fakes stand in for the
 * server and the user. Their recorded calls show who was asked and what was stored.
 */
import type { AiRecipient } from "@/contract/account/aiConsent";
import {
  AiConsentBlocked,
  aiConsentTarget,
  aiDataUsesForProcedure,
  ensureAiDataConsent,
} from "./consentGate";

// The input matters as well as the name: switching a routine off, denying or dismissing sends
// nothing to AI. Names are accepted with a dot or a slash.
test.each([
  ["threads.send", {}, ["model", "memory"]],
  ["routines/update", { active: true }, ["model", "memory"]],
  ["routines/update", { active: false }, []],
  ["threads/answer", { answer: "allow" }, ["model", "memory"]],
  ["threads/answer", { answer: "deny" }, []],
  ["threads/answer", { answer: "", dismiss: true }, []],
  ["voice/speak", undefined, ["voice"]],
  ["bots/list", {}, []],
])("%s with %j sends data for %j", (procedure, input, uses) => {
  expect(aiDataUsesForProcedure(procedure, input)).toEqual(uses);
});

// A group takes precedence: bot and scope are then left out. A null group counts as none, and
// scope is passed on as settingsScope.
test.each([
  [{ groupId: "g", botId: "b", scope: "team" }, { groupId: "g" }],
  [
    { groupId: null, botId: "b", routineId: "r", scope: "space" },
    { botId: "b", routineId: "r", settingsScope: "space" },
  ],
  [undefined, {}],
])("the target of %j", (input, target) => {
  expect(aiConsentTarget(input)).toEqual(target);
});

const recipient = (key: string, use: AiRecipient["use"] = "model", allowed = false) =>
  ({ key, use, allowed, name: key, detail: "" }) satisfies AiRecipient;

/**
 * The answer function plays the user and decides by recipient key. The calls are recorded across
 * all runs of ensure, so asked lists the questions in order.
 */
function gate(recipients: AiRecipient[], answer: (key: string) => boolean) {
  const prompt = jest.fn(async ({ key }: AiRecipient) => answer(key));
  const allow = jest.fn(async () => {});
  const status = async () => ({ scope: "s", version: "1", recipients });
  const uses = ["model"] as const;
  const ensure = (coalesceKey = "server") =>
    ensureAiDataConsent({ uses, status, prompt, allow, coalesceKey });
  const asked = () => prompt.mock.calls.map(([{ key }]) => key);
  return { ensure, allow, asked };
}

test("only services that the request needs and the user has not allowed are asked about", async () => {
  // "old" is already allowed and "voice" serves another use than "model", which leaves "new". Just
  // its key is stored, with the scope and version from the status.
  const recipients = [
    recipient("old", "model", true),
    recipient("voice", "voice"),
    recipient("new"),
  ];
  const { ensure, allow, asked } = gate(recipients, () => true);
  await ensure();
  expect(asked()).toEqual(["new"]);
  expect(allow).toHaveBeenCalledWith({ scope: "s", version: "1", keys: ["new"] });
});

test("a refusal blocks the request, ends the questions and is asked again next time", async () => {
  const { ensure, allow, asked } = gate([recipient("a"), recipient("b")], () => false);
  const blocked = "Review AI data sharing in Account settings before continuing.";
  await expect(ensure()).rejects.toEqual(new AiConsentBlocked(blocked));
  await expect(ensure()).rejects.toBeInstanceOf(AiConsentBlocked);
  // One "a" for each attempt: "b" never comes up after the refusal, and the refusal isn't
  // remembered.
  expect(asked()).toEqual(["a", "a"]);
  expect(allow).not.toHaveBeenCalled();
});

test("requests that start together share one question, unless they go to different servers", async () => {
  const { ensure, allow, asked } = gate([recipient("a")], () => true);
  await Promise.all([ensure(), ensure(), ensure("other")]);
  // Three requests but two questions: the first two share the key "server", the third has its own.
  // Consent is therefore stored twice as well.
  expect(asked()).toEqual(["a", "a"]);
  expect(allow).toHaveBeenCalledTimes(2);
});

test("a check that fails blocks the request with its own message", async () => {
  const cause = new Error("Network request failed");
  const status = () => Promise.reject(cause);
  // Serves as both prompt and allow. Had either been called, its own message would show up instead
  // of the cause's.
  const never = () => Promise.reject(new Error("not asked"));
  const blocked = ensureAiDataConsent({ uses: ["voice"], status, prompt: never, allow: never });
  await expect(blocked).rejects.toMatchObject({ message: cause.message, cause });
});
