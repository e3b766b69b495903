import { createMemoryChildChat } from "@/shared/kids/memoryChildChat";
import { createConversation, shownItems } from "./conversation";

jest.mock("@/platform/random", () => {
  let last = 0;
  return { random: { uuid: () => `nonce${last++}` } };
});

const lost = new Error("Network request failed");

/** A service that takes each nonce once, behind a line that may lose requests or answers. */
function phone() {
  const service = createMemoryChildChat();
  const taken = new Map<string, ReturnType<typeof service.send>>();
  const line = { loses: "nothing" as "nothing" | "requests" | "answers" };
  const over = async <T>(ask: () => Promise<T>): Promise<T> => {
    if (line.loses === "requests") throw lost;
    const answer = await ask();
    if (line.loses === "answers") throw lost;
    return answer;
  };
  const conversation = createConversation({
    ...service,
    get: () => over(service.get),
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
  return { conversation, line, said };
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
