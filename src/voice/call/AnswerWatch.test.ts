import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { type AnswerListener, AnswerWatch } from "./AnswerWatch";

const mockGet = jest.fn();
jest.mock("@/client/rpc/rpc", () => ({ rpc: () => mockGet() }));
jest.mock("@/client/thread/subscribeThread", () => ({
  subscribeThread: () => new Promise(() => {}),
}));

test("an answer that came before the chat could be read is heard", async () => {
  jest.useFakeTimers();
  const said = (id: string, role: string, text: string) =>
    ({ id, role, runId: "run", callId: "call", blocks: [{ kind: "text", text }] }) as ThreadMessage;
  const messages = [said("1", "user", "Is it raining?"), said("2", "bot", "Not any more.")];
  mockGet.mockRejectedValueOnce(new Error("Network request failed"));
  mockGet.mockResolvedValue({ threadId: "t", cursor: 9, messages, run: null });
  const onAnswer = jest.fn();
  const listener = { onAnswer, onWaiting: () => {} } as unknown as AnswerListener;
  const call = { botId: "scout", callId: "call", spaceId: null };
  const ending = new AbortController();
  new AnswerWatch(call, listener, ending.signal);
  await jest.advanceTimersByTimeAsync(1_000);
  ending.abort();
  expect(onAnswer.mock.calls).toEqual([
    [{ messageId: "2", runId: "run", text: "Not any more.", isFinal: true }],
  ]);
  jest.useRealTimers();
});
