import { childChatItems } from "@/shared/kids/childChatItems";
import { CHILD_CRISIS_TEXT } from "@/shared/kids/childTexts";
import type { ChildChat } from "@/shared/kids/kidsApi";
import { createMemoryChildChat } from "@/shared/kids/memoryChildChat";
import { createConversation, shownItems } from "./conversation";

jest.mock("@/platform/random", () => {
  let last = 0;
  return { random: { uuid: () => `nonce${last++}` } };
});

const lost = new Error("Network request failed");

const PAGE = 4;

/** A service that gives the latest messages first. */
function pagedChat(): ChildChat {
  const service = createMemoryChildChat();
  const page = async (before = Number.POSITIVE_INFINITY) => {
    const whole = await service.get();
    const older = whole.messages.filter(({ seq }) => seq < before);
    const messages = older.slice(-PAGE);
    return {
      ...whole,
      messages,
      olderCursor: older.length > PAGE ? (messages[0]?.seq ?? null) : null,
    };
  };
  return { ...service, get: page, messages: ({ before }) => page(before) };
}

/** The tutor takes its time, and has written its reply before it hears of a stop. */
function slowChat(): ChildChat {
  const service = createMemoryChildChat();
  let isAnswered = false;
  return {
    ...service,
    async get() {
      const whole = await service.get();
      const messages = whole.messages.filter(({ role }) => role === "user" || isAnswered);
      return { ...whole, messages };
    },
    async send(input) {
      setTimeout(() => {
        isAnswered = true;
      }, 15_000);
      await new Promise((resolve) => setTimeout(resolve, 100));
      return service.send(input);
    },
  };
}

