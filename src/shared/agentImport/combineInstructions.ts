/** Makes one text of the instructions that the user has chosen from an import. */
import type { AgentImportPlan } from "@/contract/bots/agentImport";

type Instruction = Pick<AgentImportPlan["instructions"][number], "title" | "content" | "role">;

export const IMPORTED_INSTRUCTION_HEADINGS = {
  persona: "Persona",
  working: "Working instructions",
} as const;

/** Headings are needed only where both kinds are there to be told apart. */
export function combineImportedInstructions(instructions: readonly Instruction[]): string {
  const textOf = (role: Instruction["role"]) =>
    instructions
      .filter((item) => item.role === role)
      .map(withoutOwnTitle)
      .filter((text) => text !== "")
      .join("\n\n");
  const persona = textOf("persona");
  const working = textOf("working");
  if (!persona || !working) return persona || working;
  const headings = IMPORTED_INSTRUCTION_HEADINGS;
  return [`# ${headings.persona}`, persona, `# ${headings.working}`, working].join("\n\n");
}

/** A first heading that repeats the file's name says nothing in the combined text. */
function withoutOwnTitle({ title, content }: Instruction): string {
  const text = content.replace(/\r\n?/g, "\n").trim();
  const lineEnd = text.indexOf("\n");
  const firstLine = lineEnd === -1 ? text : text.slice(0, lineEnd);
  const heading = /^#\s/.test(firstLine) ? firstLine.slice(1).trimStart() : undefined;
  const name = title.slice(title.lastIndexOf("/") + 1);
  return heading?.startsWith(name) ? text.slice(firstLine.length).trim() : text;
}
