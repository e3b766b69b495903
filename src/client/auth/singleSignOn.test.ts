import { activateUiLocale } from "@/i18n/activeLocale";
import { signInBrowser } from "@/platform/signInBrowser";
import { fetchMobileJson } from "../rpc/fetchJson";
import { clearSessionToken, loadSessionToken, saveSessionToken } from "../session/sessionToken";
import { endSessionThere } from "./endedSessions";
import { finishLateSignIn, receiveSignInLink } from "./lateSignIn";
import { continueWithSso } from "./singleSignOn";

jest.mock("../rpc/fetchJson", () => ({ fetchMobileJson: jest.fn() }));
jest.mock("./endedSessions", () => ({ endSessionThere: jest.fn() }));
jest.mock("@/platform/signInBrowser", () => ({ signInBrowser: { open: jest.fn() } }));

const open = jest.mocked(signInBrowser.open);
const PROVIDER = "https://acme.test/auth?state=1";

/** The server knows the old session as Ana's, and every new one as that of `newcomer`. */
function serve({ provider = PROVIDER, newcomer = "ana" } = {}) {
  jest.mocked(fetchMobileJson).mockImplementation(async (url, { headers }) => {
    const isOld = JSON.stringify(headers).includes("Bearer old");
    const user = { id: isOld ? "ana" : newcomer, email: `${newcomer}@tuvi.test` };
    const body = url.endsWith("get-session") ? { user } : { url: provider };
    return { response: new Response(), body };
  });
}

const cookie = encodeURIComponent("__Secure-better-auth.session_token=new%2Etoken; Path=/");

beforeAll(() => void activateUiLocale("en"));
beforeEach(async () => {
  await saveSessionToken("old");
  open.mockReset();
  serve();
});

test("signing in again as the same person brings a new session", async () => {
  open.mockResolvedValue(`tuvi://account?cookie=${cookie}`);
  expect(await continueWithSso("reauthenticate")).toBe(true);
  expect(await loadSessionToken()).toBe("new.token");
  expect(endSessionThere).toHaveBeenCalledWith(expect.anything(), "old", { endsPush: false });
});

test.each([
  [
    "somebody else came back",
    `tuvi://account?cookie=${cookie}`,
    { newcomer: "ben" },
    "That was another account",
  ],
  ["the link belongs to another flow", `tuvi://sign-in?cookie=${cookie}`, {}],
  ["the other service is not secure", "", { provider: "http://acme.test/auth?state=1" }],
  ["the other service has no state to give back", "", { provider: "https://acme.test/auth" }],
])("nothing changes when %s", async (_, link, server, reason = "Could not continue") => {
  serve(server);
  open.mockResolvedValue(link);
  await expect(continueWithSso("reauthenticate")).rejects.toThrow(reason);
  expect(open).toHaveBeenCalledTimes(link ? 1 : 0);
  expect(await loadSessionToken()).toBe("old");
});

test("a second press waits for nothing, and a closed window is no failure", async () => {
  open.mockResolvedValue(undefined);
  expect(await Promise.all([continueWithSso("link"), continueWithSso("link")])).toEqual([
    false,
    false,
  ]);
  expect(open).toHaveBeenCalledTimes(1);
});

test("a session that ended meanwhile is not brought back", async () => {
  open.mockImplementation(async () => {
    await saveSessionToken("newer");
    return `tuvi://sign-in?cookie=${cookie}`;
  });
  await expect(continueWithSso()).rejects.toThrow("Could not continue");
  expect(await loadSessionToken()).toBe("newer");
});

const LINK = `tuvi://sign-in?cookie=${cookie}`;

describe("a link back that no flow waits for", () => {
  const agree = jest.fn(async (_email: string) => true);
  beforeEach(async () => {
    await clearSessionToken();
    agree.mockClear();
    // The user looks into the app before the browser has finished.
    open.mockResolvedValue(undefined);
    await continueWithSso();
  });
  afterEach(() => jest.restoreAllMocks());

  test("signs in as the user who is named, once", async () => {
    await receiveSignInLink(LINK);
    expect(await finishLateSignIn(agree)).toBe(true);
    expect(agree).toHaveBeenCalledWith("ana@tuvi.test");
    expect(await loadSessionToken()).toBe("new.token");
    await clearSessionToken();
    await receiveSignInLink(LINK);
    expect(await finishLateSignIn(agree)).toBe(false);
  });

  test.each<[string, () => unknown]>([
    ["somebody has signed in meanwhile", () => saveSessionToken("newer")],
    [
      "the browser was opened long ago",
      () => jest.spyOn(Date, "now").mockReturnValue(Date.now() + 600_000),
    ],
    ["the user doesn't agree", () => agree.mockResolvedValueOnce(false)],
  ])("changes nothing when %s", async (_, happen) => {
    await happen();
    const before = await loadSessionToken();
    await receiveSignInLink(LINK);
    expect(await finishLateSignIn(agree)).toBe(false);
    expect(await loadSessionToken()).toBe(before);
  });
});
