import { act, renderHook } from "@testing-library/react-native";
import { noteAnswered } from "@/client/cache/changes";
import { clearQueries } from "@/client/cache/queryCache";
import { mockScreen } from "@/client/screen/mockScreen";
import { useThreadBots } from "./roster";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));
const mockSetParams = jest.fn();
const mockNavigation = { ...mockScreen, setParams: mockSetParams };
jest.mock("expo-router", () => ({ ...mockScreen, useNavigation: () => mockNavigation }));
jest.mock("@/client/cache/savedChats", () => ({
  loadSavedInbox: async () => ({ bots: [{ id: "scout", name: "Saved Scout" }] }),
}));

afterAll(clearQueries);

test("the saved bots stand in until the server answers, and a new name reaches the header", async () => {
  let answer: () => Promise<object[]> = () => Promise.reject(new Error("offline"));
  mockRpc.mockImplementation((path) => (path === "bots/list" ? answer() : Promise.resolve([])));
  const { result } = renderHook(() => useThreadBots({ botId: "scout", name: "Scout" }));
  const names = () => result.current.mentionBots.map(({ name }) => name);
  await act(async () => {});
  await act(async () => {});
  expect(names()).toEqual(["Saved Scout"]);
  expect(mockSetParams).not.toHaveBeenCalled();

  answer = async () => [{ id: "scout", name: "Ranger" }];
  await act(async () => noteAnswered("bot.updated"));
  expect(names()).toEqual(["Ranger"]);
  expect(mockSetParams).toHaveBeenCalledWith({ name: "Ranger" });

  answer = () => Promise.reject(new Error("offline"));
  await act(async () => noteAnswered("bot.updated"));
  expect(names()).toEqual(["Ranger"]);
});

test("what an earlier visit has left brings no old name back", async () => {
  let answer = (_: object[]) => {};
  mockRpc.mockImplementation((path) =>
    path === "bots/list" ? new Promise((resolve) => (answer = resolve)) : Promise.resolve([]),
  );
  mockSetParams.mockReset();
  const { result } = renderHook(() => useThreadBots({ botId: "scout", name: "Guide" }));
  await act(async () => {});
  expect(result.current.mentionBots).toHaveLength(1);
  expect(result.current.knownName).toBeUndefined();
  await act(async () => answer([{ id: "scout", name: "Guide" }]));
  expect(result.current.knownName).toBe("Guide");
  expect(mockSetParams).not.toHaveBeenCalled();
});
