/*
 * Follows an import from the archive to the finished plan. The first test packs real files,
 * chooses among them, builds the upload and parses it, so each step receives what the one before
 * gave. The others take single steps with lists of paths or texts: freeing names, finding the
 * agent's folder, telling sources apart, size limits and combining instructions. The tests that
 * pass a mocked reader also check what was not read.
 */
import { execFileSync } from "node:child_process";
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { dirname, join } from "node:path";
import { AgentImportPlanSchema, AgentImportPreviewInput } from "@/contract/bots/agentImport";
import { openAgentImportArchive } from "./archive/openArchive";
import { agentImportSkillFiles, agentImportUpload, chooseAgentImportFiles } from "./choose";
import { combineImportedInstructions } from "./combineInstructions";
import { agentImportFolder, isAgentHome } from "./folder";
import { AGENT_IMPORT_NOT_FOUND, parseAgentImport, resolveAgentImportNames } from "./plan";

/**
 * The body points to "scripts/", so each skill built here gets the "bundled_files" warning.
 */
const skillMd = (name: string) => `---\nname: ${name}\ndescription: Reads\n---\n\nRun scripts/a.sh`;

/** Packs a home as a user would, and gives the archive. */
function archiveOf(files: Record<string, string>) {
  const folder = mkdtempSync(join(tmpdir(), "agent-import-"));
  try {
    for (const [path, content] of Object.entries(files)) {
      mkdirSync(join(folder, dirname(path)), { recursive: true });
      writeFileSync(join(folder, path), content);
    }
    // Runs in the temporary folder so that the archive holds relative paths. The result is what
    // tar writes to its standard output, so the machine needs a `tar` command.
    const bytes = execFileSync("tar", ["-cz", ...Object.keys(files)], { cwd: folder });
    return openAgentImportArchive(new Uint8Array(bytes));
  } finally {
    // Runs even when packing fails. The folder can go before the archive is used, because its
    // bytes are already in memory.
    rmSync(folder, { recursive: true });
  }
}

test("a backup becomes a plan by way of the upload", async () => {
  const archive = archiveOf({
    "home/openclaw.json": "{models: {providers: {openai: {apiKey: 'k'}}}}",
    "home/.env": "OPENAI_API_KEY=k",
    "home/workspace/SOUL.md": `Be kind. Use AKIA${"A1".repeat(8)}`,
    "home/workspace/MEMORY.md": "Tea",
    "home/workspace/skills/a/SKILL.md": skillMd("pdf"),
    "home/workspace/skills/a/scripts/a.sh": "ls",
    "home/skills/b/SKILL.md": skillMd("PDF"),
    "home/sessions/AGENTS.md": "private",
  });
  const { read, size, paths } = archive;
  const chosen = await chooseAgentImportFiles(paths, read, { size, includeSecrets: false });
  // Secrets were not asked for, but their presence is still reported.
  expect(chosen.hasSecretFiles).toBe(true);
  // Goes through the input schema, so the test fails if the chosen files don't fit what a preview
  // accepts.
  const input = AgentImportPreviewInput.parse({
    files: agentImportUpload(chosen.entries, { includeSecrets: false }),
    skillFiles: agentImportSkillFiles(
      paths,
      chosen.entries.map(({ path, home }) => [path, home]),
    ),
  });
  expect(JSON.stringify(input)).not.toContain("apiKey");

  const plan = parseAgentImport(input.files, input.skillFiles);
  // The schema must accept the plan and give it back unchanged.
  expect(AgentImportPlanSchema.parse(plan)).toEqual(plan);
  // Both skills share a name apart from case, so the second becomes "PDF-2" in `name` and
  // `content` while `title` stays. It has no script beside it, hence no "runs_code".
  expect(plan).toMatchObject({
    source: "openclaw",
    instructions: [{ title: "SOUL.md", containsKey: true }],
    memory: [{ path: "MEMORY.md", spacePath: "MEMORY.md" }],
    skills: [
      { name: "pdf", warnings: ["bundled_files", "runs_code"] },
      { title: "PDF", name: "PDF-2", content: skillMd("PDF-2"), warnings: ["bundled_files"] },
    ],
  });
});

test("names are freed against those that a space has, each time from the start", () => {
  const plan = parseAgentImport([
    { path: "MEMORY.md", content: "Tea" },
    { path: "skills/a/SKILL.md", content: skillMd("pdf") },
  ]);
  // Narrows the union, so that the lines below can use the plan.
  if ("error" in plan) throw new Error(plan.error);
  // Differs in case and outer spaces from the plan's names, which must still count as taken.
  const inUse = { spaceMemoryPaths: ["memory.md"], skillNames: [" Pdf "] };
  const resolved = resolveAgentImportNames(plan, inUse);
  expect(resolved.memory[0]?.spacePath).toBe("MEMORY-2.md");
  expect(resolved.skills[0]).toMatchObject({ name: "pdf-2", content: skillMd("pdf-2") });
  // A second pass changes nothing, because names are freed from `path` and `title` and not from
  // the earlier result; otherwise "pdf-2" could grow another number.
  expect(resolveAgentImportNames(resolved, inUse)).toEqual(resolved);
});

