import { onChatRemoved } from "@/client/chats/inboxSnapshot";
import { setSelectedSpace } from "@/client/server/selectedSpace";
import type { Bot } from "@/contract/bots/bots";
import { activateUiLocale } from "@/i18n/activeLocale";
import { dialogs } from "@/platform/dialogs";
import { notifications } from "@/platform/notifications";
import { Inbox } from "../session/Inbox";
import { createChatActions } from "./chatActions";

type Options = { requestContext?: { headers: Record<string, string> } };

let mockRefused: string | undefined;
const mockRpc = jest.fn(async (procedure: string, _input: unknown, _options?: Options) => {
  if (procedure === mockRefused) throw new Error("Not now");
});
jest.mock("@/client/rpc/rpc", () => ({
  rpc: (procedure: string, input: unknown, options?: Options) => mockRpc(procedure, input, options),
}));

/** What was asked for, and in which space if not in the selected one. */
const requests = () =>
  mockRpc.mock.calls.map(([procedure, , options]) =>
    [procedure, options?.requestContext?.headers["x-tuvi-space-id"]].filter(Boolean).join(" in "),
  );

const nora = { id: "nora", name: "Nora", spaceId: "mine", threadId: "t1", unread: true } as Bot;
const ines = { id: "ines", name: "Ines", spaceId: "studio", threadId: "t2" } as Bot;
const alerts = jest.spyOn(dialogs, "alert").mockImplementation(() => {});

function open() {
  const inbox = new Inbox();
  inbox.change({ bots: [nora, ines] });
  onChatRemoved((chatId) => inbox.removeChat(chatId));
  const load = jest.spyOn(inbox, "load").mockResolvedValue(true);
  return { inbox, load, actions: createChatActions(inbox) };
}

beforeAll(() => activateUiLocale("en"));
beforeEach(() => {
  setSelectedSpace("mine");
  mockRefused = undefined;
  mockRpc.mockClear();
  alerts.mockClear();
});

test("a chat is read from the tap on, and its notifications go", async () => {
  const shown = [{ id: "n1", data: { threadId: "t1" } }];
  jest.spyOn(notifications, "shown").mockResolvedValue(shown);
  const dismiss = jest.spyOn(notifications, "dismiss").mockResolvedValue();
  const { inbox, load, actions } = open();
  load.mockImplementation(async () => {
    expect(inbox.state.get().bots[0]?.unread).toBe(false);
    expect(actions.marks.get().unreadOverrides.get("bot:nora")).toBe(false);
    return true;
  });
  const reading = actions.runRowAction("bot", nora, "read");
  expect(actions.marks.get().unreadOverrides.get("bot:nora")).toBe(false);
  await reading;
  expect(actions.marks.get().unreadOverrides.size).toBe(0);
  expect(dismiss).toHaveBeenCalledWith("n1");
  expect(load).toHaveBeenCalledTimes(1);
});

test("a request about a chat goes to the space that holds it", async () => {
  const { actions } = open();
  await actions.runRowAction("bot", ines, "unread");
  await actions.runRowAction("bot", ines, "pin");
  await actions.runRowAction("bot", nora, "pin");
  await actions.removeSection("studio", "section");
  expect(requests()).toEqual([
    "threads/markUnread in studio",
    "bots/update in studio",
    "bots/update",
    "botSections/remove in studio",
  ]);
});

test("an archived chat leaves at once", async () => {
  const { inbox, actions } = open();
  const archiving = actions.runRowAction("bot", nora, "archive");
  expect([...actions.marks.get().archiving]).toEqual(["bot:nora"]);
  await archiving;
  expect(actions.marks.get().archiving.size).toBe(0);
  expect(inbox.state.get().bots).toEqual([ines]);
});

test.each([
  ["archive", "bots/archive", "Could not archive bot"],
  ["read", "threads/markRead", "Could not update chat"],
  ["unpin", "bots/update", "Could not update chat"],
] as const)("a refused %s is undone and told", async (action, procedure, title) => {
  mockRefused = procedure;
  const { inbox, actions } = open();
  await actions.runRowAction("bot", nora, action);
  expect(actions.marks.get()).toEqual({ unreadOverrides: new Map(), archiving: new Set() });
  expect(inbox.state.get().bots).toEqual([nora, ines]);
  expect(alerts.mock.lastCall?.slice(0, 2)).toEqual([title, "Not now"]);
});
