/** Cutting a long stream into events and folding them into a chat, against parsing its JSON alone. */

import { EventFrames, frameData } from "@/client/thread/eventFrames";
import { applyMobileThreadEvent } from "@/client/thread/threadEvents";
import type { ThreadSnapshot } from "@/contract/thread/snapshots";

const STREAM_BYTES = 20_000_000;
const EVENT_BYTES = 250;
const CHUNK_BYTES = 16_384;
const LIMIT = 4;

const event = (seq: number) => {
  const head = { id: `event-${seq}`, spaceId: "space", threadId: "thread", botId: "bot", seq };
  const payload = { delta: "" };
  const record = { ...head, type: "thread.progress", runId: "run", createdAt: "now", payload };
  const missing = EVENT_BYTES - `data: ${JSON.stringify({ json: record })}\n\n`.length;
  payload.delta = "word ".repeat(missing / 5 + 1).slice(0, missing);
  return { json: record };
};

const events = Array.from({ length: STREAM_BYTES / EVENT_BYTES }, (_, at) =>
  JSON.stringify(event(1000 + at)),
);
const stream = new TextEncoder().encode(events.map((json) => `data: ${json}\n\n`).join(""));

const messages = Array.from({ length: 100 }, (_, at) => ({
  id: `message-${at}`,
  threadId: "thread",
  seq: at,
  createdAt: "now",
  role: at % 2 ? "bot" : "user",
  blocks: [{ kind: "text", text: "Hello" }],
}));
const chat = { threadId: "thread", cursor: 100, messages, olderCursor: null, run: null };

function parse() {
  for (const json of events) JSON.parse(json);
}

function readAndFold() {
  let snapshot = chat as unknown as ThreadSnapshot;
  const frames = new EventFrames(1_000_000);
  for (let at = 0; at < stream.length; at += CHUNK_BYTES) {
    frames.read(stream.subarray(at, at + CHUNK_BYTES), (frame) => {
      snapshot = applyMobileThreadEvent(snapshot, JSON.parse(frameData(frame) ?? "").json);
    });
  }
  if (snapshot.cursor !== 1000 + events.length - 1) throw new Error("Events were lost");
}

const ROUNDS = 15;

function time(work: () => void): number {
  const start = performance.now();
  work();
  return performance.now() - start;
}

/** Alternates between the two, so that a busy moment of the machine hits both. */
let [whole, alone] = [Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY];
for (let round = 0; round < ROUNDS; round += 1) {
  whole = Math.min(whole, time(readAndFold));
  alone = Math.min(alone, time(parse));
}
const ratio = whole / alone;
console.log(`Reading and folding a stream: ×${ratio.toFixed(1)} its JSON, limit ×${LIMIT}`);
if (ratio > LIMIT) process.exitCode = 1;
