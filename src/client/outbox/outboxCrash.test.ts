/**
 * Kills the app at every write and every request of a delivery, kills it again while it makes up for
 * that, and starts it once more. From the moment in which a message is accepted it must reach the
 * server, and reach it once.
 */
import type { Files } from "@/platform/files";
import type { Http } from "@/platform/http";
import type { SecureStorage } from "@/platform/secureStorage";
import { startServer, type TestServer } from "../../../server/dev/startServer";

/** On a busy machine hundreds of starts take their time. */
jest.setTimeout(600_000);

let server: TestServer;
beforeAll(async () => {
  server = await startServer();
});
afterAll(() => server.stop());
beforeEach(() => {
  // A dying app complains about its storage.
  jest.spyOn(console, "warn").mockImplementation();
  // What a dead app would still wait for holds nobody up.
  const { setTimeout } = globalThis;
  const wait = (...args: Parameters<typeof setTimeout>) => setTimeout(...args).unref();
  jest.spyOn(globalThis, "setTimeout").mockImplementation(wait as typeof setTimeout);
});
afterEach(() => jest.restoreAllMocks());

/** What outlives the app: the device's files and secure storage, and the way to the server. */
const device = {
  files: jest.requireActual<{ files: Files }>("@/platform/files").files,
  secureStorage: jest.requireActual<{ secureStorage: SecureStorage }>("@/platform/secureStorage")
    .secureStorage,
  http: jest.requireActual<{ http: Http }>("@/platform/http").http,
};

/**
 * The device as one run of the app sees it. Once armed, it lets `left` writes and requests pass, and
 * then nothing more: the app is dead. The last request may still reach the server, but its answer
 * finds nobody.
 */
function newLife() {
  let left = Number.POSITIVE_INFINITY;
  let lastRequestArrives = false;
  let die = () => {};
  const death = new Promise<void>((resolve) => {
    die = resolve;
  });
  const step = () => {
    left -= 1;
    if (left < 0) die();
    return left >= 0;
  };
  const writes = /^(write|remove|move|make|copy)/;
  const files = new Proxy(device.files, {
    get: (target, name: keyof Files) => {
      if (!writes.test(name)) return target[name];
      return (...args: never[]) => {
        if (step()) return (target[name] as (...args: never[]) => unknown)(...args);
        throw new Error("The app is dead");
      };
    },
  });
  const fetch: Http["fetch"] = async (url, init) => {
    const isAlive = step();
    if (!isAlive && !(left === -1 && lastRequestArrives)) return new Promise(() => {});
    const response = await device.http.fetch(url, init);
    return isAlive ? response : new Promise(() => {});
  };
  const dieAfter = (steps: number, arrives: boolean) => {
    left = steps;
    lastRequestArrives = arrives;
  };
  return { files, http: { ...device.http, fetch }, death, dieAfter };
}

async function startApp(life: { files: Files; http: Http }) {
  jest.resetModules();
  jest.doMock("@/platform/files", () => ({ files: life.files }));
  jest.doMock("@/platform/http", () => ({ http: life.http }));
  jest.doMock("@/platform/secureStorage", () => ({ secureStorage: device.secureStorage }));
  const { setCachedApiBase } = require("../server/apiBase") as typeof import("../server/apiBase");
  setCachedApiBase(server.url);
  return {
    ...(require("../auth/signIn") as typeof import("../auth/signIn")),
    ...(require("../rpc/rpc") as typeof import("../rpc/rpc")),
    ...(require("./outboxStore") as typeof import("./outboxStore")),
    ...(require("./sendLoop") as typeof import("./sendLoop")),
    ...(require("./unsentSends") as typeof import("./unsentSends")),
  };
}

type App = Awaited<ReturnType<typeof startApp>>;

function accept({ createSend, putSend }: App, botId: string, nonce: string) {
  const attachments = ["one", "two"].map((id) => ({
    id,
    name: `${id}.txt`,
    mimeType: "text/plain",
    contentBase64: btoa(id),
  }));
  const plan = {
    trimmed: nonce,
    shouldSend: true,
    shouldRunRoutines: false,
    shouldOpenGroup: false,
    routineIds: [],
    mentionPayload: [],
    isNoOp: false,
    rerouteGroupId: null,
    rerouteGroupName: null,
  };
  const send = createSend(
    {
      originThreadKey: botId,
      displayText: nonce,
      replyPreview: null,
      botTarget: botId,
      reroutedToGroup: false,
      replyQuote: null,
      attachments,
      plan,
    },
    nonce,
  );
  putSend(send);
}

test.each([
  ["before it is sent", false],
  ["before its answer comes", true],
])(
  "every message arrives once, whichever write or request the app dies at, %s",
  async (_, arrives) => {
    const first = await startApp(newLife());
    await first.signIn("demo@tuvi.test", "tuvi-demo-1");
    const [bot] = await first.rpc("bots/list");
    const botId = bot?.id ?? "";
    const nonces: string[] = [];

    for (let steps = 0, isWhole = false; ; steps += 1) {
      const life = newLife();
      const app = await startApp(life);
      await app.prepareUnsentSends();
      await app.sendWaitingMessages(true);
      expect(app.unsentSendList.get()).toEqual([]);
      if (isWhole) break;

      const nonce = `message-${arrives}-${steps}`;
      accept(app, botId, nonce);
      nonces.push(nonce);
      isWhole = await deliversBefore(life, app, steps, arrives);
      if (isWhole) continue;
      const next = newLife();
      await deliversBefore(next, await startApp(next), steps, arrives);
    }

    const sent = await sentMessages(first, botId);
    expect(nonces.length).toBeGreaterThan(5);
    for (const nonce of nonces) {
      expect(sent.filter((blocks) => blocks.includes(nonce))).toEqual([["file", "file", nonce]]);
    }
  },
);

/** Lets the app deliver what waits, and kills it after so many steps. Says whether it was done. */
async function deliversBefore(
  { dieAfter, death }: ReturnType<typeof newLife>,
  app: App,
  steps: number,
  arrives: boolean,
): Promise<boolean> {
  dieAfter(steps, arrives);
  const deliver = async () => {
    await app.prepareUnsentSends();
    await app.sendWaitingMessages(true);
    return app.unsentSendList.get().length === 0;
  };
  const isWhole = await Promise.race([deliver(), death.then(() => false)]);
  // What the dying app has under way comes to its end.
  await new Promise((resolve) => setTimeout(resolve, 20));
  return isWhole;
}

/** What the blocks of each message say or are, from the first page back to the last. */
async function sentMessages({ rpc }: App, botId: string) {
  const sent: string[][] = [];
  let before: number | null | undefined;
  do {
    const page = await rpc("threads/messages", { botId, ...(before != null && { before }) });
    for (const { role, blocks } of page.messages) {
      if (role !== "user") continue;
      sent.push(blocks.map((block) => (block.kind === "text" ? block.text : block.kind)));
    }
    before = page.olderCursor;
  } while (before !== null);
  return sent;
}
