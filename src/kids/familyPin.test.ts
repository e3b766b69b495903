import { loadSessionToken } from "@/client/session/sessionToken";
import { currentChildMode, enterChildMode, leaveChildMode } from "./childMode";
import { checkFamilyPin } from "./familyPin";
import { childChat } from "./kidsApi";

jest.mock("@/client/session/sessionToken", () => ({ loadSessionToken: jest.fn() }));
const mockRpc = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: (...call: unknown[]) => mockRpc(...call) }));

const refused = (status: number | undefined, code?: string) =>
  Object.assign(new Error("no"), { status, data: { code } });
const session = { token: "t".repeat(32), profileId: "lia", botId: "b", expiresAt: "" };
const lia = { profile: { id: "lia" } as never, features: {} as never };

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
  [
    "this build is too old for the parent's account",
    true,
    false,
    { [VERIFY]: refused(426), [EXIT]: { ok: true } },
    "right",
    [VERIFY, EXIT],
  ],
  ["nobody is signed in", false, true, { [EXIT]: refused(403, "pin_wrong") }, "wrong", [EXIT]],
  ["somebody else is signed in", true, true, { [EXIT]: { ok: true } }, "right", [EXIT]],
  [
    "somebody else types the PIN of their own family",
    true,
    true,
    { [EXIT]: refused(403, "pin_wrong"), [VERIFY]: { ok: true } },
    "right",
    [EXIT, VERIFY],
  ],
  [
    "somebody is signed in and the child's session is over",
    true,
    true,
    { [EXIT]: refused(401), [VERIFY]: { ok: false } },
    "wrong",
    [EXIT, VERIFY],
  ],
  ["too many have tried", false, true, { [EXIT]: refused(403, "pin_locked") }, "locked", [EXIT]],
])("when %s", async (_, isSignedIn, isPaired, answers, expected, asked) => {
  jest.mocked(loadSessionToken).mockResolvedValue(isSignedIn ? "token" : "");
  await enterChildMode({ session, ...lia, isPaired }, () => true);
  mockRpc.mockReset().mockImplementation(async (procedure: string) => {
    const answer = answers[procedure];
    if (answer instanceof Error) throw answer;
    return answer;
  });
  expect(await checkFamilyPin("123456")).toBe(expected);
  expect(mockRpc.mock.calls.map(([procedure]) => procedure)).toEqual(asked);
});

test("a session that the service refuses is over, and the child's screen stays", async () => {
  jest.mocked(loadSessionToken).mockResolvedValue("");
  await enterChildMode({ session, ...lia, isPaired: true }, () => true);
  mockRpc.mockReset().mockRejectedValue(refused(401));
  await expect(childChat(session.token).get()).rejects.toThrow();
  expect(currentChildMode()).toMatchObject({ profile: { id: "lia" }, isOver: true });
});
