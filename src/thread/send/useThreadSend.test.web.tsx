/** The road of a message from the composer to the local server. */
import { act, renderHook, waitFor } from "@testing-library/react";
import { signIn } from "@/client/auth/signIn";
import { newClientId } from "@/client/clientId";
import { removeSends } from "@/client/outbox/outboxStore";
import { useThreadFeedback } from "@/client/outbox/useThreadFeedback";
import { rpc } from "@/client/rpc/rpc";
import { setCachedApiBase } from "@/client/server/apiBase";
import type { Bot } from "@/contract/bots/bots";
import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { t } from "@/i18n/translate";
import { dialogs } from "@/platform/dialogs";
import { startServer, type TestServer } from "../../../server/dev/startServer";
import { useThreadAttachments } from "../attachments/useThreadAttachments";
import type { ComposerSnapshot } from "../composer/ThreadComposer";
import type { ThreadHistory, ThreadListScroll } from "../types";
import { useThreadSend } from "./useThreadSend";

const mockPush = jest.fn();
jest.mock("expo-router", () => ({
  router: { push: (...route: unknown[]) => mockPush(...route) },
  useNavigation: () => ({ isFocused: () => true }),
  useFocusEffect: () => {},
}));
const alert = jest.spyOn(dialogs, "alert").mockImplementation(() => {});

let server: TestServer;
let bots: Bot[];
beforeAll(async () => {
  server = await startServer();
  setCachedApiBase(server.url);
  await signIn("demo@tuvi.test", "tuvi-demo-1");
  bots = await rpc("bots/list");
});
afterAll(() => server.stop());
afterEach(() => {
  removeSends(() => true);
  jest.clearAllMocks();
});

const botNamed = (name: string) => {
  const bot = bots.find((each) => each.name === name);
  if (!bot) throw new Error(`No bot is called ${name}`);
  return bot;
};

const written = (promptText: string, more: Partial<ComposerSnapshot> = {}): ComposerSnapshot => ({
  promptText,
  mentions: [],
  attachmentIds: [],
  skill: undefined,
  replyTargetId: undefined,
  replyQuote: undefined,
  ...more,
});

/** Scout's chat, with a composer that holds what the test says. The run "r1" waits for the user. */
function openChat(messages: ThreadMessage[] = []) {
  const botId = botNamed("Scout").id;
  const composer = {
    snapshot: jest.fn(() => written("")),
    reset: jest.fn(),
    insert: jest.fn(),
    focus: jest.fn(),
  };
  const refresh = jest.fn(async () => {});
  const openBotChat = jest.fn();
  const slots = { pinnedAround: null, jumpScrollTarget: null };
  const run = { id: "r1", status: "waiting_input" };
  const { result } = renderHook(() => {
    const feedback = useThreadFeedback(botId, newClientId, undefined);
    const attachments = useThreadAttachments({ botId, readOnly: false, account: undefined });
    const send = useThreadSend({
      botId,
      groupId: undefined,
      readOnly: false,
      feedback,
      attachments,
      refresh,
      openBotChat,
      history: { slots, snap: { messages, run } } as unknown as ThreadHistory,
      visibleMessages: messages,
      scroll: {
        behavior: { onOwnSend: () => null, state: {} },
        follow() {},
      } as unknown as ThreadListScroll,
      mentionBots: bots,
      isCurrentTarget: (bot, group) => bot === botId && group === undefined,
      showLatest() {},
      markCaughtUp() {},
    });
    return { send, feedback };
  });
  result.current.send.composerRef.current = composer;
  const press = (snapshot: ComposerSnapshot) => {
    composer.snapshot.mockReturnValue(snapshot);
    return act(() => result.current.send.send());
  };
  const lastOfUser = async (): Promise<ThreadMessage | undefined> =>
    (await rpc("threads/get", { botId })).messages.findLast(({ role }) => role === "user");
  return { result, composer, refresh, openBotChat, press, lastOfUser };
}

/** Under the id of a message that the server knows. */
async function questionOfRun(ask: object): Promise<ThreadMessage> {
  const known = await openChat().lastOfUser();
  return { ...known, role: "bot", runId: "r1", blocks: [{ kind: "ask", ...ask }] } as ThreadMessage;
}

