import { act, renderHook } from "@testing-library/react-native";
import { useState } from "react";
import { updateAccountName } from "@/client/auth/account";
import { rpc } from "@/client/rpc/rpc";
import type { ProcedureReply } from "@/contract/procedures/types";
import { useAccountName } from "./useAccountName";

jest.mock("@/client/auth/account", () => ({ updateAccountName: jest.fn(async () => {}) }));
jest.mock("@/client/rpc/rpc", () => ({ rpc: jest.fn() }));

type Account = ProcedureReply<"me">;
const named = (name: string) => ({ email: "ada@tuvi.test", name }) as Account;

test("an address is no name yet, and a late answer does not undo a newer name", async () => {
  const answers: ((account: Account) => void)[] = [];
  jest.mocked(rpc).mockImplementation(() => new Promise((answer) => answers.push(answer as never)));
  const { result } = renderHook(() => {
    const [account, setAccount] = useState<Account | undefined>(named("ada"));
    return useAccountName(account, setAccount);
  });
  act(() => result.current.edit());
  expect(result.current).toMatchObject({ label: "ada@tuvi.test", email: undefined, draft: "" });
  await act(() => result.current.save("  "));
  expect(result.current.draft).toBeUndefined();
  expect(updateAccountName).not.toHaveBeenCalled();

  await act(() => result.current.save("Ada L."));
  await act(() => result.current.save("Ada Lovelace"));
  await act(async () => answers[1]?.(named("Ada Lovelace")));
  await act(async () => answers[0]?.(named("Ada L.")));
  expect(result.current).toMatchObject({ label: "Ada Lovelace", email: "ada@tuvi.test" });
});
