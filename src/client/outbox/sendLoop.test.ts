import {
  clearUnsentSends,
  configureUnsentSends,
  confirmEchoes,
  createSend,
  openThreadScreen,
  putSend,
  restoreUnsentSends,
  subscribeDelivered,
  unsentSendList,
} from "./outboxStore";
import { sendWaitingMessages } from "./sendLoop";
import type { OutboxHost, UnsentSendPayload } from "./unsentSend";

const scope = { apiBase: "a", spaceId: null, userId: "ada", cacheSession: "s", generation: 0 };
const request = jest.fn<Promise<unknown>, [string]>();

beforeEach(() => {
  configureUnsentSends({
    requestFor: () => request as never,
    serverReachable: () => true,
    scope: () => scope,
    disk: {
      admit: (send) => send,
      save: () => {},
      load: () => [],
      hydrate: async (send) => send,
      forget: () => {},
      clear: () => {},
    },
    errorText: String,
    notDelivered: () => {},
  } satisfies OutboxHost);
  request.mockReset();
  clearUnsentSends();
  restoreUnsentSends();
});

function queue(...nonces: string[]) {
  const plan = { shouldSend: true, trimmed: "Hello", routineIds: [], mentionPayload: [] };
  const payload = { originThreadKey: "bot", botTarget: "bot", attachments: [], plan };
  for (const nonce of nonces) putSend(createSend(payload as unknown as UnsentSendPayload, nonce));
}
const states = () => unsentSendList.get().map(({ state }) => state);
const refusal = (status: number) => Object.assign(new Error("No"), { status });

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

test("what was sent for an earlier session says nothing in the next", async () => {
  const delivered = jest.fn();
  const stop = subscribeDelivered(delivered);
  request.mockImplementation(async () => {
    clearUnsentSends();
    restoreUnsentSends();
    return { seq: 1 };
  });
  queue("one", "two");
  await sendWaitingMessages();
  expect([request.mock.calls.length, delivered.mock.calls.length, states()]).toEqual([1, 0, []]);
  stop();
});
