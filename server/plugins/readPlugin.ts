/** Reads plugins from their folders, anew each time, as a service would read a repository. */
import { createHash } from "node:crypto";
import { readdir, readFile } from "node:fs/promises";
import { join } from "node:path";
import type { PluginPreview } from "@/contract/integrations/pluginPreview";
import { parseSkillMd } from "@/shared/skills/skillMd";
import { BUILTIN_NAMES } from "../world/skills";

const FOLDERS = "server/plugins/folders";
const REPOSITORIES = "https://github.com/tuvi-examples/";

export const sourceOf = (folder: string) => REPOSITORIES + folder;

export interface Manifest {
  name: string;
  displayName: string;
  description?: string;
  category?: string;
  domains?: string[];
  keywords?: string[];
}

export interface PluginSkill {
  name: string;
  description: string;
  content: string;
}

export interface Plugin {
  manifest: Manifest;
  preview: PluginPreview;
  skills: PluginSkill[];
}

export const pluginFolders = () => readdir(FOLDERS);

/** Nothing for a source that is no plugin. `origin` is where this process plays its tool servers. */
export async function readPlugin(source: string, origin: string): Promise<Plugin | undefined> {
  const folder = source.startsWith(REPOSITORIES) ? source.slice(REPOSITORIES.length) : "";
  if (!/^[\w-]+$/.test(folder)) return undefined;
  const files = await filesIn(join(FOLDERS, folder)).catch(() => []);
  const text = (name: string) => files.find((file) => file.name === name)?.text;
  const manifest: Manifest | undefined = JSON.parse(text("plugin.json") ?? "null") ?? undefined;
  if (!manifest) return undefined;

  const skipped: PluginPreview["skipped"] = [];
  const skip = (kind: (typeof skipped)[number]["kind"], name: string) =>
    void skipped.push({ kind, name, reason: "Not supported" });
  const skills = files.flatMap(({ name, text: content }) => {
    if (!name.endsWith("/SKILL.md")) return [];
    const parsed = parseSkillMd(content);
    if (!("error" in parsed)) return [{ ...parsed, content }];
    skip("skill_invalid", name.split("/").at(-2) ?? name);
    return [];
  });
  const named = JSON.parse(text(".mcp.json") ?? "{}").mcpServers ?? {};
  const mcpServers = Object.entries<{ url?: string }>(named).flatMap(([name, { url }]) => {
    if (!url) {
      skip("mcp_stdio", name);
      return [];
    }
    const endpoint = url.replace("{origin}", origin);
    return [{ name, transport: "streamable_http" as const, endpoint, staticHeaderKeys: [] }];
  });
  for (const { name } of files) if (name.startsWith("hooks/")) skip("editor_only", name);

  const hash = createHash("sha256");
  for (const file of files) hash.update(`${file.name}\0${file.text}\0`);
  const digest = hash.digest("hex");
  const preview: PluginPreview = {
    format: "agent-plugins",
    name: manifest.displayName,
    version: "1.0.0",
    description: manifest.description ?? "",
    author: null,
    homepage: null,
    repository: source,
    license: "MIT",
    keywords: manifest.keywords ?? [],
    resolvedSha: digest.slice(0, 40),
    installedSource: source,
    digest: `sha256:${digest}`,
    skills: skills
      .filter(({ name }) => !BUILTIN_NAMES.has(name))
      .map(({ name, description }) => ({ name, description })),
    mcpServers,
    skipped,
    builtinNames: skills.map(({ name }) => name).filter((name) => BUILTIN_NAMES.has(name)),
  };
  return { manifest, preview, skills: skills.filter(({ name }) => !BUILTIN_NAMES.has(name)) };
}

async function filesIn(root: string) {
  const entries = await readdir(root, { recursive: true, withFileTypes: true });
  const names = entries
    .filter((entry) => entry.isFile())
    .map((entry) => join(entry.parentPath, entry.name));
  return Promise.all(
    names.sort().map(async (path) => ({
      name: path.slice(root.length + 1),
      text: await readFile(path, "utf8"),
    })),
  );
}
