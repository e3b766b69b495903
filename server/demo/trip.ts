/** The plan of a trip: a chat with pictures, files, tables, code, links and steps. */
import { picture } from "../bots/pictures";
import { MARKDOWN_TEXT } from "../bots/texts";
import type { Account } from "../world/Account";
import { fileBlock, type NewFile } from "../world/files";
import { type Block, type Bot, newId } from "../world/records";
import { ago, DAY_MS, type Line } from "./talk";

const PACKING_LIST = "thing,grams\nwater,1500\nlamp,90\nmap,60\nbread,400\n";

const TRIP_PLAN = `# Three days on the ridge

1. **Friday**: up to the hut before dark
2. **Saturday**: ridge, lake and back
3. **Sunday**: down through the valley
`;

const CODE_ANSWER = `Add up the second column. This does it, and leaves the heading out:

\`\`\`python
import csv

with open("packing.csv") as file:
    rows = csv.DictReader(file)
    total = sum(int(row["grams"]) for row in rows)

print(f"{total / 1000:.1f} kg")
\`\`\`

It prints \`2.1 kg\`.`;

const LINKS_ANSWER = `Three pages are worth a look:

- [Timetable](https://example.com/trains) of the valley line
- [The hut](https://example.org/hut), with its opening days
- https://example.net/weather/ridge?days=3`;

const inBase64 = (text: string) => Buffer.from(text).toString("base64");

export function tripTalk(account: Account, bot: Bot): Line[] {
  const runId = newId();
  const createdAt = ago(DAY_MS);
  const keep = (file: NewFile): Block =>
    fileBlock(account.files.add({ ...file, botId: bot.id, createdAt }));
  const fromUser = (name: string, mimeType: string, contentBase64: string) =>
    keep({ name, mimeType, contentBase64 });
  const fromBot = (name: string, mimeType: string, contentBase64: string) =>
    keep({ name, mimeType, contentBase64, runId });
  const steps = [
    { label: "Searched the web", count: 3 },
    { label: "Read a file", count: 1 },
  ];

  return [
    [
      "user",
      fromUser("ridge.png", "image/png", picture("morning")),
      fromUser("lake.png", "image/png", picture("evening")),
      "This is where we went last year. Plan something like it?",
    ],
    [bot, { kind: "steps", steps, durationMs: 14_000 }],
    [bot, MARKDOWN_TEXT],
    ["user", fromUser("packing.csv", "text/csv", inBase64(PACKING_LIST)), "How heavy is this?"],
    [bot, CODE_ANSWER],
    ["user", "Where can I read more?"],
    [bot, LINKS_ANSWER],
    [
      bot,
      "And here is the plan, with a picture for the others.",
      fromBot("trip.md", "text/markdown", inBase64(TRIP_PLAN)),
      fromBot("view.png", "image/png", picture("evening")),
    ],
    ["user", "Perfect, thank you!"],
  ];
}
