import { act, renderHook } from "@testing-library/react-native";
import { clearQueries } from "@/client/cache/queryCache";
import { mockScreen } from "@/client/screen/mockScreen";
import { useThreadBots } from "./roster";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));
const mockSetParams = jest.fn();
const mockNavigation = { ...mockScreen, setParams: mockSetParams };
jest.mock("expo-router", () => ({
  useNavigation: () => mockNavigation,
}));
jest.mock("@/client/cache/savedChats", () => ({
  loadSavedInbox: async () => ({ bots: [{ id: "scout", name: "Saved Scout" }] }),
}));

/** Answers "bots/list" only when the test says so. */
const answers: { resolve: (bots: object[]) => void; reject: (error: Error) => void }[] = [];

beforeEach(() => {
  answers.length = 0;
  mockSetParams.mockReset();
  mockRpc.mockImplementation((procedure: string) =>
    procedure === "groups/list"
      ? Promise.resolve([])
      : new Promise((resolve, reject) => answers.push({ resolve, reject })),
  );
});

afterAll(clearQueries);

async function openChat() {
  const isCurrentTarget = jest.fn(() => true);
  const options = { botId: "scout", groupId: undefined, name: "Scout", isCurrentTarget };
  const hook = renderHook(() => useThreadBots(options));
  await act(async () => {});
  const ask = () => act(async () => void hook.result.current.refreshMentionBots());
  const names = () => hook.result.current.mentionBots.map(({ name }) => name);
  return { ...hook, ask, names, isCurrentTarget };
}

test("an older answer never replaces a newer one, and equal ones change nothing", async () => {
  const { result, ask, names } = await openChat();
  await ask();
  await ask();
  await act(async () => answers[1]?.resolve([{ id: "scout", name: "Ranger" }]));
  const held = result.current.mentionBots;
  await act(async () => answers[0]?.resolve([{ id: "scout", name: "Scout" }]));
  expect(names()).toEqual(["Ranger"]);
  expect(mockSetParams).toHaveBeenCalledWith({ name: "Ranger" });

  await ask();
  await act(async () => answers[2]?.resolve([{ id: "scout", name: "Ranger" }]));
  expect(result.current.mentionBots).toBe(held);
});

test("without a network the saved bots stand in until the server answers", async () => {
  const { ask, names } = await openChat();
  await ask();
  await act(async () => answers[0]?.reject(new Error("offline")));
  expect(names()).toEqual(["Saved Scout"]);
  await ask();
  await act(async () => answers[1]?.resolve([{ id: "scout", name: "Scout" }]));
  await ask();
  await act(async () => answers[2]?.reject(new Error("offline")));
  expect(names()).toEqual(["Scout"]);
});

test("an answer for a chat that was left is dropped", async () => {
  const { ask, names, isCurrentTarget } = await openChat();
  await ask();
  isCurrentTarget.mockReturnValue(false);
  await act(async () => answers[0]?.resolve([{ id: "scout", name: "Scout" }]));
  expect(names()).toEqual([]);
});
