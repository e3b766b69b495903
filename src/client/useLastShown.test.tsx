import { act, renderHook } from "@testing-library/react-native";
import { clearQueries } from "./cache/queryCache";
import { saveSessionToken } from "./session/sessionToken";
import { useLastLoaded } from "./useLastShown";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));

afterAll(clearQueries);

test("a page opens with what it showed last, but never with somebody else's", async () => {
  let answer = (_: string) => {};
  const open = () =>
    renderHook(() => useLastLoaded("page", () => new Promise<string>((done) => (answer = done))));
  await saveSessionToken("ada");
  const first = open();
  await act(async () => {});
  expect(first.result.current.data).toBeUndefined();
  await act(async () => answer("Ada's"));
  first.unmount();

  const second = open();
  expect(second.result.current.data).toBe("Ada's");
  await act(async () => {});
  await act(async () => answer("newer"));
  expect(second.result.current.data).toBe("newer");
  second.unmount();

  await saveSessionToken("bob");
  expect(open().result.current.data).toBeUndefined();
});
