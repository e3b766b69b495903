import { inDrawnOrder } from "./drawnOrder";

const at = (minute: number) => `2024-05-01T10:0${minute}:00Z`;
const says = (id: string, minute: number) => ({ id, role: "user" as const, createdAt: at(minute) });
const answers = (id: string, minute: number) => ({ ...says(id, minute), role: "bot" as const });

test.each([
  [
    "an answer stands below its question",
    [says("q1", 1), answers("progress:a", 2)],
    "q1 progress:a",
  ],
  [
    "what is written meanwhile stands below it, and so does its own answer",
    [says("q1", 1), says("q2", 3), answers("progress:a", 2), answers("progress:b", 4)],
    "q1 progress:a q2 progress:b",
  ],
  [
    "what another bot has said stays above, and what it answers to the later words below",
    [says("q1", 1), answers("b1", 3), says("q2", 4), answers("b2", 5), answers("progress:a", 2)],
    "q1 b1 progress:a q2 b2",
  ],
  [
    "a finished answer takes its place in the chat",
    [says("q1", 1), says("q2", 3), answers("a1", 5)],
    "q1 q2 a1",
  ],
])("%s", (_, messages, drawn) => {
  expect(
    inDrawnOrder(messages)
      .map(({ id }) => id)
      .join(" "),
  ).toBe(drawn);
});
