import { act, renderHook } from "@testing-library/react-native";
import { useProfileBot } from "./useProfileBot";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));
let mockComeBack = () => {};
jest.mock("expo-router", () => ({
  useFocusEffect(onFocus: () => () => void) {
    mockComeBack = onFocus;
    jest.requireActual("react").useEffect(onFocus, [onFocus]);
  },
}));

const bot = (notifyOnFinish: boolean) => ({ id: "b", threadId: "t", name: "Nora", notifyOnFinish });

test("the switch follows what was read, but never an answer that crossed its own save", async () => {
  let stored = true;
  let finishSaving = () => {};
  mockRpc.mockImplementation((procedure: string) =>
    procedure === "bots/get"
      ? Promise.resolve(bot(stored))
      : new Promise<void>((resolve) => {
          finishSaving = resolve;
        }),
  );
  const { result } = renderHook(() => useProfileBot("b"));
  await act(async () => {});
  act(() => result.current.setNotifies(false));
  await act(async () => void mockComeBack());
  expect(result.current.bot?.notifyOnFinish).toBe(false);

  await act(async () => finishSaving());
  stored = true;
  await act(async () => void mockComeBack());
  expect(result.current.bot?.notifyOnFinish).toBe(true);
});
