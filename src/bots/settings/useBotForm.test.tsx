import { act, renderHook } from "@testing-library/react-native";
import { clearQueries } from "@/client/cache/queryCache";
import type { Bot } from "@/contract/bots/bots";
import { useBotForm } from "./useBotForm";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));
const mockBack = jest.fn();
let mockScreen = "settings";
jest.mock("expo-router", () => ({
  router: { canGoBack: () => true, back: () => mockBack() },
  useNavigationContainerRef: () => ({ getCurrentRoute: () => ({ key: mockScreen }) }),
  useFocusEffect: () => {},
  useIsFocused: () => false,
}));

afterAll(clearQueries);

const bot = {
  id: "b",
  threadId: "t",
  name: "Nora",
  color: "#3EC5A8",
  description: "",
  instructions: "Be brief.",
  notifyOnFinish: true,
} as Bot;

test("a name that could not be stored keeps the screen open after the rest was saved", async () => {
  mockRpc.mockImplementation(async (_, { name, ...changes }) => {
    if (name) throw new Error("That name is taken");
    return changes;
  });
  const { result } = renderHook(() => useBotForm(bot));
  await act(async () => result.current.name.update("Atlas"));
  expect(result.current.name.value).toBe("Nora");

  act(() => result.current.edit({ instructions: "Be kind.", description: "  " }));
  await act(() => result.current.save());
  expect(mockRpc).toHaveBeenLastCalledWith("bots/update", {
    botId: "b",
    instructions: "Be kind.",
    expectedInstructions: "Be brief.",
  });
  expect(result.current).toMatchObject({ error: "That name is taken", hasChanges: false });
  expect(mockBack).not.toHaveBeenCalled();
});

test("whoever has gone back while it was saved is not sent back once more", async () => {
  mockRpc.mockResolvedValue({});
  const { result } = renderHook(() => useBotForm(bot));
  act(() => result.current.edit({ instructions: "Be kind." }));
  await act(async () => {
    const saved = result.current.save();
    mockScreen = "chat";
    await saved;
  });
  expect(mockBack).not.toHaveBeenCalled();
  await act(() => result.current.save());
  expect(mockBack).toHaveBeenCalledTimes(1);
});