test("a message reaches the server, answers the open question, and empties the composer", async () => {
  const asked = await questionOfRun({ text: "Which one?" });
  const chat = openChat([asked]);
  await chat.press(written("The smaller one"));
  expect(chat.composer.reset).toHaveBeenCalledTimes(1);
  await waitFor(() => expect(chat.refresh).toHaveBeenCalled());
  expect(await chat.lastOfUser()).toMatchObject({
    blocks: [{ text: "The smaller one" }],
    replyToMessageId: asked.id,
  });
});

test("what can't answer a question for leave is no reply to it", async () => {
  const actions = ["allow", "deny"].map((id) => ({ id, label: id }));
  const asked = await questionOfRun({ text: "Send it?", approvalEffectId: "e", actions });
  const chat = openChat([asked]);
  await chat.press(written("Not now"));
  await waitFor(() => expect(chat.refresh).toHaveBeenCalled());
  expect((await chat.lastOfUser())?.blocks).toMatchObject([{ text: "Not now" }]);
  expect(await chat.lastOfUser()).not.toHaveProperty("replyToMessageId");
});

test("a reply that began while an answer grew is about the finished answer", async () => {
  const { messages } = await rpc("threads/get", { botId: botNamed("Scout").id });
  const answer = messages.findLast(({ role }) => role === "bot");
  if (!answer) throw new Error("Scout has said nothing");
  const stored = { ...answer, runId: "r2" };
  const chat = openChat([await questionOfRun({ text: "Which one?" }), stored]);
  act(() => chat.result.current.send.setReplyTarget({ ...stored, id: "progress:r2" }));
  await chat.press(written("I mean this"));
  await waitFor(() => expect(chat.refresh).toHaveBeenCalled());
  expect(await chat.lastOfUser()).toMatchObject({ replyToMessageId: answer.id });
});

test("what is typed while the outbox wakes up is neither sent nor lost", async () => {
  const chat = openChat();
  chat.composer.snapshot.mockReturnValueOnce(written("Half a sen"));
  await chat.press(written("Half a sentence"));
  expect(chat.composer.reset).not.toHaveBeenCalled();
  expect(chat.result.current.feedback.unsentSends).toEqual([]);
});

test("asking for another bot opens its chat; asking for this one is a message", async () => {
  const chat = openChat();
  await chat.press(written("Please switch me to Milo!"));
  expect(chat.openBotChat).toHaveBeenCalledWith(botNamed("Milo"), false);
  expect(chat.composer.reset).not.toHaveBeenCalled();

  await chat.press(written("Switch to Scout"));
  expect(chat.openBotChat).toHaveBeenCalledTimes(1);
  expect(chat.composer.reset).toHaveBeenCalled();
});

test("a message that only names another group opens that group", async () => {
  const chat = openChat();
  const [group] = await rpc("groups/list");
  const { id = "", name = "" } = group ?? {};
  const before = await chat.lastOfUser();
  const ranges = [{ start: 0, end: name.length + 1 }];
  await chat.press(written(`@${name}`, { mentions: [{ kind: "group", id, name, ranges }] }));
  await waitFor(() =>
    expect(mockPush).toHaveBeenCalledWith({
      pathname: "/group-thread",
      params: { groupId: id, name },
    }),
  );
  expect(await chat.lastOfUser()).toEqual(before);
});

test("while the server is away the message waits in the chat, and the composer is free", async () => {
  const chat = openChat();
  await server.setFaults([{ path: "/rpc/threads/send", kind: { type: "status", status: 503 } }]);
  await chat.press(written("Are you there?"));
  expect(chat.composer.reset).toHaveBeenCalled();
  const [waiting] = chat.result.current.feedback.unsentSends;
  expect(waiting?.payload.displayText).toBe("Are you there?");
});

test("a failed stop says so, and leaves the button usable", async () => {
  const chat = openChat();
  await server.setFaults([{ path: "/rpc/threads/stop", kind: { type: "status", status: 500 } }]);
  await act(() => chat.result.current.send.stop());
  expect(alert).toHaveBeenCalledWith(t("Failed to stop work"), expect.any(String));
  expect(chat.result.current.send.sending).toBe(false);
});
