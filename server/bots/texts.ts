/** Longer texts that the scripted bots say. */

export const MARKDOWN_TEXT = `## A weekend in the hills

It's **two hours** by train, and *quiet* at this time of the year. The [timetable](https://example.com/trains) has changed lately.

1. Leave on Friday at 17:10
2. Walk up before it gets dark
   - lamps
   - warm socks
3. Breakfast at the hut

| Day | Way | Hours |
| --- | --- | ---: |
| Friday | Station to hut | 1.5 |
| Saturday | Ridge and lake | 6 |
| Sunday | Back through the valley | 3 |

> Take cash: the hut has no card reader.

\`\`\`ts
const pack = ["map", "water", "matches"];
console.log(pack.join(", "));
\`\`\`

Shall I book the \`17:10\`?`;

const PARAGRAPH =
  "The plan stays simple: one thing at a time, each finished before the next begins. What can wait is written down, what can't is done first, and whoever is waiting for an answer gets one today. ";

export const LONG_TEXT = Array.from(
  { length: 12 },
  (_, at) => `**${at + 1}.** ${PARAGRAPH.repeat(2)}`,
).join("\n\n");

/** Fifty kilobytes of everything. */
export const ESSAY_TEXT = Array(9).fill(`${MARKDOWN_TEXT}\n\n${LONG_TEXT}`).join("\n\n");
