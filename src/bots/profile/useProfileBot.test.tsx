import { act, renderHook } from "@testing-library/react-native";
import { clearQueries } from "@/client/cache/queryCache";
import { mockScreen } from "@/client/screen/mockScreen";
import { useProfileBot } from "./useProfileBot";

const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));
jest.mock("expo-router", () => ({ useNavigation: () => mockScreen }));

afterAll(clearQueries);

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
  const comeBack = async () => {
    for (const isCovered of [true, false]) await act(async () => mockScreen.cover(isCovered));
  };
  const notifies = () => result.current.loaded.data?.notifyOnFinish;
  await act(async () => {});
  await act(async () => void result.current.setNotifies(false));
  await comeBack();
  expect(notifies()).toBe(false);

  stored = false;
  await act(async () => finishSaving());
  expect(notifies()).toBe(false);
  stored = true;
  await comeBack();
  expect(notifies()).toBe(true);
});
