/** Seventy files of all kinds that bots have made, some of them several times. */
import { picture } from "../bots/pictures";
import type { Account } from "../world/Account";
import { type Bot, type Group, newId } from "../world/records";
import { hostilePage } from "./hostilePage";
import { ago } from "./talk";

const COUNT = 70;
const HOUR_MS = 3_600_000;

const SUBJECTS = [
  "Budget",
  "Guest list",
  "Launch plan",
  "Menu",
  "Press kit",
  "Reading list",
  "Tour",
];

const PAGE = `<!doctype html>
<style>body { font: 18px/1.5 sans-serif; margin: 24px; color: #234 }</style>
<h1>Opening hours</h1>
<p>Tuesday to Sunday, <span id="hours">ten to six</span>.</p>
<button onclick="hours.textContent = 'closed today'">And today?</button>`;

const NOTES = "# Notes\n\nWhat we agreed on:\n\n- **who** does what\n- until _when_\n";
const text = (content: string) => Buffer.from(content).toString("base64");

/** Type, extension and content. Not all of them can be looked at. */
const KINDS = [
  ["text/markdown", "md", text(NOTES)],
  ["text/html", "html", text(PAGE)],
  ["image/png", "png", undefined],
  ["text/csv", "csv", text("thing,price\nchairs,120\nlamps,80\n")],
  ["application/pdf", "pdf", text("%PDF-1.4\n%%EOF\n")],
  ["application/json", "json", text('{ "open": true }')],
  ["text/plain", "txt", text("Call back on Monday.")],
  ["audio/mpeg", "mp3", text("ID3")],
  ["application/zip", "zip", text("PK")],
  ["application/x-drawing", "draw", text("?")],
] as const;

/** Names that people or programs really give. */
const ODD_NAMES = new Map([
  [9, "Minutes of the meeting about the meetings that we hold every other Wednesday.md"],
  [19, "<b>bold</b> & “quoted”.md"],
  [29, "/.."],
]);

export function addArtifacts(account: Account, bots: readonly Bot[], group: Group) {
  const add = (name: string, mimeType: string, contentBase64: string, hours: number, more = {}) =>
    account.files.add({
      name,
      mimeType,
      contentBase64,
      runId: newId(),
      createdAt: ago(hours * HOUR_MS),
      ...more,
    });
  for (let at = COUNT - 1; at > 0; at -= 1) {
    const [mimeType, extension, content = picture(at % 2 ? "morning" : "evening")] =
      KINDS[at % KINDS.length] ?? KINDS[0];
    const subject = SUBJECTS[at % SUBJECTS.length];
    const name = ODD_NAMES.get(at) ?? `${subject} ${at}.${extension}`;
    const maker = at % 13 === 0 ? { groupId: group.id } : { botId: bots[at % bots.length]?.id };
    const description = at % 3 === 0 ? `${subject} as we discussed it, with all changes` : null;
    const versions = at % 8 === 1 ? 3 : 1;
    for (let older = versions - 1; older >= 0; older -= 1) {
      add(name, mimeType, content, at * 7 + older, { ...maker, description });
    }
  }
  const page = text(hostilePage("example.com"));
  add("Let me out.html", "text/html", page, 1, { botId: bots[0]?.id });
}
