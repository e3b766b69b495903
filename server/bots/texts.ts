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

/** A small diagram, a wide one, and one with a mistake, which stays code. */
export const DIAGRAMS_TEXT = `This is how an order goes:

\`\`\`mermaid
flowchart TD
  order[Order] --> stock{In stock?}
  stock -->|yes| send[Send it today]
  stock -->|no| ask[Ask the supplier] --> send
\`\`\`

And this is who talks to whom:

\`\`\`mermaid
sequenceDiagram
  participant You
  participant Shop
  participant Storehouse
  participant Supplier
  participant Carrier
  You->>Shop: Order
  Shop->>Storehouse: Is it there?
  Storehouse->>Supplier: Two more, please
  Supplier-->>Storehouse: Tomorrow
  Storehouse->>Carrier: A parcel for You
  Carrier-->>You: Here it is
\`\`\`

I'm not sure about the last one:

\`\`\`mermaid
flowchart TD
  order --> [
\`\`\``;

const PARAGRAPH =
  "The plan stays simple: one thing at a time, each finished before the next begins. What can wait is written down, what can't is done first, and whoever is waiting for an answer gets one today. ";

export const LONG_TEXT = Array.from(
  { length: 12 },
  (_, at) => `**${at + 1}.** ${PARAGRAPH.repeat(2)}`,
).join("\n\n");

/** Fifty kilobytes of everything. */
export const ESSAY_TEXT = Array(9).fill(`${MARKDOWN_TEXT}\n\n${LONG_TEXT}`).join("\n\n");
