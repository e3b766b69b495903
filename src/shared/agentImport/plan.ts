/** Turns uploaded files into the plan that the user looks through before a bot is made of them. */
import type { AgentImportPlan } from "@/contract/bots/agentImport";
import { isAgentDocument, parseAgentDocument } from "./agentDocument";
import { looksLikeCredential } from "./config/credentials";
import { isAgentImportCandidate, isConfigFile, readAgentImportFolder } from "./folder";
import { freeName, renameSkillMd } from "./freeNames";
import { parseHermes } from "./hermes";
import type { HomeFile, ParsedAgent, SkillSideFiles } from "./items";
import { parseOpenClaw } from "./openClaw";

export const AGENT_IMPORT_NOT_FOUND = "No OpenClaw, Hermes or agent document found.";

export function parseAgentImport(
  files: readonly HomeFile[],
  sideFiles: SkillSideFiles = {},
): AgentImportPlan | { error: string } {
  const [file, ...others] = files;
  // A lone file is tried as a document unless its path looks like part of a home, so
  // "agent/SOUL.md" goes on to the folder reading whatever its content.
  if (file && others.length === 0 && !isHomeFile(file.path) && isAgentDocument(file.content)) {
    return planOf("document", parseAgentDocument(file.content));
  }
  const folder = readAgentImportFolder(files, { includeSecrets: false });
  if (!folder) return { error: AGENT_IMPORT_NOT_FOUND };
  // From here on the paths are relative to the agent's home, as both parsers expect.
  const homeFiles = [...folder.files].map(([path, content]) => ({ path, content }));
  const agent =
    folder.source === "hermes"
      ? parseHermes(homeFiles, sideFiles)
      : parseOpenClaw(homeFiles, folder.root, sideFiles);
  // Skipped entries don't count: a home that yields nothing else is reported as not found.
  const hasItems = [agent.instructions, agent.memory, agent.skills].some(
    ({ length }) => length > 0,
  );
  return hasItems ? planOf(folder.source, agent) : { error: AGENT_IMPORT_NOT_FOUND };
}

/** Gives memories and skills names that neither the space nor the plan itself has taken. */
export function resolveAgentImportNames(
  plan: AgentImportPlan,
  inUse: { spaceMemoryPaths: readonly string[]; skillNames: readonly string[] },
): AgentImportPlan {
  // freeName adds each name it gives to these sets, so later items also avoid the names of earlier
  // ones. They are built anew on each call, which keeps one pass from affecting the next.
  const paths = new Set(inUse.spaceMemoryPaths.map((path) => path.toLowerCase()));
  const names = new Set(inUse.skillNames.map((name) => name.trim().toLowerCase()));
  return {
    ...plan,
    memory: plan.memory.map((item) => ({ ...item, spacePath: freeName(item.path, paths, ".md") })),
    skills: plan.skills.map((item) => {
      // Starts from `title`, which stays as it was read, so resolving again can also return
      // "pdf-2" to "pdf" once that name is free.
      const name = freeName(item.title, names);
      // `content` already carries this name, so the text needs no rewriting.
      if (name === item.name) return item;
      return { ...item, name, content: renameSkillMd(item.content, name) };
    }),
  };
}

/** Whether the path, or its end, is one that an agent's home has. */
function isHomeFile(path: string): boolean {
  const segments = path.split("/");
  // "backup/memory/a.md" gives itself, "memory/a.md" and "a.md", so the folders above the home
  // don't matter.
  const ends = segments.map((_, at) => segments.slice(at).join("/"));
  // Settings files are left out, so a lone one may still be tried as a document.
  return ends.some((end) => isAgentImportCandidate(end) && !isConfigFile(end));
}

function planOf(source: AgentImportPlan["source"], agent: ParsedAgent): AgentImportPlan {
  const plan = {
    source,
    ...agent,
    instructions: agent.instructions.map(withKeyFlag),
    memory: agent.memory.map(withKeyFlag),
    skills: agent.skills.map(withKeyFlag),
    model: null,
    mcpServers: [],
    routines: [],
    apiKeys: [],
  };
  // With nothing in use yet, this frees the names against each other: two skills called "pdf"
  // become "pdf" and "pdf-2".
  return resolveAgentImportNames(plan, { spaceMemoryPaths: [], skillNames: [] });
}

/**
 * Leaves `containsKey` out instead of setting it to false, and looks at title and description too,
 * since a key may stand there as well.
 */
function withKeyFlag<Item extends { title: string; content: string; description?: string }>(
  item: Item,
): Item & { containsKey?: boolean } {
  const texts = [item.content, item.title, item.description ?? ""];
  return texts.some(looksLikeCredential) ? { ...item, containsKey: true } : item;
}
