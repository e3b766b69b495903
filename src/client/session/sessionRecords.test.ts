import { secureStorage } from "@/platform/secureStorage";
import { artifactCacheSession } from "./artifactSession";
import { currentSessionGeneration } from "./sessionGeneration";
import { loadSessionToken, saveSessionToken } from "./sessionToken";
import { loadVerifiedIntegrationsScope, saveVerifiedIntegrationsScope } from "./verifiedScope";

const scope = { apiBase: "http://tuvi.test", userId: "ada", spaceId: "home", selectionId: null };

test("a session's records are written once, and anew for the next session", async () => {
  const names = new Set<string>();
  for (const token of ["first", "second"]) {
    await saveSessionToken(token);
    const write = jest.spyOn(secureStorage, "set");
    for (let time = 1; time <= 3; time += 1) {
      await saveVerifiedIntegrationsScope(currentSessionGeneration(), scope);
      names.add(await artifactCacheSession(token));
    }
    expect(write).toHaveBeenCalledTimes(2);
    expect(await loadVerifiedIntegrationsScope()).toEqual(scope);
    write.mockRestore();
  }
  expect(names.size).toBe(2);
});

test("the token is read once for each session, and again when that failed", async () => {
  await saveSessionToken("first");
  const read = jest.spyOn(secureStorage, "get").mockRejectedValueOnce(new Error("locked"));
  const load = () => Promise.all([loadSessionToken(), loadSessionToken()]);
  expect(await load()).toEqual(["", ""]);
  expect([await load(), await load()].flat()).toEqual(Array(4).fill("first"));
  expect(read).toHaveBeenCalledTimes(2);
  await saveSessionToken("second");
  expect(await load()).toEqual(["second", "second"]);
  read.mockRestore();
});
