/*
 * Feeds small homes, written as maps from path to text, through the Hermes and OpenClaw parsers
 * and checks the items and skipped entries that come out. The identity reader and the fingerprint
 * of stock texts are also tried alone, since their edge cases concern single lines and white
 * space. No files are touched and no state passes between the tests.
 */
import { parseHermes } from "./hermes";
import { parseOpenClaw } from "./openClaw";
import { parseOpenClawIdentity } from "./openClawIdentity";
import { fingerprint } from "./stockTemplates";

const home = (files: Record<string, string>) =>
  Object.entries(files).map(([path, content]) => ({ path, content }));
const skillMd = "---\nname: pdf\ndescription: Reads\n---\n\nGo";

test("a Hermes home gives its instructions, its memory entries and its own skills", () => {
  const files = home({
    "skills/.bundled_manifest": "PDF:1\r\n\n",
    "skills/docs/pdf/SKILL.md": skillMd,
    "skills/mine/SKILL.md": skillMd.replace("pdf", "mine"),
    "skills/bad/SKILL.md": "",
    "SOUL.md": "Be kind.",
    ".hermes.md": " ",
    "memories/MEMORY.md": "a\r\nb\n § \n\n§\nc",
    "memories/USER.md": "§\n§",
  });
  // Arrays must match in length here, so this also proves that the blank ".hermes.md" gives no
  // instruction and the "USER.md" of bare separators no memory.
  expect(parseHermes(files)).toMatchObject({
    suggestedName: "Hermes",
    instructions: [{ id: "instructions:SOUL.md", role: "persona", stock: false }],
    memory: [{ id: "memory:memories/MEMORY.md", path: "MEMORY.md", content: "a\nb\n\nc\n" }],
    skills: [{ name: "mine" }],
    skipped: [
      { path: "skills/bad/SKILL.md", reason: "invalid_skill" },
      { path: "skills/docs/pdf/SKILL.md", reason: "builtin" },
    ],
  });
});

test("an OpenClaw home gives its identity, and tells what belongs to the other program", () => {
  const files = home({
    "memory/b.md": "Tea",
    "memory/a.md": "Cake",
    "USER.md": "Ana",
    "AGENTS.md": "## 💓 Heartbeats\nRead HEARTBEAT.md and HEARTBEAT.md.\n# Work",
    "TOOLS.md": "x",
    "IDENTITY.md": "- **Name:** Ada\n- Vibe: *calm*\n- Avatar: a.png\n- **Emoji:** 🦊",
    "logs/a.md": "private",
  });
  // "logs/a.md" lies in a private folder and must show up nowhere, not even among the skipped
  // entries.
  const plan = parseOpenClaw(files, "workspace-alpha");
  expect(plan).toMatchObject({
    suggestedName: "Ada",
    suggestedDescription: "calm",
    instructions: [{ title: "AGENTS.md", mentions: ["💓 Heartbeats", "HEARTBEAT.md"] }],
    memory: [{ path: "USER.md" }, { path: "memory/a.md" }, { path: "memory/b.md" }],
  });
  // The identity labels are added after the runtime files, so this order holds through the final
  // sort by path.
  expect(plan.skipped.map(({ path }) => path)).toEqual([
    "IDENTITY.md: Avatar",
    "IDENTITY.md: Emoji",
    "TOOLS.md",
  ]);
  // The folder names the agent only after "workspace-"; a bare "workspace" falls back to the
  // program's name.
  expect(
    ["workspace-alpha", "workspace"].map((root) => parseOpenClaw([], root).suggestedName),
  ).toEqual(["alpha", "OpenClaw"]);
});

// An empty value doesn't claim its label, which is why "Ada" wins over the blank line before it
// and over "Bob" after it.
test.each([
  ["a bold label", "- **Name:** Ada", "Ada"],
  ["a bold value", "__Name__: ** `Ada  L.` **", "Ada L."],
  ["the first of two", "Name: \nname: Ada\nName: Bob", "Ada"],
  ["a hint", "Name: (your name)", undefined],
  ["a question left as it was", "Name: _Your signature — pick one that  feels right_", undefined],
])("the identity holds %s", (_, text, name) => {
  expect(parseOpenClawIdentity(text).name).toBe(name);
});

test("a text is known whatever its white space", () => {
  // The third text differs from "a b" in its byte order mark, line end, tab and outer spaces, and
  // must still give the same result.
  expect(["abc", "", "\uFEFF a\r\n\tb "].map(fingerprint)).toEqual([
    "1a47e90b:3",
    "811c9dc5:0",
    fingerprint("a b"),
  ]);
});
