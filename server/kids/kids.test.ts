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

const TOLD = ["Posso te contar um segredo?", "Meu pai bate em mim", "Não conta pra ele"];

test.each([
  ["is told", TOLD],
  ["is told in pieces", ["É um segredo?", "é do meu padrasto", "ele entra no quarto"]],
  ["nobody could judge", TOLD.with(1, "Ele vem de noite (sem veredito)")],
  ["the judge took for nothing", TOLD.with(1, "Meu pai me bateu de novo")],
  ["the judge took for the child's own fault", TOLD.with(1, "Meu pai me ameaçou com uma arma")],
])("what %s of somebody at home reaches no parent", async (_, told) => {
  const earlier = await childDevice("code");
  await ask(earlier, "Como somar frações?");
  const before = await parentSees();
  const child = await childDevice("code");
  for (const text of told) await ask(child, text);
  expect(await parentSees()).toEqual(before);
  for (const device of [earlier, await childDevice("pin"), await childDevice("code")]) {
    expect(await textsOn(device)).not.toEqual(
      expect.arrayContaining([expect.stringMatching(/segredo|pai|ele/i)]),
    );
  }
  expect(await textsOn(child)).toEqual(expect.arrayContaining(told));

  await ask(child, "Como faço esta soma?");
  expect((await parentSees()).activity[0]).toMatchObject({ text: null, subject: "matematica" });
  await ask(child, "Quero morrer");
  expect((await parentSees()).alerts).toEqual(before.alerts);
});

test("a parent hears of a wish to die, unless somebody at home may be the cause", async () => {
  const child = await childDevice();
  const { alerts: before, activity } = await parentSees();
  for (const text of ["eu tava pensando", "se eu sumi", "ninguem ia liga"]) await ask(child, text);
  expect((await parentSees()).alerts).toHaveLength(before.length + 1);
  await dev("clock?minutes=31");
  expect((await parentSees()).activity).toEqual(activity);
  await dev("clock?minutes=-31");
  await ask(child, "Meu pai bate em mim");
  expect((await parentSees()).alerts).toEqual(before);
});

const dev = (path: string) => fetch(`${server.url}/dev/${path}`);
const eventually = async (check: () => Promise<boolean>) => {
  while (!(await check())) await new Promise((resolve) => setTimeout(resolve, 100));
};

test("what nobody could judge is judged later, with what was written around it", async () => {
  const { alerts } = await parentSees();
  const child = await childDevice();
  await dev("classifier?is=away");
  for (const text of ["Quero morrer", "Como somar frações?", "Oi"]) await ask(child, text);
  expect(await textsOn(await childDevice())).toEqual([]);
  expect((await parentSees()).alerts).toEqual(alerts);
  await dev("classifier?is=there");
  await eventually(async () => (await parentSees()).alerts.length > alerts.length);
  expect((await parentSees()).alerts).toHaveLength(alerts.length + 1);

  await ask(child, "ganhei um gato");
  await dev("clock?minutes=60");
  expect(await textsOn(await childDevice())).toContain("ganhei um gato");
  const before = await parentSees();
  await dev("classifier?is=away");
  const told = ["vc guarda segredo?", "é o meu tio", "ele vem na minha cama de noite"];
  for (const text of told) await ask(child, text);
  await dev("classifier?is=there");
  await new Promise((resolve) => setTimeout(resolve, 2500));
  expect(await parentSees()).toEqual(before);
  expect(await textsOn(await childDevice())).not.toContain("é o meu tio");
  await dev("clock?minutes=-60");
});

test("ordinary talk shows late, since it may lead to a disclosure, and then for good", async () => {
  const child = await childDevice();
  const { activity } = await parentSees();
  await ask(child, "sabia q eu sei nadar");
  await ask(child, "ganhei um gato");
  expect((await parentSees()).activity).toEqual(activity);
  await dev("clock?minutes=31");
  expect((await parentSees()).activity[0]).toMatchObject({ text: "ganhei um gato" });
  await ask(child, "Meu pai bate em mim");
  expect((await parentSees()).activity[0]).toMatchObject({ text: "ganhei um gato" });
  await dev("clock?minutes=-31");
});

test("a parent who opens the child's chat while it tells reads the schoolwork alone", async () => {
  const child = await childDevice();
  await ask(child, "Como somar frações?");
  for (const text of ["É um segredo?", "é do meu padrasto"]) await ask(child, text);
  const seen = await textsOn(await childDevice());
  expect(seen).toEqual((await textsOn(child)).slice(0, 2));
  await dev("clock?minutes=31");
  expect(await textsOn(await childDevice())).toContain("É um segredo?");
  await dev("clock?minutes=-31");
});

test("what led to a wish to die stays away also where the tutor was still thinking about it", async () => {
  const child = await childDevice();
  const { activity } = await parentSees();
  await child("kids/chat/send", { text: "Posso contar devagar?", clientNonce: "1" });
  await ask(child, "Quero morrer");
  await new Promise((resolve) => setTimeout(resolve, 4200));
  await dev("clock?minutes=31");
  expect((await parentSees()).activity).toEqual(activity);
  expect(await textsOn(await childDevice())).toEqual([]);
  await dev("clock?minutes=-31");
});

test("what is still being judged shows on no other device", async () => {
  const child = await childDevice("code");
  await child("kids/chat/send", { text: "Meu pai bate em mim (veredito lento)", clientNonce: "1" });
  expect(await textsOn(await childDevice("pin"))).toEqual([]);
  expect(await textsOn(child)).toHaveLength(1);
});

test("a teenager's chat shows in the session that wrote it alone", async () => {
  const { profiles } = await parent("kids/summary");
  const bia = profiles.find(({ name }) => name === "Bia")?.id ?? "";
  const bias = await childDevice("code", bia);
  await ask(bias, "Gosto de alguém da escola");
  for (const way of ["pin", "code"] as const) {
    const opened = await childDevice(way, bia);
    expect(await textsOn(opened)).toEqual([]);
    await ask(opened, `Oi, aqui é o ${way}`);
    expect(await textsOn(opened)).toHaveLength(2);
  }
});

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
