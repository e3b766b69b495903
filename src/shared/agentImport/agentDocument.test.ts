/*
 * Runs one long sample answer through the parser, then checks what counts as an agent document and
 * that awkward input is still parsed quickly. The expectations of the first test all hang on the
 * one sample, so a changed line there can move several of them.
 */
import { AGENT_IMPORT_PROMPT, isAgentDocument, parseAgentDocument } from "./agentDocument";

/**
 * The outer fence has four backticks, so the bash fence inside it stays content, and so do the
 * headings within that.
 */
const reply = `Here it is:

\`\`\`\`markdown
# NAME
Ada
the second

# Instructions
Be kind.
# Memory
Loose

## Work ##
Desk
## Work
Chair
## Memory
Old
## ?!
Odd
# Skills
Ignored
## weekly-report
**Description**: Use for weekly reports
Run:
\`\`\`bash
# Memory
## No topic
\`\`\`
## ${"a".repeat(81)}
Too long
## empty
# MEMORY
more
\`\`\`\`

Anything else?
`;

test("an assistant's answer is read from its heading to its closing fence", () => {
  const { instructions, memory, skills, skipped, suggestedName } = parseAgentDocument(reply);
  expect(suggestedName).toBe("Ada");
  expect(instructions).toEqual([
    {
      id: "instructions:Instructions",
      title: "Instructions",
      content: "Be kind.\n",
      role: "working",
      stock: false,
      mentions: [],
    },
  ]);
  // The topic "Memory" would get a path that differs from MEMORY.md only in case, so it becomes
  // memory-2.md. The second memory section continues the last topic, hence "more" in note.md.
  expect(memory.map(({ path, content }) => [path, content])).toEqual([
    ["MEMORY.md", "Loose\n"],
    ["work.md", "# Work\n\nDesk\n"],
    ["work-2.md", "# Work\n\nChair\n"],
    ["memory-2.md", "# Memory\n\nOld\n"],
    ["note.md", "# ?!\n\nOdd\nmore\n"],
  ]);
  expect(skills).toMatchObject([
    {
      id: "skills:weekly-report",
      description: "Use for weekly reports",
      content: expect.stringMatching(/\nRun:\n```bash\n# Memory\n## No topic\n```\n$/),
      warnings: ["runs_code"],
    },
  ]);
  // A name of 81 letters and a topic without text make no skill, but are reported.
  expect(skipped.map(({ path }) => path)).toEqual([`Skills/${"a".repeat(81)}`, "Skills/empty"]);
});

test.each([
  ["the prompt itself", AGENT_IMPORT_PROMPT, true],
  ["an empty section", "# Memory", true],
  ["a name alone", "# Name\nAda", false],
  ["other headings", "# Memory:\n## Skills", false],
])("%s is an agent document: %s", (_, text, isDocument) => {
  expect(isAgentDocument(text)).toBe(isDocument);
});

test("a sly document is read at once", () => {
  const started = process.cpuUsage();
  parseAgentDocument(`# Memory\n##${" ".repeat(50_000)}a${" #".repeat(25_000)} b`);
  parseAgentDocument(`# Memory${" ".repeat(50_000)}!\n\`\`\`${" ".repeat(90_000)}!\n# Memory`);
  parseAgentDocument(`# Memory\n${"## a\nb\n".repeat(14_000)}`);
  // cpuUsage counts microseconds, so this allows 2,000 milliseconds of processor time for all
  // three documents.
  expect(process.cpuUsage(started).user / 1_000).toBeLessThan(2_000);
});
