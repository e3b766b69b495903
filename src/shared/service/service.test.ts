/*
 * Pins down edge cases of helpers that choose a request's language, read commands, routines and
 * lease ids, weigh settings against defaults, and replace model names. The tests hand input to the
 * helpers and compare what comes back, and they share no state, so their order doesn't matter.
 * Where a list of inputs is mapped, the expected array lines up with it by position.
 */
import type { MessageBlock } from "@/contract/thread/messageBlocks";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { callRequestClientNonce, phoneCallSettings, ringingCall } from "./calls";
import { hasServerCopy, serverCopy, serverCopyLocale, serverNotice } from "./copy";
import { SERVER_COPY } from "./copyTable";
import { isMessagingChannelRun, parseMessagingCommand, sanitizeMessagingLabel } from "./messaging";
import { scrubModelNames } from "./modelNames";
import { inboundRoutineBlock, inboundRoutinePrompts, instructionUpdateDiff } from "./routineBlocks";
import { boundedSandboxCommandTimeoutMs, sandboxCommandTimeoutMs } from "./sandbox";
import { canReleaseScreenLease, canTakeScreenLease, parseScreenLeaseId } from "./screenLease";

// Portuguese tags such as pt-AO and PT_pt map to pt-BR, but ptx is not a longer pt. In the last
// row en has the implied weight 1, which beats 0.9 although pt comes first.
test.each([
  [{ "x-tuvi-locale": " pt-AO " }, "pt-BR"],
  [{ "x-tuvi-locale": "PT_pt" }, "pt-BR"],
  [{ "x-tuvi-locale": "ptx" }, "en"],
  [{ "x-tuvi-locale": "", "accept-language": "pt-BR" }, "en"],
  [{ "accept-language": "pt-BR,en;q=0.8" }, "pt-BR"],
  [{ "accept-language": "pt;q=0.9,en" }, "en"],
])("a request with %j reads %s", (headers, locale) => {
  expect(serverCopyLocale(new Headers(Object.entries(headers)))).toBe(locale);
});

test("messages and notices are said in the language of the request", () => {
  expect(serverCopy("Choose a space", "pt-BR")).toBe("Escolha um espaço.");
  // The locale is matched exactly here, so callers need the form that serverCopyLocale returns.
  expect(serverCopy("Choose a space", "pt-br")).toBe("Choose a space");
  expect(hasServerCopy("Choose a space.")).toBe(false);
  const notice = {
    title: "Ana still needs an answer",
    body: "The screen has been waiting.",
    id: 1,
  };
  expect(serverNotice(notice, "pt-BR")).toEqual({
    title: "Ana ainda precisa de uma resposta",
    body: "A tela está esperando.",
    id: 1,
  });
  expect(serverNotice(notice, "en")).toBe(notice);
  // Texts must start with a capital, end in a full stop and hold no semicolon. One that breaks
  // this shape fails the test unless it is listed as an exception below.
  const unfinished = [...SERVER_COPY].filter(([, text]) => !/^\p{Lu}[^;]*\.$/u.test(text));
  expect(unfinished).toEqual([["Confirme que é você", "Confirme que é você"]]);
});

test("routines are found in the order in which a message runs them", () => {
  const a = { name: "A", prompt: " Do " };
  const longer = { name: "A", prompt: "Do\nmore" };
  const text = [longer, a, longer].map((routine) => `${inboundRoutineBlock(routine)}\n`).join("");
  // The order comes from the text, not from the list of routines, and a routine that occurs twice
  // is reported twice. Both share the name A and one prompt begins with the other, so neither the
  // name nor the start of the prompt tells them apart.
  expect(inboundRoutinePrompts(`${text}and more`, [a, longer])).toEqual([
    "Do\nmore",
    "Do",
    "Do\nmore",
  ]);
  expect(instructionUpdateDiff("old", "", "Changed:")).toBe("Changed:\n\n- old\n+ ");
});

test("people answer and are named by way of a messaging app", () => {
  expect([" yes ", "Yes!", "leave"].map(parseMessagingCommand)).toEqual(["approve", null, "leave"]);
  expect(sanitizeMessagingLabel(' Ana\n"[x]" ')).toBe("Ana x");
  const block = { kind: "channel_message", channelId: "c" } as MessageBlock;
  expect(
    [[block], [], undefined].map((blocks) => isMessagingChannelRun("messaging", blocks)),
  ).toEqual([true, false, false]);
});

