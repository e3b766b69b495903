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
import { endPause } from "./retryPause";
import { sendWaitingMessages } from "./sendLoop";
import type { OutboxHost, OutboxScope, UnsentSendPayload } from "./unsentSend";

const ada: OutboxScope = { apiBase: "a", spaceId: null, userId: "ada" };
const bo: OutboxScope = { ...ada, userId: "bo" };
let scope: OutboxScope | null;
const request = jest.fn<Promise<unknown>, [string]>();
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
  endPause();
  restoreUnsentSends();
});
afterEach(() => jest.useRealTimers());

function queue(...nonces: string[]) {
  const plan = { shouldSend: true, trimmed: "Hello", routineIds: [], mentionPayload: [] };
  const payload = { originThreadKey: "bot", botTarget: "bot", attachments: [], plan };
  for (const nonce of nonces) putSend(createSend(payload as unknown as UnsentSendPayload, nonce));
}
const states = () => unsentSendList.get().map(({ state }) => state);
const refusal = (status: number, more = {}) => Object.assign(new Error("No"), { status, ...more });

test.each([
  ["no network", new Error("Network request failed"), "queued"],
  ["a server that asks for patience", refusal(429), "queued"],
  ["a server that is away", refusal(503), "queued"],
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

test("a message leaves when the delay is over that the server named, and not before", async () => {
  request.mockRejectedValueOnce(refusal(429, { retryAfterMs: 20_000 }));
  request.mockResolvedValue({ seq: 1 });
  queue("one");
  await sendWaitingMessages();
  queue("two");
  await sendWaitingMessages(true);
  await jest.advanceTimersByTimeAsync(19_999);
  expect(request).toHaveBeenCalledTimes(1);
  await jest.advanceTimersByTimeAsync(1);
  expect(states()).toEqual([]);
});

test("without a word from the server it tries again after a while, less and less often", async () => {
  request.mockRejectedValue(new Error("Network request failed"));
  queue("one");
  await sendWaitingMessages();
  await jest.advanceTimersByTimeAsync(2_000 + 4_000 + 8_000);
  expect(request).toHaveBeenCalledTimes(4);
  request.mockResolvedValue({ seq: 1 });
  await jest.advanceTimersByTimeAsync(16_000);
  expect(states()).toEqual([]);
});

test.each([
  ["a session that lives: once more", [true, true], 1, [], 0],
  ["a session that lives, twice: it is about the message", [true, true], 2, ["failed"], 1],
  ["a session that is over: it waits for its owner", [false], 1, ["queued"], 0],
])("a 401 asks about the session. %s", async (_, alive, refusals, left, alerts) => {
  for (const answer of alive) isSignedIn.mockResolvedValueOnce(answer);
  // The question whether data may go to an AI service comes first, and is refused first.
  const unasked = new Error("No", { cause: refusal(401) });
  for (let n = 0; n < refusals; n += 1) {
    request.mockRejectedValueOnce(n === 0 ? unasked : refusal(401));
  }
  request.mockResolvedValue({ seq: 1 });
  queue("one");
  await sendWaitingMessages();
  expect(states()).toEqual(left);
  expect(notDelivered).toHaveBeenCalledTimes(alerts);
  isSignedIn.mockReset().mockResolvedValue(true);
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