/** The service takes each nonce once. The line may lose requests or answers, or only take long. */
function phone(service = pagedChat()) {
  const taken = new Map<string, ReturnType<typeof service.send>>();
  const line = { loses: "nothing" as "nothing" | "requests" | "answers" | "time" };
  const over = async <T>(ask: () => Promise<T>): Promise<T> => {
    if (line.loses === "time") await new Promise((resolve) => setTimeout(resolve, 8000));
    if (line.loses === "requests" || line.loses === "time") throw lost;
    const answer = await ask();
    if (line.loses === "answers") throw lost;
    return answer;
  };
  const conversation = createConversation({
    ...service,
    get: () => over(() => service.get()),
    messages: (input) => over(() => service.messages(input)),
    send: (input) =>
      over(() => {
        const nonce = input.clientNonce ?? "";
        if (!taken.has(nonce)) taken.set(nonce, service.send(input));
        return taken.get(nonce) as ReturnType<typeof service.send>;
      }),
  });
  const said = () =>
    shownItems(conversation.state.get()).flatMap((item) =>
      item.from === "child" ? item.text + (item.delivery ? ` (${item.delivery})` : "") : [],
    );
  return { conversation, line, said, service };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

const settled = async (action: Promise<unknown>) => {
  await jest.runAllTimersAsync();
  await action;
};

test("a message that fails keeps its place, and can be sent again", async () => {
  const { conversation, line, said } = phone();
  await settled(conversation.open());
  await settled(conversation.send("um"));
  line.loses = "requests";
  await settled(conversation.send("dois"));
  line.loses = "nothing";
  await settled(conversation.send("três"));
  expect(said()).toEqual(["um", "dois (failed)", "três"]);
  const [failed] = conversation.state.get().unsent;
  if (failed) await settled(conversation.resend(failed));
  expect(said()).toEqual(["um", "três", "dois"]);
});

test("a message whose answers were lost is asked once", async () => {
  const { conversation, line, said } = phone();
  await settled(conversation.open());
  line.loses = "answers";
  const sending = conversation.send("um");
  await jest.advanceTimersByTimeAsync(100);
  line.loses = "nothing";
  await settled(sending);
  line.loses = "answers";
  await settled(conversation.send("dois"));
  expect(said()).toEqual(["um", "dois (failed)"]);
  line.loses = "nothing";
  await settled(conversation.send("três"));
  expect(said()).toEqual(["um", "dois", "três"]);
});

test("what is written before the chat could be read comes after it", async () => {
  const { conversation, line, said } = phone();
  line.loses = "requests";
  await settled(conversation.open());
  await settled(conversation.send("um"));
  expect(conversation.state.get()).toMatchObject({ busy: false });
  line.loses = "nothing";
  await settled(conversation.send("dois"));
  expect(said()).toEqual(["um (failed)", "dois"]);
});

test("on a dying line the child learns at once that it may not be heard, and writes on", async () => {
  const { conversation, line, said } = phone();
  await settled(conversation.open());
  line.loses = "time";
  void conversation.send("um");
  await jest.advanceTimersByTimeAsync(6000);
  expect(conversation.state.get()).toMatchObject({ isLate: true, busy: false });
  void conversation.send("dois");
  await jest.advanceTimersByTimeAsync(1000);
  line.loses = "nothing";
  await jest.runAllTimersAsync();
  expect(said()).toEqual(["um", "dois"]);
  expect(conversation.state.get()).toMatchObject({ isLate: false, busy: false });
});

test("what the child has hidden never shows again, and is still sent", async () => {
  const { conversation, line, said, service } = phone();
  await settled(conversation.open());
  await settled(conversation.send("um"));
  line.loses = "requests";
  await settled(conversation.send("dois"));
  void conversation.send("três");
  await jest.advanceTimersByTimeAsync(100);
  conversation.hide();
  const opened = conversation.open();
  expect(said()).toEqual([]);
  line.loses = "nothing";
  await settled(opened);
  expect(said()).toEqual([]);
  await settled(conversation.send("quatro"));
  expect(said()).toEqual(["quatro"]);
  const arrived = [await service.messages({ before: 5 }), await service.get()].flatMap(
    ({ messages }) => childChatItems(messages).filter(({ from }) => from === "child"),
  );
  expect(arrived.map(({ text }) => text)).toEqual(["um", "três", "dois", "quatro"]);
});

test.each([
  ["não aguento", "on its way", 50, [CHILD_CRISIS_TEXT]],
  ["não aguento", "with the tutor", 2000, [CHILD_CRISIS_TEXT]],
  ["Como soma?", "on its way", 50, []],
  ["Como soma?", "with the tutor", 2000, []],
])("after “%s” is stopped %s, nothing comes but whom to call", async (text, _, afterMs, read) => {
  const { conversation } = phone(slowChat());
  await settled(conversation.open());
  const sending = conversation.send(text);
  await jest.advanceTimersByTimeAsync(afterMs);
  conversation.stop();
  await settled(sending);
  const state = conversation.state.get();
  const replies = shownItems(state).filter(({ from }) => from === "tuvi");
  expect(replies.map((reply) => reply.text)).toEqual(read);
  expect(state.busy).toBe(false);
});

test.each([500, 5000])("whom to call shows in a gap also after a stop, %i ms later", async (ms) => {
  const { conversation, line } = phone(slowChat());
  await settled(conversation.open());
  const sending = conversation.send("Como soma?");
  await jest.advanceTimersByTimeAsync(500);
  line.loses = "time";
  await jest.advanceTimersByTimeAsync(ms);
  conversation.stop();
  await jest.advanceTimersByTimeAsync(8000);
  expect(conversation.state.get().isLate).toBe(true);
  line.loses = "nothing";
  await settled(sending);
  expect(conversation.state.get()).toMatchObject({ isLate: false, busy: false, failed: false });
});

test("after a stop and a long gap, whom to call comes with another try", async () => {
  const { conversation, line } = phone(slowChat());
  await settled(conversation.open());
  const sending = conversation.send("não aguento");
  await jest.advanceTimersByTimeAsync(500);
  line.loses = "requests";
  conversation.stop();
  await settled(sending);
  expect(conversation.state.get()).toMatchObject({ isLate: true, failed: true });
  line.loses = "nothing";
  await settled(conversation.open());
  const state = conversation.state.get();
  expect(state).toMatchObject({ isLate: false, failed: false });
  expect(shownItems(state).at(-1)?.text).toBe(CHILD_CRISIS_TEXT);
});

test("what is stopped on its way over a dying line is no longer unheard once it arrives", async () => {
  const { conversation, line } = phone();
  await settled(conversation.open());
  line.loses = "time";
  const sending = conversation.send("Como soma?");
  await jest.advanceTimersByTimeAsync(1000);
  conversation.stop();
  await jest.advanceTimersByTimeAsync(5000);
  expect(conversation.state.get().isLate).toBe(true);
  line.loses = "nothing";
  await settled(sending);
  expect(conversation.state.get()).toMatchObject({ isLate: false, busy: false, failed: false });
});

test("older messages come before the others, and stay when new ones come", async () => {
  const { conversation, said, service } = phone();
  const all = ["um", "dois", "três", "quatro", "cinco"];
  for (const text of all) await settled(conversation.send(text));
  expect(said()).toEqual(all);

  const later = phone(service);
  await settled(later.conversation.open());
  expect(later.said()).toEqual(["quatro", "cinco"]);
  await settled(later.conversation.readOlder());
  await settled(later.conversation.send("seis"));
  await settled(later.conversation.readOlder());
  expect(later.said()).toEqual([...all, "seis"]);
});
