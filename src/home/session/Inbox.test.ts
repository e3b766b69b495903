import { onOutdated } from "@/client/cache/changes";
import type { InboxSpace } from "@/client/chats/inboxSnapshot";
import { selectedSpaceId, setSelectedSpace } from "@/client/server/selectedSpace";
import { moveSessionGeneration } from "@/client/session/sessionGeneration";
import { activateUiLocale } from "@/i18n/activeLocale";
import { dialogs } from "@/platform/dialogs";
import { secureStorage } from "@/platform/secureStorage";
import { Inbox } from "./Inbox";
import { chooseInboxSpace, confirmDeleteSpace } from "./spaceMoves";

/** Bots by the space that holds them. */
let server: Record<string, string[]>;
/** Requests that are not answered yet, when the network is slow. */
let held: (() => void)[] | undefined;
let failure: Error | undefined;

const record = (spaceId: string) => (id: string) => ({ id, spaceId, unread: false, pinned: false });

function mockReply(procedure: string, input: { spaceId?: string }) {
  if (failure) throw failure;
  const spaceId = selectedSpaceId() ?? "mine";
  const bots = server[spaceId]?.map(record(spaceId)) ?? [];
  switch (procedure) {
    case "spaces/list":
      return { current: { id: spaceId, bots, groups: [], botSections: [] }, spaces: [] };
    case "me":
      return { userId: "ada", spaceId, name: "Ada", email: "ada@tuvi.test" };
    case "runs/list":
      return { runs: [{ runId: `run-in-${spaceId}` }] };
    case "spaces/remove":
      delete server[input.spaceId ?? ""];
      return { ok: true, activeSpaceId: "mine" };
  }
  throw new Error(procedure);
}

async function mockAnswer(procedure: string, input = {}) {
  let reply: { value: unknown } | { error: unknown };
  try {
    reply = { value: mockReply(procedure, input) };
  } catch (error) {
    reply = { error };
  }
  await new Promise<void>((arrive) => (held ? held.push(arrive) : arrive()));
  if ("error" in reply) throw reply.error;
  return reply.value;
}
jest.mock("@/client/rpc/rpc", () => ({
  rpc: (procedure: string, input?: object) => mockAnswer(procedure, input),
}));

let mockSaved: object | null = null;
const mockSave = jest.fn();
jest.mock("@/client/cache/savedChats", () => ({
  loadSavedInbox: async () => mockSaved,
  saveInbox: async () => mockSave(),
}));
const savedIn = (spaceId: string, bot: string) => ({
  bots: [record(spaceId)(bot)],
  groups: [],
  botSections: [],
  spaces: [],
  me: { userId: "ada", spaceId, name: "Ada" },
});

const settled = () => new Promise((done) => setTimeout(done, 20));
const answerAll = async () => {
  const waiting = held ?? [];
  held = undefined;
  for (const arrive of waiting) arrive();
  await settled();
};
const shown = (inbox: Inbox) => inbox.state.get().bots.map(({ id }) => id);
const alerts = jest.spyOn(dialogs, "alert").mockImplementation(() => {});

let inbox: Inbox;

beforeAll(() => activateUiLocale("en"));
beforeEach(() => {
  server = { mine: ["nora"], studio: ["ines"] };
  held = undefined;
  failure = undefined;
  mockSaved = null;
  setSelectedSpace("mine");
  inbox = new Inbox();
  alerts.mockClear();
});

test("what the user saw last shows until the server answers, and never after", async () => {
  mockSaved = savedIn("mine", "yesterday");
  held = [];
  const loading = inbox.load();
  await inbox.showSaved();
  expect(shown(inbox)).toEqual(["yesterday"]);
  await answerAll();
  await loading;
  await inbox.showSaved();
  expect(shown(inbox)).toEqual(["nora"]);
});

test("what brings nothing new leaves every list as it is", async () => {
  await inbox.load();
  const before = inbox.state.get();
  inbox.setUnread("bot", "nora", false);
  expect(inbox.state.get()).toBe(before);
  mockSave.mockClear();
  await inbox.load();
  const { bots, spaces, account } = inbox.state.get();
  expect([bots, spaces, account]).toEqual([before.bots, before.spaces, before.account]);
  expect(bots).toBe(before.bots);
  expect(account).toBe(before.account);
  expect(mockSave).not.toHaveBeenCalled();
});

test.each<[string, number | undefined, boolean, string]>([
  ["no network", undefined, true, "other"],
  ["a server in trouble", 500, true, "server"],
  ["a refusal", 404, false, "other"],
])("%s is told, and whether to go on asking", async (_, status, goesOn, kind) => {
  failure = Object.assign(new Error("no"), status && { status });
  await expect(inbox.load()).resolves.toBe(goesOn);
  expect(inbox.state.get()).toMatchObject({ loading: false, loadError: { kind } });
  failure = undefined;
  await inbox.load();
  expect(inbox.state.get().loadError).toBeUndefined();
});

test("a chat that another device brings back is archived no more", async () => {
  const readAgain = jest.fn();
  const stop = onOutdated("bots/listArchived", readAgain);
  await inbox.load();
  await inbox.load();
  expect(readAgain).not.toHaveBeenCalled();
  server.mine = ["nora", "otto"];
  await inbox.load();
  expect(readAgain).toHaveBeenCalledTimes(1);
  stop();
});

