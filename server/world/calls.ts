/** What a voice call leaves in its chat: marked messages, and one that closes it. */
import type { Thread } from "./Thread";

const spoken = (thread: Thread, callId: string) =>
  thread.messages.filter((message) => message.callId === callId);

export const isClosed = (thread: Thread, callId: string) =>
  spoken(thread, callId).some(({ blocks }) => blocks[0]?.kind === "voice_call");

/** A call in which nothing was said leaves nothing. */
export function closeCall(thread: Thread, botId: string, callId: string, farewell = "") {
  const [first] = spoken(thread, callId);
  if (!first || isClosed(thread, callId)) return;
  const durationSeconds = Math.floor((Date.now() - Date.parse(first.createdAt)) / 1000);
  const block = { kind: "voice_call" as const, callId, title: "", farewell, durationSeconds };
  thread.add({ role: "bot", botId, callId, blocks: [block] });
}
