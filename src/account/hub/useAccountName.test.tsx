import { act, renderHook } from "@testing-library/react-native";
import { updateAccountName } from "@/client/auth/account";
import { clearQueries, rpcQuery } from "@/client/cache/queryCache";
import { rpc } from "@/client/rpc/rpc";
import { mockScreen } from "@/client/screen/mockScreen";
import { useLoaded } from "@/client/screen/useLoaded";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useAccountName } from "./useAccountName";

jest.mock("@/client/auth/account", () => ({ updateAccountName: jest.fn(async () => {}) }));
jest.mock("@/client/rpc/rpc", () => ({ rpc: jest.fn() }));
jest.mock("expo-router", () => ({ useNavigation: () => mockScreen }));

type Account = ProcedureReply<"me">;
const named = (name: string) => ({ email: "ada@tuvi.test", name }) as Account;

afterEach(clearQueries);

test("an address is no name yet, and neither a late answer nor a refusal undoes a newer name", async () => {
  jest.mocked(rpc).mockResolvedValue(named("ada") as never);
  const { result } = renderHook(() => {
    const account = useLoaded(rpcQuery("me"));
    return { account, ...useAccountName(account) };
  });
  await act(async () => {});
  act(() => result.current.edit());
  expect(result.current).toMatchObject({ label: "ada@tuvi.test", email: undefined, draft: "" });
  await act(() => result.current.save("  "));
  expect(result.current.draft).toBeUndefined();
  expect(updateAccountName).not.toHaveBeenCalled();

  let answer = (_: Account) => {};
  jest.mocked(rpc).mockReturnValue(new Promise((resolve) => (answer = resolve)) as never);
  act(() => void result.current.account.reload());
  await act(() => result.current.save("Ada Lovelace"));
  await act(async () => answer(named("ada")));
  jest.mocked(rpc).mockResolvedValue(named("Ada Lovelace") as never);
  jest.mocked(updateAccountName).mockRejectedValue(new Error("Name is taken"));
  await act(() => result.current.save("Ada L."));
  expect(result.current).toMatchObject({ label: "Ada Lovelace", error: "Name is taken" });
});
