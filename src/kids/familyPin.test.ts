import { loadSessionToken } from "@/client/session/sessionToken";
import { enterChildMode, leaveChildMode } from "./childMode";
import { checkFamilyPin } from "./familyPin";

jest.mock("@/client/session/sessionToken", () => ({ loadSessionToken: jest.fn() }));
const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));

const refused = (status: number | undefined, code?: string) =>
  Object.assign(new Error("no"), { status, data: { code } });
const session = { token: "t".repeat(32), profileId: "lia", botId: "b", expiresAt: "" };

afterEach(leaveChildMode);

const VERIFY = "kids/pin/verify";
const EXIT = "kids/session/exitToParent";

test.each<[string, boolean, boolean, Record<string, unknown>, string, string[]]>([
  ["the parent's account says yes", true, false, { [VERIFY]: { ok: true } }, "right", [VERIFY]],
  ["it says no", true, false, { [VERIFY]: { ok: false } }, "wrong", [VERIFY]],
  ["there is no network", true, false, { [VERIFY]: refused(undefined) }, "failed", [VERIFY]],
  [
    "the parent was signed out elsewhere",
    true,
    false,
    { [VERIFY]: refused(401), [EXIT]: { ok: true } },
    "right",
    [VERIFY, EXIT],
  ],
  ["nobody is signed in", false, true, { [EXIT]: refused(403, "pin_wrong") }, "wrong", [EXIT]],
  ["somebody else is signed in", true, true, { [EXIT]: { ok: true } }, "right", [EXIT]],
  ["too many have tried", false, true, { [EXIT]: refused(403, "pin_locked") }, "locked", [EXIT]],
])("when %s", async (_, isSignedIn, isPaired, answers, expected, asked) => {
  jest.mocked(loadSessionToken).mockResolvedValue(isSignedIn ? "token" : "");
  enterChildMode({ session, profile: {} as never, isPaired });
  mockRpc.mockReset().mockImplementation(async (procedure: string) => {
    const answer = answers[procedure];
    if (answer instanceof Error) throw answer;
    return answer;
  });
  expect(await checkFamilyPin("123456")).toBe(expected);
  expect(mockRpc.mock.calls.map(([procedure]) => procedure)).toEqual(asked);
});
