import { CHILD_CRISIS_TEXT } from "./childTexts";
import { kidsErrorCode } from "./kidsApi";
import { createMemoryChildChat } from "./memoryChildChat";
import { createMemoryKidsApi } from "./memoryKidsApi";

const child = {
  name: "Bia",
  birthYear: 2016,
  avatarId: "foca",
  colorKey: "#fff",
  guardianConsent: { version: "v", attestedAdult: true, deepseekDirect: false },
} as const;

const codeOf = (call: Promise<unknown>) => call.then(() => "ok", kidsErrorCode);

test("a child never takes over the id of one who was deleted", async () => {
  const api = createMemoryKidsApi();
  const bia = await api.profile.create(child);
  await api.profile.delete({ profileId: bia.id, confirmName: "Bia" });
  expect([bia.id, (await api.profile.create(child)).id]).toEqual(["c12", "c13"]);
  expect(await codeOf(api.profile.create({ ...child, birthYear: 2025 }))).toBe("invalid_age");
});

test("the fifth wrong PIN locks, and the right one opens again", async () => {
  const { pin } = createMemoryKidsApi();
  for (const attemptsLeft of [4, 3, 2, 1]) {
    expect(await pin.verify({ pin: "000000" })).toMatchObject({ ok: false, attemptsLeft });
  }
  expect(await codeOf(pin.verify({ pin: "000000" }))).toBe("pin_locked");
  expect(await pin.verify({ pin: "907381" })).toEqual({ ok: true });
});

test("a change from an old version of the controls is refused", async () => {
  const { controls } = createMemoryKidsApi();
  const change = { profileId: "c1", expectedVersion: 1, patch: { features: { web: true } } };
  expect(await controls.update(change)).toMatchObject({
    version: 2,
    features: { web: true, homeworkPhoto: true },
  });
  expect(await codeOf(controls.update(change))).toBe("controls_conflict");
});

test("an alert is read before it is deleted", async () => {
  const { alerts } = createMemoryKidsApi();
  expect(await codeOf(alerts.delete({ alertId: "al1" }))).toBe("alert_not_acknowledged");
  await alerts.acknowledge({ alertId: "al1" });
  await alerts.delete({ alertId: "al1" });
  expect(await alerts.list({})).toEqual({ items: [] });
});

test("a family without children can still pair a device", async () => {
  const api = createMemoryKidsApi({ withProfiles: false });
  expect(await api.summary()).toMatchObject({ profiles: [], pinSet: false });
  await expect(api.me()).rejects.toThrow();
  expect(await api.pairing.redeem({ code: "630574" })).toMatchObject({ profileId: "c1" });
});

test("the tutor helps in a crisis, and otherwise gives a hint and a check in turns", async () => {
  const chat = createMemoryChildChat();
  const said = ["Um", "Eu NÃO aguento mais", "Dois"];
  const sent = [];
  for (const text of said) sent.push((await chat.send({ text })).seq);
  const replies = (await chat.get()).messages.filter(({ role }) => role === "bot");
  expect(sent).toEqual([1, 3, 5]);
  expect(replies.map(({ blocks }) => blocks.at(-1))).toMatchObject([
    { stage: "hint" },
    { text: CHILD_CRISIS_TEXT },
    { stage: "check" },
  ]);
});
