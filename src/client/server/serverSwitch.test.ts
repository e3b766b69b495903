import { http } from "@/platform/http";
import { secureStorage } from "@/platform/secureStorage";
import { signIn } from "../auth/signIn";
import { loadSessionToken, saveSessionToken } from "../session/sessionToken";
import { currentApiBase, setCachedApiBase } from "./apiBase";
import { selectedSpaceId } from "./selectedSpace";
import { API_BASE_STORAGE_KEY } from "./serverAddress";
import { serverHeaders } from "./serverHeaders";
import { loadApiBase, saveApiBase } from "./serverSwitch";
import { selectSpace } from "./spaceSelection";

const OLD = "http://127.0.0.1:4001";
const NEW = "http://127.0.0.1:4002";

beforeEach(() => setCachedApiBase(OLD));
afterEach(() => jest.restoreAllMocks());

/** Runs `then` at the moment in which the new address is written. */
function whenAddressIsStored(then: () => Promise<unknown>) {
  const store = secureStorage.set;
  jest.spyOn(secureStorage, "set").mockImplementation(async (key, value) => {
    if (key === API_BASE_STORAGE_KEY) await then();
    return store(key, value);
  });
}

test("the default server is given no token while the saved address can't be read", async () => {
  await saveSessionToken("token");
  const read = secureStorage.get;
  jest.spyOn(secureStorage, "get").mockImplementation(async (key) => {
    if (key === API_BASE_STORAGE_KEY) throw new Error("The storage is locked");
    return read(key);
  });
  await loadApiBase();
  expect(await loadSessionToken()).toBe("");
  await saveSessionToken("new");
  expect(await loadSessionToken()).toBe("new");
});

test.each(["during", "after"])(
  "a sign-in to the old server that ends %s the switch gives the new one no token",
  async (moment) => {
    let answer = () => {};
    jest.spyOn(http, "fetch").mockImplementation(
      () =>
        new Promise((resolve) => {
          answer = () => resolve(Response.json({ token: "of the old server" }));
        }),
    );
    const signedIn = signIn("ada@tuvi.test", "a-password").catch(() => {});
    const end = () => {
      answer();
      return signedIn;
    };
    if (moment === "during") whenAddressIsStored(end);
    expect(await saveApiBase(NEW)).toEqual({ ok: true, url: NEW });
    await end();
    expect(await loadSessionToken()).toBe("");
  },
);

test("a switch that fails leaves the user signed in, in the same space", async () => {
  await saveApiBase(OLD, { "x-gateway": "key" });
  await saveSessionToken("token");
  await selectSpace("space");
  whenAddressIsStored(() => Promise.reject(new Error("The storage is full")));

  expect(await saveApiBase(NEW, { "x-gateway": "other" })).toMatchObject({ ok: false });
  expect(currentApiBase()).toBe(OLD);
  expect(serverHeaders(OLD)).toEqual({ "x-gateway": "key" });
  expect([await loadSessionToken(), selectedSpaceId()]).toEqual(["token", "space"]);
});
