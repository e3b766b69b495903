/** Kills the app at every write while messages go to their server's new address, and starts it again. */
import { files as device, type Files } from "@/platform/files";
import type { OutboxScope, SendAttachment, UnsentSendPayload } from "./unsentSend";

const old: OutboxScope = { apiBase: "http://old.local", userId: "ada", spaceId: null };
const next: OutboxScope = { ...old, apiBase: "http://new.local" };

/** One life of the app, which ends after so many writes. */
function startApp(scope: OutboxScope, writes = Number.POSITIVE_INFINITY) {
  let left = writes;
  const files = new Proxy(device, {
    get: (target, name: keyof Files) => {
      if (!/^(write|remove|move|make|copy)/.test(name)) return target[name];
      return (...given: never[]) => {
        left -= 1;
        if (left < 0) throw new Error("The app is dead");
        return (target[name] as (...given: never[]) => unknown)(...given);
      };
    },
  });
  jest.resetModules();
  jest.doMock("@/platform/files", () => ({ files }));
  const store: typeof import("./outboxStore") = require("./outboxStore");
  const { outboxDisk }: typeof import("./outboxDisk") = require("./outboxDisk");
  store.configureUnsentSends({ scope: () => scope, disk: outboxDisk } as never);
  store.restoreUnsentSends();
  return { ...store, isDead: () => left < 0 };
}

function write({ createSend, putSend }: ReturnType<typeof startApp>, nonce: string) {
  const file = { id: "1", name: "a.txt", mimeType: "text/plain", contentBase64: btoa(nonce) };
  const plan = { routineIds: [], mentionPayload: [] };
  const payload = { originThreadKey: "bot", displayText: nonce, attachments: [file], plan };
  putSend(createSend(payload as unknown as UnsentSendPayload, nonce));
}

const contents = (attachments: SendAttachment[]) =>
  attachments.map(({ contentBase64 }) => atob(contentBase64));

test("whichever write the app dies at, each message is there once, with its files", async () => {
  jest.spyOn(console, "warn").mockImplementation();
  let writes = 0;
  for (let isWhole = false; !isWhole; writes += 1) {
    device.remove({ root: "documents", segments: ["outbox"] });
    const before = startApp(old);
    for (const nonce of ["one", "two"]) write(before, nonce);
    write(startApp(next), "three");

    const dying = startApp(next, writes);
    await dying.readdressSends(old, next.apiBase);
    isWhole = !dying.isDead();

    const after = startApp(next);
    await after.readdressSends(old, next.apiBase);
    const { disk } = after.outboxHost() ?? {};
    expect(after.unsentSendsOf(old)).toEqual([]);
    const waiting = startApp(next).unsentSendsOf(next);
    expect(waiting.map(({ clientNonce }) => clientNonce).sort()).toEqual(["one", "three", "two"]);
    for (const send of waiting) {
      const { payload } = (await disk?.hydrate(send)) ?? send;
      expect(contents(payload.attachments)).toEqual([send.clientNonce]);
    }
    expect(startApp(old).unsentSendsOf(old)).toEqual([]);
  }
  expect(writes).toBeGreaterThan(10);
});

test("what has no room at the new address waits at the old one", async () => {
  device.remove({ root: "documents", segments: ["outbox"] });
  const before = startApp(old);
  for (let at = 0; at < 15; at += 1) write(before, `old-${at}`);
  const after = startApp(next);
  for (let at = 0; at < 10; at += 1) write(after, `new-${at}`);
  await after.readdressSends(old, next.apiBase);
  expect(startApp(next).unsentSendsOf(next)).toHaveLength(20);
  expect(startApp(old).unsentSendsOf(old)).toHaveLength(5);
});
