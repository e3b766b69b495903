import type { ComputerStatus } from "@/contract/bots/computer";
import { createComputerRefresh } from "./computerRefresh";

const idle = { botId: "nora", state: "running", controlHolder: "none" } as ComputerStatus;
const held: ComputerStatus = { ...idle, controlHolder: "user" };

let status: ComputerStatus | Error;
/** What the screen was told, in order. */
let shown: string[];
/** Answers of `readStatus` that the test holds back. */
let late: (() => void)[] | undefined;
/** When the address that the server gives ends. */
let endsAt: number | undefined;

const make = () =>
  createComputerRefresh({
    async readStatus() {
      const answer = status;
      if (late) await new Promise<void>((resolve) => late?.push(resolve));
      if (answer instanceof Error) throw answer;
      return answer;
    },
    readScreen: async (attempts) =>
      endsAt === undefined
        ? `screen ${attempts}`
        : `https://x.test/novnc/session/view/${endsAt}.abc/vnc.html`,
    onStatus: ({ controlHolder }) => shown.push(controlHolder),
    onScreen: (url) => shown.push(url?.startsWith("https:") ? "address" : (url ?? "no screen")),
    onReady: () => shown.push("ready"),
    onInitialError: () => shown.push("failed"),
  });

const told = () => shown.splice(0);
const pass = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const FIRST = ["none", "screen 1", "ready"];

beforeEach(() => {
  jest.useFakeTimers();
  status = idle;
  shown = [];
  late = undefined;
  endsAt = undefined;
});
afterEach(() => void jest.useRealTimers());

test("a poll asks for the screen only when that may have changed", async () => {
  const refresh = make();
  refresh.start();
  await pass(0);
  expect(told()).toEqual(FIRST);
  await pass(2_000);
  expect(told()).toEqual(["none", "ready"]);
  status = held;
  await pass(2_000);
  expect(told()).toEqual(["user", "screen 1", "ready"]);
  await pass(50 * 60_000);
  expect(told().filter((each) => each === "screen 1")).toHaveLength(1);
  refresh.dispose();
});

test.each([
  ["right", 0],
  ["an hour fast", -60],
  ["an hour slow", 60],
])("by a clock that is %s, the screen's address is renewed after 50 minutes", async (_, ahead) => {
  endsAt = Date.now() + (60 + ahead) * 60_000;
  const refresh = make();
  refresh.start();
  await pass(49 * 60_000);
  expect(told().filter((each) => each === "address")).toHaveLength(1);
  endsAt += 50 * 60_000;
  await pass(2 * 60_000);
  expect(told().filter((each) => each === "address")).toHaveLength(1);
  refresh.dispose();
});

test.each(["an action", "a pause"])("%s overtakes the poll that is on its way", async (which) => {
  const refresh = make();
  refresh.start();
  await pass(0);
  told();
  late = [];
  await pass(2_000);
  const action = which === "an action" ? refresh.beginAction() : undefined;
  if (!action) refresh.pause();
  late[0]?.();
  late = undefined;
  await pass(60_000);
  expect(told()).toEqual([]);

  if (action) await action.refresh({ screenAttempts: 5 });
  else refresh.resume();
  await pass(0);
  expect(told()).toEqual(["none", action ? "screen 5" : "screen 1", "ready"]);
  action?.finish();
  action?.finish();
  await pass(2_000);
  expect(told()).toEqual(["none", "ready"]);
  refresh.dispose();
});

test.each([
  ["goes on when the server is away", 503, ["ready"]],
  ["ends when the server refuses", 404, []],
])("the first failure is told, and polling %s", async (_, code, later) => {
  status = Object.assign(new Error(), { status: code });
  const refresh = make();
  refresh.start();
  await pass(0);
  expect(told()).toEqual(["failed", "ready"]);
  await pass(2_000);
  expect(told()).toEqual([]);
  status = idle;
  await pass(2_000);
  expect(told().slice(-1)).toEqual(later);
  refresh.dispose();
});

test("an action that outlives its screen changes nothing", async () => {
  const refresh = make();
  refresh.start();
  const action = refresh.beginAction();
  refresh.dispose();
  refresh.start();
  await pass(0);
  told();
  expect(action.isActive()).toBe(false);
  expect(await action.refresh()).toBeUndefined();
  action.finish();
  await pass(2_000);
  expect(told()).toEqual(["none", "ready"]);
  refresh.dispose();
});
