import { act, renderHook } from "@testing-library/react-native";
import { secureStorage } from "@/platform/secureStorage";
import { ForeignAnswer } from "@/shared/failures/failureKinds";
import { noteAnswered } from "../cache/changes";
import { accountQuery, clearQueries } from "../cache/queryCache";
import { currentSessionGeneration } from "../session/sessionGeneration";
import {
  loadSessionToken,
  replaceSessionTokenIfCurrent,
  saveSessionToken,
} from "../session/sessionToken";
import { mockScreen } from "./mockScreen";
import { useLoaded } from "./useLoaded";

jest.mock("expo-router", () => ({ useNavigation: () => mockScreen }));

const MINUTE = 60_000;
const read = jest.fn();
const bot = { queryKey: ["bots/get"], queryFn: () => read() };
const open = () => renderHook(() => useLoaded(bot, "Could not load bot"));
const settle = () => act(() => jest.advanceTimersByTimeAsync(0));

beforeEach(() => {
  jest.useFakeTimers();
  read.mockReset().mockResolvedValue({ name: "Nora", color: "red" });
});
afterEach(() => {
  clearQueries();
  jest.useRealTimers();
});

test("all that show an answer follow a change, be it made here or elsewhere", async () => {
  const [profile, settings] = [open(), open()];
  await settle();
  const rename = (held: object) => ({ ...held, name: "Ada" });
  await act(() => settings.result.current.save(rename, async () => {}));
  expect(profile.result.current.data).toEqual({ name: "Ada", color: "red" });

  read.mockResolvedValue({ name: "Ada", color: "blue" });
  await act(async () => noteAnswered("routines/create"));
  expect(profile.result.current.data).toEqual({ name: "Ada", color: "red" });
  await act(async () => noteAnswered("bots/update"));
  expect(profile.result.current.data).toEqual({ name: "Ada", color: "blue" });
});

test.each([
  ["is stored", true],
  ["can't be stored", false],
])("a page is read anew only once a new session %s", async (_, isStored) => {
  await saveSessionToken("old");
  const { result } = renderHook(() => useLoaded(accountQuery("whoami", loadSessionToken)));
  await settle();
  expect(result.current.data).toBe("old");

  const { set } = secureStorage;
  let goOn = () => {};
  const slow = new Promise<void>((resolve) => (goOn = resolve));
  const storage = jest.spyOn(secureStorage, "set").mockImplementation(async (...entry) => {
    await slow;
    if (!isStored) throw new Error("No room");
    await set(...entry);
  });
  const renewed = replaceSessionTokenIfCurrent(currentSessionGeneration(), "new").catch(() => {});
  await settle();
  expect(result.current.data).toBeUndefined();
  goOn();
  await act(() => renewed);
  await settle();
  expect(result.current.data).toBe("new");
  storage.mockRestore();
});

test("what a change has made shows at once, and all else that is new follows", async () => {
  const { result } = open();
  await settle();
  let answer = (_: object) => {};
  read.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await act(async () => {
    noteAnswered("bots/update");
    result.current.show((held: object) => ({ ...held, name: "Ada" }));
  });
  expect(result.current.data).toEqual({ name: "Ada", color: "red" });
  await act(async () => answer({ name: "Ada", color: "blue" }));
  expect(result.current.data).toEqual({ name: "Ada", color: "blue" });
});

test("a refused change disappears, and a later one that was stored stays", async () => {
  const { result } = open();
  await settle();
  read.mockResolvedValue({ name: "Nora", color: "blue" });
  let refuse = (_: Error) => {};
  const refusal = () => new Promise((_, fail) => (refuse = fail));
  const failed = jest.fn();
  await act(async () => {
    result.current.save((held: object) => ({ ...held, name: "" }), refusal).catch(failed);
    void result.current.save(
      (held: object) => ({ ...held, color: "blue" }),
      async () => {},
    );
  });
  expect(result.current.data).toEqual({ name: "", color: "blue" });
  await act(async () => refuse(new Error("A name is missing")));
  expect(failed).toHaveBeenCalled();
  expect(result.current.data).toEqual({ name: "Nora", color: "blue" });
});

test("a page keeps what it shows, and the form in it, while another one covers it for an hour", async () => {
  const { result } = open();
  await settle();
  act(() => mockScreen.cover(true));
  await act(() => jest.advanceTimersByTimeAsync(60 * MINUTE));
  read.mockReturnValue(new Promise(() => {}));
  act(() => mockScreen.cover(false));
  expect(result.current).toMatchObject({ data: { name: "Nora", color: "red" }, isFresh: true });
});

test("a page that was left before its change was read shows it on return", async () => {
  const { result } = open();
  await settle();
  read.mockResolvedValue({ name: "Ada", color: "red" });
  await act(async () => {
    void result.current.change(() => new Promise((done) => setTimeout(done, 10)));
  });
  act(() => mockScreen.cover(true));
  await act(() => jest.advanceTimersByTimeAsync(20));
  act(() => mockScreen.cover(false));
  expect(result.current.data).toEqual({ name: "Ada", color: "red" });
});

test("a page opens with what it showed last, but never with somebody else's", async () => {
  const openPage = () => renderHook(() => useLoaded(accountQuery<object>("page", read)));
  await saveSessionToken("ada");
  const first = openPage();
  await settle();
  first.unmount();
  read.mockReturnValue(new Promise(() => {}));
  expect(openPage().result.current.data).toEqual({ name: "Nora", color: "red" });
  await saveSessionToken("bob");
  expect(openPage().result.current.data).toBeUndefined();
});

const refusal = (status: number) => Object.assign(new Error("Refused"), { status });

test.each([
  ["could not be reached, it is asked again by itself", new TypeError("Network request failed"), 5],
  ["was not the one that answered, it is asked again by itself", new ForeignAnswer(), 5],
  ["was asked too often, it is asked again a minute later", refusal(429), 2],
  ["has refused, it is left alone", refusal(404), 1],
])("where the server %s", async (_, failure, asked) => {
  read.mockRejectedValue(failure);
  const { result } = open();
  await settle();
  expect(result.current.error).toBeDefined();
  await act(() => jest.advanceTimersByTimeAsync(1.1 * MINUTE));
  expect(read).toHaveBeenCalledTimes(asked);
});
