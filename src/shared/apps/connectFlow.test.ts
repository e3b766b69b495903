/*
 * Tests the waiting for a connection and the step that leads to it, with made-up calls in place of
 * the service and the browser. The clock is fake, so the pauses between questions take no real
 * time. Each test therefore starts its promise first and lets settled move the clock before it
 * reads the outcome.
 */
import type { Connection } from "@/contract/integrations/connections";
import { connectCatalogItem, waitForConnection } from "./connectFlow";

jest.useFakeTimers();

const item = {
  connectorId: "c",
  slug: "mail",
  name: "Mail",
  logo: null,
  connected: false,
  noAuth: false,
};
/**
 * The waiting loop reads only the status, so the cast leaves the other fields out.
 */
const row = (status: Connection["status"]) => ({ id: "1", status }) as Connection;

async function settled<T>(promise: Promise<T>): Promise<T> {
  // Awaiting the promise first would hang, because its pauses end only when the fake clock moves.
  // The async variant also runs timers that are set after an answer has come in.
  await jest.runAllTimersAsync();
  return promise;
}

test.each<[string, (() => Promise<Connection>)[], string, number]>([
  [
    "is allowed in the end",
    [async () => row("pending"), async () => row("connected")],
    "connected",
    2,
  ],
  ["is gone", [() => Promise.reject({ code: "NOT_FOUND" })], "aborted", 1],
  ["was revoked", [async () => row("revoked")], "aborted", 1],
  ["can't be asked for", [() => Promise.reject(new Error("Network"))], "pending", 3],
])("a connection that %s", async (_, answers, status, calls) => {
  let asked = 0;
  const complete = jest.fn(async () => {
    // Once the answers are used up, the first one repeats: the single network error is thrown at
    // all three attempts, and the outcome stays pending.
    const answer = answers[asked] ?? answers[0];
    asked += 1;
    return answer ? answer() : row("pending");
  });
  const { signal } = new AbortController();
  const outcome = settled(waitForConnection("1", complete, { signal, attempts: 3 }));
  expect((await outcome).status).toBe(status);
  expect(complete).toHaveBeenCalledTimes(calls);
});

test("whoever leaves between two questions is asked no more", async () => {
  const controller = new AbortController();
  const complete = jest.fn(async () => row("pending"));
  const outcome = waitForConnection("1", complete, { signal: controller.signal, attempts: 9 });
  // 100 ms falls within the first pause of 2,000 ms, so the abort comes after one question and
  // before the second.
  await jest.advanceTimersByTimeAsync(100);
  controller.abort();
  expect(await settled(outcome)).toEqual({ status: "aborted" });
  expect(complete).toHaveBeenCalledTimes(1);
});

// A page to open outweighs noAuth, as the second row shows. The third opens nothing but still has
// to ask complete, since only noAuth allows skipping that.
test.each([
  ["wants no sign-in", true, null, "connected", 0],
  ["wants none but names a page", true, "https://a.test", "connected", 1],
  ["names no page", false, null, "connected", 0],
])("an app that %s", async (_, noAuth, authorizationUrl, status, opened) => {
  const openUrl = jest.fn(async () => {});
  const outcome = connectCatalogItem({ ...item, noAuth }, [], {
    begin: async () => ({ connectionId: "1", authorizationUrl }),
    complete: async () => row("connected"),
    openUrl,
    signal: new AbortController().signal,
  });
  expect((await settled(outcome)).status).toBe(status);
  expect(openUrl).toHaveBeenCalledTimes(opened);
});
