import { selectedSpaceId, setSelectedSpace } from "@/client/server/selectedSpace";
import { ACCOUNT_SETTINGS, settingsRpc, settingsTarget } from "./settingsTarget";

test.each([[undefined], [""], [["a", "b"]]])("%j means the account", (param) => {
  expect(settingsTarget(param)).toBe(ACCOUNT_SETTINGS);
});

test("a space's settings are asked there, and losing that space changes nothing else", async () => {
  setSelectedSpace("here");
  const asked: (string | null)[] = [];
  jest.spyOn(globalThis, "fetch").mockImplementation(async (_, init) => {
    asked.push(new Headers(init?.headers).get("x-tuvi-space-id"));
    return new Response("{}", { status: 401 });
  });
  const call = settingsRpc(settingsTarget("there"));
  await expect(call("approvalRules/list", { scope: "space" })).rejects.toThrow();
  expect(asked).toEqual(["there"]);
  expect(selectedSpaceId()).toBe("here");
});
