import { ForeignAnswer } from "@/shared/failures/failureKinds";
import {
  configureUnsentSends,
  confirmEchoes,
  createSend,
  isInScope,
  openThreadScreen,
  putSend,
  removeSends,
  restoreUnsentSends,
  subscribeDelivered,
  unsentSendList,
} from "./outboxStore";
import { sendWaitingMessages } from "./sendLoop";
import type { OutboxHost, OutboxScope, UnsentSendPayload } from "./unsentSend";

const ada: OutboxScope = { apiBase: "a", spaceId: null, userId: "ada" };
const bo: OutboxScope = { ...ada, userId: "bo" };
let scope: OutboxScope | null;
const request = jest.fn<Promise<unknown>, [string, { clientNonce: string }]>();
const notDelivered = jest.fn();
const isSignedIn = jest.fn(async () => true);

beforeEach(() => {
  jest.useFakeTimers();
  scope = ada;
  configureUnsentSends({
    requestFor: () => request as never,
    serverReachable: () => true,
    isSignedIn,
    scope: () => scope,
    disk: {
      admit: (send) => send,
      save: () => {},
      load: () => [],
      hydrate: async (send) => send,
      forget: () => {},
    },
    errorText: String,
    notDelivered,
  } satisfies OutboxHost);
  request.mockReset();
  notDelivered.mockReset();
  removeSends(() => true);
  restoreUnsentSends();
});
afterEach(() => jest.useRealTimers());

const plan = { shouldSend: true, trimmed: "Hello", routineIds: [], mentionPayload: [] };
const hello = { originThreadKey: "bot", botTarget: "bot", attachments: [], plan };

function queue(...nonces: string[]) {
  for (const nonce of nonces) write(nonce);
}
const write = (nonce: string, payload = {}) =>
  putSend(createSend({ ...hello, ...payload } as unknown as UnsentSendPayload, nonce));
const states = () => unsentSendList.get().map(({ state }) => state);
const refusal = (status: number, more = {}) => Object.assign(new Error("No"), { status, ...more });

test.each([
  ["no network", new Error("Network request failed"), "queued"],
  ["a server that asks for patience", refusal(429), "queued"],
  ["a server that is away", refusal(503), "queued"],
  ["a server that wants a newer app", refusal(426), "queued"],
  ["a conflict", refusal(409), "failed"],
  ["a fault of the server", refusal(500), "failed"],
  ["a failure before any answer", new Error("ATTACHMENT_UNAVAILABLE"), "failed"],
  ["a refusal", refusal(403), "refused"],
])(
  "%s: only what goes out by itself later holds up the next message",
  async (_, failure, state) => {
    request.mockRejectedValueOnce(failure).mockResolvedValue({ seq: 1 });
    queue("one", "two");
    await sendWaitingMessages();
    expect(states()).toEqual(state === "queued" ? ["queued", "queued"] : [state]);
  },
);

test("a message leaves by itself when the delay is over that the server named", async () => {
  request.mockRejectedValueOnce(refusal(429, { retryAfterMs: 20_000 }));
  request.mockResolvedValue({ seq: 1 });
  queue("one");
  await sendWaitingMessages();
  await jest.advanceTimersByTimeAsync(19_999);
  expect(states()).toEqual(["queued"]);
  await jest.advanceTimersByTimeAsync(1);
  expect(states()).toEqual([]);
});

const unauthorized = refusal(401);
const pageOfRouter = refusal(403, { cause: new ForeignAnswer() });

test.each([
  ["a session that lives: once more", unauthorized, [true, true], 1, [], 0],
  ["a session that lives, twice: about the message", unauthorized, [true, true], 2, ["failed"], 1],
  ["a session that is over: it waits for its owner", unauthorized, [false], 1, ["queued"], 0],
  ["a stranger at the server's address: it waits", pageOfRouter, [false], 1, ["queued"], 0],
  ["a stranger before this message alone", pageOfRouter, [true, true], 2, ["failed"], 1],
])("what may be about all messages asks for the session. %s", async (...given) => {
  const [, refused, alive, refusals, left, alerts] = given;
  for (const answer of alive) isSignedIn.mockResolvedValueOnce(answer);
  // The question whether data may go to an AI service comes first, and is refused first.
  const unasked = new Error("No", { cause: refused });
  for (let n = 0; n < refusals; n += 1) {
    request.mockRejectedValueOnce(n === 0 ? unasked : refused);
  }
  request.mockResolvedValue({ seq: 1 });
  queue("one");
  await sendWaitingMessages();
  expect(states()).toEqual(left);
  expect(notDelivered).toHaveBeenCalledTimes(alerts);
  isSignedIn.mockReset().mockResolvedValue(true);
});

test("what is written to others doesn't wait for a file, and what follows the file does", async () => {
  const sent: string[] = [];
  let endUpload = () => {};
  request.mockImplementation(async (procedure, input) => {
    if (procedure === "threads/send") sent.push(input.clientNonce);
    if (procedure === "artifacts/create") await new Promise<void>((end) => (endUpload = end));
    return { id: "stored", seq: 1 };
  });
  write("photo", { attachments: [{ id: "1", contentBase64: "QQ==" }] });
  write("about the photo");
  write("to somebody else", { botTarget: "other" });
  write("a second photo", {
    attachments: [{ id: "2", contentBase64: "QQ==" }],
    botTarget: "other",
  });
  const all = sendWaitingMessages();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(sent).toEqual(["to somebody else"]);
  endUpload();
  await jest.advanceTimersByTimeAsync(0);
  expect(sent).toEqual(["to somebody else", "photo", "about the photo"]);
  endUpload();
  await all;
  expect(sent.at(-1)).toBe("a second photo");
});

test("an acceptance without a number is none", async () => {
  request.mockResolvedValue({});
  queue("one");
  await sendWaitingMessages();
  expect(states()).toEqual(["failed"]);
});

test("an accepted message stays until its open chat shows it", async () => {
  request.mockResolvedValue({ seq: 7 });
  const close = openThreadScreen("bot");
  queue("one");
  await sendWaitingMessages();
  expect(states()).toEqual(["pending"]);
  confirmEchoes("bot", new Set([7]));
  expect(states()).toEqual([]);
  close();
});

test("what was written in an ended session waits for the same person, and bothers nobody else", async () => {
  const delivered = jest.fn();
  const stop = subscribeDelivered(delivered);
  request.mockImplementationOnce(async () => {
    scope = bo;
    throw refusal(401);
  });
  queue("one", "two");
  await sendWaitingMessages();
  expect(unsentSendList.get().filter(isInScope)).toEqual([]);
  expect([request.mock.calls.length, notDelivered.mock.calls.length]).toEqual([1, 0]);

  scope = { ...ada };
  request.mockResolvedValue({ seq: 1 });
  await sendWaitingMessages();
  expect(delivered.mock.calls.map(([{ clientNonce }]) => clientNonce)).toEqual(["one", "two"]);
  stop();
});
