import { act, renderHook } from "@testing-library/react-native";
import { activateUiLocale } from "@/i18n/activeLocale";
import { appState } from "@/platform/appState";
import { dialogs } from "@/platform/dialogs";
import { useThreadRead } from "./readMarks";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));
const mockNavigation = { isFocused: () => true };
jest.mock("expo-router", () => ({ useNavigation: () => mockNavigation }));

const settle = () => act(async () => {});
const marksSent = () => mockRpc.mock.calls.map(([procedure]) => procedure.replace("threads/", ""));

function openChat({ readOnly = false } = {}) {
  const props = { botId: "scout", groupId: undefined, focused: true, readOnly };
  const hook = renderHook(useThreadRead, { initialProps: props });
  const focus = (focused: boolean) => {
    mockNavigation.isFocused = () => focused;
    hook.rerender({ ...props, focused });
  };
  const look = async () => {
    act(() => hook.result.current.markReadIfVisible());
    await settle();
  };
  /** What the live stream does for each message of a bot. */
  const hearReply = () => {
    hook.result.current.readVisibleTarget.current = null;
    return look();
  };
  return { ...hook, focus, look, hearReply };
}

beforeAll(() => activateUiLocale("en"));
beforeEach(() => {
  mockNavigation.isFocused = () => true;
  mockRpc.mockReset().mockResolvedValue({ ok: true, unreadAfterSeq: 4 });
});
afterEach(() => jest.restoreAllMocks());

test("a visit keeps the boundary at which it found the chat", async () => {
  const { result, look, hearReply, focus } = openChat();
  await look();
  mockRpc.mockResolvedValue({ ok: true, unreadAfterSeq: 9 });
  await hearReply();
  expect(marksSent()).toEqual(["markRead", "markRead"]);
  expect(result.current.readBoundary).toEqual({ visit: 1, seq: 4 });

  focus(false);
  focus(true);
  await look();
  expect(result.current.readBoundary).toEqual({ visit: 2, seq: 9 });
});

test("an answer to an earlier visit sets no boundary", async () => {
  let answer = (_: object) => {};
  mockRpc.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  const { result, look, focus } = openChat();
  await look();
  focus(false);
  focus(true);
  await act(async () => answer({ ok: true, unreadAfterSeq: 4 }));
  expect(result.current.readBoundary).toBeUndefined();
});

test("what the user marks unread stays so until the next visit", async () => {
  const { result, look, hearReply, focus } = openChat();
  await look();
  await act(() => result.current.markUnreadFrom({ id: "m1" }));
  expect(result.current.markedUnreadMessageId).toBe("m1");
  await hearReply();
  expect(marksSent()).toEqual(["markRead", "markUnread"]);

  focus(false);
  focus(true);
  expect(result.current.markedUnreadMessageId).toBeUndefined();
  await look();
  expect(marksSent()).toEqual(["markRead", "markUnread", "markRead"]);
});

test("a refused mark is told, and reading counts again", async () => {
  const alert = jest.spyOn(dialogs, "alert").mockImplementation();
  const { result, look } = openChat();
  mockRpc.mockRejectedValueOnce(new Error(""));
  await act(() => result.current.markUnreadFrom({ id: "m1" }));
  expect(alert).toHaveBeenCalledWith("Could not update chat", "Try again.");
  await look();
  expect(marksSent()).toEqual(["markUnread", "markRead"]);
});

test("nothing is read that nobody looks at", async () => {
  const readOnly = openChat({ readOnly: true });
  await readOnly.look();
  const background = jest.spyOn(appState, "current").mockReturnValue("background");
  const { look } = openChat();
  await look();
  expect(mockRpc).not.toHaveBeenCalled();
  background.mockReturnValue("active");
  await look();
  expect(marksSent()).toEqual(["markRead"]);
});