test("news that come faster than the server answers hold back none of its answers", async () => {
  held = [];
  const first = inbox.load();
  const waiting = held;
  held = [];
  server.mine = ["nora", "otto"];
  inbox.loadSoon();
  await new Promise((done) => setTimeout(done, 150));
  for (const arrive of waiting) arrive();
  await first;
  expect(shown(inbox)).toEqual(["nora"]);
  await answerAll();
  expect(shown(inbox)).toEqual(["nora", "otto"]);
});

test("a deleted chat is not brought back by an answer from before", async () => {
  await inbox.load();
  held = [];
  const loading = inbox.load();
  inbox.loadSoon();
  inbox.removeChat("nora");
  await answerAll();
  await loading;
  expect(shown(inbox)).toEqual([]);
});

test("an answer to another session is dropped", async () => {
  held = [];
  const loading = inbox.load();
  moveSessionGeneration();
  await answerAll();
  await expect(loading).resolves.toBeUndefined();
  expect(shown(inbox)).toEqual([]);
});

test("going to another space drops what is on its way from the one before", async () => {
  held = [];
  const late = [inbox.load(), inbox.loadActivity()];
  const fromMine = held;
  held = undefined;
  await chooseInboxSpace(inbox, "studio");
  for (const arrive of fromMine) arrive();
  await Promise.all(late);
  expect(shown(inbox)).toEqual(["ines"]);
  expect(inbox.state.get()).toMatchObject({ isMoving: false, spaceBusy: false, loading: false });
});

test("a new space shows what was seen there last, while it loads", async () => {
  mockSaved = savedIn("studio", "last-week");
  held = [];
  const chosen = chooseInboxSpace(inbox, "studio");
  await settled();
  expect(shown(inbox)).toEqual(["last-week"]);
  expect(inbox.state.get()).toMatchObject({ isMoving: false, spaceBusy: true, refreshing: true });
  await answerAll();
  await chosen;
  expect(shown(inbox)).toEqual(["ines"]);
});

test("a tap during a move does nothing", async () => {
  const first = chooseInboxSpace(inbox, "studio");
  expect(inbox.isClosed).toBe(true);
  const onChosen = jest.fn();
  await chooseInboxSpace(inbox, "mine", onChosen);
  await first;
  expect(onChosen).not.toHaveBeenCalled();
  expect(selectedSpaceId()).toBe("studio");
});

test("a space that can't be stored is not entered", async () => {
  await inbox.load();
  inbox.followActivity(true);
  await inbox.loadActivity();
  const full = jest.spyOn(secureStorage, "set").mockRejectedValue(new Error("full"));
  await chooseInboxSpace(inbox, "studio");
  full.mockRestore();
  expect(selectedSpaceId()).toBe("mine");
  expect(shown(inbox)).toEqual(["nora"]);
  expect(inbox.state.get().activity.active).toHaveLength(1);
  expect(inbox.state.get().actionError).toBe("Could not switch spaces");
  expect(inbox.isClosed).toBe(false);
});

describe("deleting a space", () => {
  const studio = {
    id: "studio",
    name: "Studio",
    canDelete: true,
    bots: [{}],
  } as unknown as InboxSpace;

  /** Presses "Delete" in the question. */
  async function confirm() {
    confirmDeleteSpace(inbox, studio);
    alerts.mock.lastCall?.[2]?.at(-1)?.onPress?.();
    await settled();
  }

  test("leads to the space that the server names", async () => {
    setSelectedSpace("studio");
    await confirm();
    expect(alerts.mock.lastCall?.[0]).toBe("Delete Studio and its bot?");
    expect(selectedSpaceId()).toBe("mine");
    expect(shown(inbox)).toEqual(["nora"]);
  });

  test("keeps the inbox closed until the device has stored where the user is now", async () => {
    setSelectedSpace("studio");
    const broken = ["set", "remove"] as const;
    const spies = broken.map((name) =>
      jest.spyOn(secureStorage, name).mockRejectedValue(new Error("broken")),
    );
    await confirm();
    expect(shown(inbox)).toEqual(["nora"]);
    expect(inbox.state.get()).toMatchObject({ spaceRecoveryId: "mine", spaceBusy: false });
    expect(await inbox.load()).toBeUndefined();
    for (const spy of spies) spy.mockRestore();
    await chooseInboxSpace(inbox, "mine");
    expect(inbox.isClosed).toBe(false);
  });

  test("is not offered for a space that must stay", () => {
    confirmDeleteSpace(inbox, { ...studio, isDefault: true });
    expect(alerts).not.toHaveBeenCalled();
  });
});

test("the activity feed ignores what arrives after it was switched off", async () => {
  inbox.followActivity(true);
  held = [];
  const loading = inbox.loadActivity();
  inbox.followActivity(false);
  await answerAll();
  await loading;
  expect(inbox.state.get().activity.active).toEqual([]);
  inbox.followActivity(true);
  await inbox.loadActivity();
  expect(inbox.state.get().activity.active).toHaveLength(1);
});
