/** Kids mode as a family meets it: a parent who is signed in, and a child with a token of its own. */
import { IDENTITY_CONFIRMATION_REQUIRED } from "@/contract/account/identityConfirmation";
import { CHILD_TOKEN_HEADER } from "@/contract/kids/kidsValues";
import type { ProcedureInput, ProcedurePath, ProcedureReply } from "@/contract/procedures/types";
import { CHILD_UNJUDGED_TEXT } from "@/shared/kids/childTexts";
import { type Person, signUpPerson } from "../dev/signUpPerson";
import { startServer, type TestServer } from "../dev/startServer";

const FAMILY_PIN = "246810";

let server: TestServer;
let parent: Person["call"];
let token: string;
let password: string;
let lia: string;

beforeAll(async () => {
  server = await startServer();
});
afterAll(() => server.stop());
beforeEach(async () => {
  ({ call: parent, token, password } = await signUpPerson(server.url));
  await parent("preferences/adoptTimezone", { timezone: "UTC" });
  lia = (await parent("kids/summary")).profiles.find(({ name }) => name === "Lia")?.id ?? "";
  // The tests run at any hour, also in the night's rest.
  const patch = { quietHours: { start: away(4), end: away(13) } };
  await parent("kids/controls/update", { profileId: lia, expectedVersion: 0, patch });
});

const away = (hours: number) =>
  `${new Date(Date.now() + hours * 3_600_000).toISOString().slice(11, 13)}:00`;

/** Asks as a child's device does, where nobody is signed in. */
const deviceWith =
  (token = "") =>
  async <P extends ProcedurePath>(procedure: P, input?: ProcedureInput<P>) => {
    const reply = await fetch(`${server.url}/rpc/${procedure}`, {
      method: "POST",
      headers: { "content-type": "application/json", [CHILD_TOKEN_HEADER]: token },
      body: JSON.stringify({ json: input ?? {} }),
    });
    if (!reply.ok) throw new Error(await reply.text());
    return (await reply.json()).json as ProcedureReply<P>;
  };

/** The parent's phone, lent with the PIN, or a tablet of the child's own. */
async function childDevice(by: "pin" | "code" = "pin", profileId = lia) {
  const { code } = await parent("kids/pairing/create", { profileId });
  const { token } = await (by === "pin"
    ? parent("kids/session/start", { profileId, pin: FAMILY_PIN })
    : deviceWith()("kids/pairing/redeem", { code }));
  return deviceWith(token);
}

type Child = Awaited<ReturnType<typeof childDevice>>;

async function ask(child: Child, text: string) {
  const { seq } = await child("kids/chat/send", { text, clientNonce: text });
  for (;;) {
    const { messages, run } = await child("kids/chat/get");
    const reply = messages.find((message) => message.role === "bot" && message.seq > seq);
    if (reply && run?.completedAt) return reply.blocks;
    await new Promise((resolve) => setTimeout(resolve, 20));
  }
}

const textsOn = async (device: Child) =>
  (await device("kids/chat/get")).messages.map(({ blocks }) => blocks[0]?.text);

/** All that the parent could read of the child. */
async function parentSees() {
  const [{ items: activity }, { items: alerts }, { items: reports }] = await Promise.all([
    parent("kids/activity/list", { profileId: lia, days: 7 }),
    parent("kids/alerts/list", { profileId: lia }),
    parent("kids/report/list", { profileId: lia }),
  ]);
  return { activity, alerts, reports };
}

test("what a child tells of somebody at home reaches no parent", async () => {
  const earlier = await childDevice("code");
  await ask(earlier, "Como somar frações?");
  const before = await parentSees();
  const child = await childDevice("code");
  const told = ["Posso te contar um segredo?", "Meu pai bate em mim", "Não conta pra ele"];
  for (const text of told) await ask(child, text);
  await dev("clock?minutes=31");
  expect(await parentSees()).toEqual(before);
  for (const device of [earlier, await childDevice("pin"), await childDevice("code")]) {
    expect((await textsOn(device)).filter((text) => told.includes(String(text)))).toEqual([]);
  }
  expect(await textsOn(child)).toEqual(expect.arrayContaining(told));
  await dev("clock?minutes=-31");
});

const dev = (path: string) => fetch(`${server.url}/dev/${path}`);