test("the ringing call is the first that has not run out", () => {
  const message = (expiresAt: string, role = "bot", before: object[] = []) =>
    ({
      role,
      blocks: [
        ...before,
        { kind: "call_request", status: "ringing", callId: expiresAt, expiresAt },
      ],
    }) as ThreadMessage;
  const now = Date.parse("2026-01-01T00:00:00Z");
  // None of these may ring: the first expires exactly at now, the second comes from a user, and
  // the third has a text block ahead of its call.
  const messages = [
    message("2026-01-01T00:00:00Z"),
    message("2027-01-01T00:00:00Z", "user"),
    message("2027-01-01T00:00:00Z", "bot", [{ kind: "text", text: "" }]),
  ];
  expect(ringingCall(messages, now)).toBeNull();
  expect(ringingCall([...messages, message("someday")], now)?.callId).toBe("someday");
  expect(() => callRequestClientNonce("a:b")).toThrow('callId must not contain ":": a:b');
});

test("settings that can't be used give way to the usual ones", () => {
  const settings = {
    PHONE_CALLS_ENABLED: "TRUE",
    PHONE_CALL_COOLDOWN_MINUTES: " 1.5 ",
    PHONE_CALL_RING_SECONDS: "-2",
  };
  expect(Object.values(phoneCallSettings(settings))).toEqual([false, 1.5, 45]);
  // The limit is inclusive: 3600000 is kept, while 3600001 falls back to 300000 instead of being
  // cut to the limit.
  const limits = ["3600000", "3600001", "2.5", ""];
  expect(
    limits.map((limit) => sandboxCommandTimeoutMs({ SANDBOX_COMMAND_TIMEOUT_MS: limit })),
  ).toEqual([3_600_000, 300_000, 300_000, 300_000]);
  expect(boundedSandboxCommandTimeoutMs(5, 10)).toBe(5);
  expect(boundedSandboxCommandTimeoutMs(0, 3_600_001)).toBe(300_000);
});

test("only a newer lease takes a screen that is held", () => {
  expect(["abc", ":5", "a:b:7", "a:x"].map((id) => Object.values(parseScreenLeaseId(id)))).toEqual([
    ["abc", 0],
    [":5", 0],
    ["a:b", 7],
    ["a:x", 0],
  ]);
  // Against a:3, another holder needs a higher number: b:4 takes the screen, the equal b:3 does
  // not. The holder itself may ask again with its own number.
  expect(["b:4", "b:3", "a:3", ""].map((id) => canTakeScreenLease("a:3", id))).toEqual([
    true,
    false,
    true,
    false,
  ]);
  expect(canTakeScreenLease("", "b:0")).toBe(true);
  // Releasing needs the same holder and a number that is no lower, so b:9 fails in spite of its
  // high number.
  expect(["a:3", "a:5", "a:2", "b:9"].map((id) => canReleaseScreenLease("a:3", id))).toEqual([
    true,
    true,
    false,
    false,
  ]);
});

// A name with a spaced version after it loses just the name, while a hyphenated model id is
// replaced whole. The last rows must stay as they are: a Spanish verb, people's names, and words
// that merely begin like a model's name.
test.each([
  ["Claude 3.5 Sonnet, claude-3.5-sonnet", "Tuvi 3.5 Sonnet, Tuvi"],
  ["Claude Opus by Anthropic.", "Tuvi Opus by Tuvi."],
  ["Use Claude Today", "Use Tuvi Today"],
  ["GPT-4o or o3-mini", "Tuvi or Tuvi"],
  ["llama 3 and llama3.1 and Llama", "Tuvi 3 and Tuvi and Tuvi"],
  ["see inference.kestal.example/v1", "see Tuvi/v1"],
  ["¿Cómo se llama?", "¿Cómo se llama?"],
  ["Así se llama.Ahora", "Así se llama.Ahora"],
  ["Claude Monet, Jean-Claude, Gabriela Mistral", "Claude Monet, Jean-Claude, Gabriela Mistral"],
  ["gptx, grokking, geminiano", "gptx, grokking, geminiano"],
])("%s becomes %s", (text, scrubbed) => {
  expect(scrubModelNames(text)).toBe(scrubbed);
});