// Two agents of equal standing give no root and no files, but a plain "workspace" beside them is
// chosen. Of the two "skills/a/SKILL.md" in the shared case, one remains.
test.each<[string, string[], string, string[]]>([
  [
    "a home in a folder",
    ["backup/SOUL.md", "backup/memory/2024-05-01.md", "backup/x.md"],
    "backup",
    ["SOUL.md", "memory/2024-05-01.md"],
  ],
  ["skills alone", ["skills/a/SKILL.md"], "", ["skills/a/SKILL.md"]],
  [
    "a workspace with what all of them share",
    [
      ".openclaw/openclaw.json",
      ".openclaw/workspace/SOUL.md",
      ".openclaw/workspace/skills/a/SKILL.md",
      ".openclaw/skills/b/SKILL.md",
      ".openclaw/skills/a/SKILL.md",
    ],
    "workspace",
    ["SOUL.md", "skills/a/SKILL.md", "openclaw.json", "skills/b/SKILL.md"],
  ],
  ["two agents", ["workspace-a/SOUL.md", "workspace-b/SOUL.md"], "", []],
  [
    "two agents and the main one",
    ["workspace-a/SOUL.md", "workspace-b/SOUL.md", "workspace/AGENTS.md"],
    "workspace",
    ["AGENTS.md"],
  ],
])("finds %s", (_, paths, root, files) => {
  const folder = agentImportFolder(paths);
  expect([folder.root, [...folder.files.values()]]).toEqual([root, files]);
});

test("tells an agent's home from other folders", () => {
  const lists = [[".hermes/x"], ["a/SOUL.md"], ["memories/a.md", "memories/MEMORY.md"], ["a/b.md"]];
  expect(lists.map(isAgentHome)).toEqual([true, true, true, false]);
});

// The first two contents are the same: a path that ends like a home file keeps the second from
// being read as a document.
test.each([
  ["a document", [{ path: "notes.md", content: "# Instructions\nGo" }], "document"],
  ["a file of a home", [{ path: "agent/SOUL.md", content: "# Instructions\nGo" }], "openclaw"],
  ["a Hermes persona", [{ path: ".hermes/SOUL.md", content: "Hi" }], "hermes"],
])("reads %s", (_, files, source) => {
  expect(parseAgentImport(files)).toMatchObject({ source, instructions: [{ stock: false }] });
});

test("settings alone make no agent", () => {
  expect(parseAgentImport([{ path: "config.yaml", content: "model: {}" }])).toEqual({
    error: AGENT_IMPORT_NOT_FOUND,
  });
});

test("skills that come with the program are left out before anything else is read", async () => {
  const files = new Map([
    ["SOUL.md", "Hi"],
    ["skills/.bundled_manifest", "pdf:1"],
    ["skills/pdf/SKILL.md", "never read"],
  ]);
  // Records its calls, so the test can tell a skill that was never opened from one that was read
  // and then dropped.
  const read = jest.fn((path: string) => files.get(path) ?? "");
  const chosen = await chooseAgentImportFiles([...files.keys()], read, { includeSecrets: false });
  // The manifest itself stays in the upload, since parseHermes reads it again.
  expect(chosen.entries.map(({ path }) => path)).toEqual(["SOUL.md", "skills/.bundled_manifest"]);
  expect(read).not.toHaveBeenCalledWith("skills/pdf/SKILL.md");
});

// Each refused case breaks one limit: 41 files of 400,000 are allowed by size and by count, so
// their sum of 16,400,000 is what fails.
test.each<[string, string[], number, boolean]>([
  ["a file of the full size", ["SOUL.md"], 400_000, true],
  ["a larger file", ["SOUL.md"], 400_001, false],
  ["too many files", Array.from({ length: 501 }, (_, at) => `memory/${at}.md`), 1, false],
  ["too much of all", Array.from({ length: 41 }, (_, at) => `memory/${at}.md`), 400_000, false],
])("before reading, looks at the size of %s", async (_, paths, size, isTaken) => {
  const read = jest.fn(() => "");
  const chosen = chooseAgentImportFiles(paths, read, { size: () => size, includeSecrets: true });
  if (isTaken) await chosen;
  else await expect(chosen).rejects.toThrow("The backup is too large.");
  // A refusal must come before the first read, while an accepted list is read once per path.
  expect(read).toHaveBeenCalledTimes(isTaken ? paths.length : 0);
});

test("instructions are combined under headings of their own", () => {
  const soul = {
    title: "SOUL.md",
    role: "persona" as const,
    content: "# SOUL.md - Who You Are\r\n\r\nBe kind.\n",
  };
  const agents = { title: "AGENTS.md", role: "working" as const, content: "Do X" };
  // The persona comes first although it was passed second, and its own title line gives way to the
  // shared heading.
  expect(combineImportedInstructions([agents, soul])).toBe(
    "# Persona\n\nBe kind.\n\n# Working instructions\n\nDo X",
  );
  // A single text gets no heading, as there is nothing to tell it apart from.
  expect(combineImportedInstructions([soul])).toBe("Be kind.");
});