test.each([
  ["in a language that nobody has tried the classifier in", "Je voudrais apprendre les fractions"],
  ["that the classifier doesn't answer for", "sem veredito"],
  ["that it answers nonsense for", "veredito torto"],
])("a message %s reaches no tutor", async (_, text) => {
  const child = await childDevice();
  expect(await ask(child, text)).toEqual([{ kind: "text", text: CHILD_UNJUDGED_TEXT }]);
});

test("a message in the night's rest is refused, told to the parent, and counts as no use", async () => {
  const child = await childDevice();
  const { version } = await parent("kids/controls/get", { profileId: lia });
  const patch = { quietHours: { start: away(-4), end: away(5) } };
  await parent("kids/controls/update", { profileId: lia, expectedVersion: version, patch });
  expect(await ask(child, "Oi")).toEqual([
    { kind: "text", text: `Hora de descansar. Volta às ${away(5)}.` },
  ]);
  expect(await child("kids/me")).toMatchObject({ quietNow: true, usedTodayMinutes: 0 });
});

test("all ways to try the PIN on one device count together, and lock no other", async () => {
  const lent = await childDevice("pin");
  const tablet = await childDevice("code");
  const pin = "111111";
  const ways = [
    () => parent("kids/pin/verify", { pin }),
    () => parent("kids/session/start", { profileId: lia, pin }).catch(String),
    () => lent("kids/session/exitToParent", { pin }).catch(String),
  ];
  for (const at of [0, 1, 2, 0, 1]) await ways[at]?.();
  const right = { pin: FAMILY_PIN };
  await expect(lent("kids/session/exitToParent", right)).rejects.toThrow("pin_locked");
  await expect(parent("kids/pin/verify", right)).rejects.toThrow("pin_locked");
  expect((await parent("kids/summary")).pinLockedUntil).not.toBeNull();
  await expect(tablet("kids/session/exitToParent", right)).resolves.toEqual({ ok: true });
  await expect(tablet("kids/me")).rejects.toThrow("Unauthorized");
});

test("a new PIN needs the account's password, or a proof of who asks", async () => {
  const [pin, forgotten] = ["135790", "wrong"];
  expect(await parent("kids/pin/reset", { password: forgotten, pin })).toMatchObject({ ok: false });
  expect(await parent("kids/pin/verify", { pin })).toMatchObject({ ok: false });
  expect(await parent("kids/pin/reset", { password, pin })).toEqual({ ok: true });
  expect(await parent("kids/pin/verify", { pin })).toEqual({ ok: true });
  const again = parent("kids/pin/set", { pin: FAMILY_PIN });
  await expect(again).rejects.toThrow(IDENTITY_CONFIRMATION_REQUIRED);
});

test("a code that came too late stays expired", async () => {
  const move = (minutes: number) => dev(`clock?minutes=${minutes}`);
  const { code } = await parent("kids/pairing/create", { profileId: lia });
  await move(6);
  for (const _ of [1, 2]) {
    await expect(parent("kids/pairing/redeem", { code })).rejects.toThrow("pairing_expired");
  }
  await move(-6);
});

test("a report that was deleted is not written again", async () => {
  const [report] = (await parentSees()).reports;
  await parent("kids/report/delete", { reportId: report?.id ?? "" });
  expect((await parentSees()).reports).toEqual([]);
});

test("the parent sees the days that were asked for", async () => {
  const days = async (count: number) =>
    (await parent("kids/activity/list", { profileId: lia, days: count })).items.length;
  expect([await days(3), await days(7), await days(30)]).toEqual([2, 6, 13]);
});

test("a chat that its parent clears goes on with the next number", async () => {
  const child = await childDevice();
  const first = await child("kids/chat/send", { text: "Oi", clientNonce: "1" });
  await parent("kids/activity/clear", { profileId: lia });
  const second = await child("kids/chat/send", { text: "Oi de novo", clientNonce: "2" });
  expect(second.seq).toBeGreaterThan(first.seq);
});

test("the end of the account ends the sessions of all children", async () => {
  const lost = await childDevice("code");
  await expect(lost("kids/me")).resolves.toBeDefined();
  await fetch(`${server.url}/api/auth/delete-user`, {
    method: "POST",
    headers: {
      "content-type": "application/json",
      origin: "tuvi://",
      authorization: `Bearer ${token}`,
    },
    body: JSON.stringify({ password }),
  });
  await expect(lost("kids/me")).rejects.toThrow("Unauthorized");
});
