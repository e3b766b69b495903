/** What a skill says it needs before it can run, in the ways that the agent tools write it. */
import { type ConfigTree, filledText, isText, isTree, listOf, treeOf } from "./config/configTree";
import { parseYaml } from "./config/yamlText";

export interface SkillRequirements {
  /** Programs, variables, settings and tools, in the order in which they are named. */
  names: string[];
  /** The skill runs only on systems that a bot's computer is not. */
  otherPlatform: boolean;
}

/** Far more than any front matter has. An import can bring hundreds of them. */
const MAX_TOKENS = 2_000;

/** From a SKILL.md with plain line feeds. */
export const readRequirements = (skillMd: string): SkillRequirements =>
  skillRequirements(frontMatterTree(skillMd));

export function skillRequirements(frontMatter: ConfigTree): SkillRequirements {
  const metadata = treeOf(frontMatter.metadata);
  const openClaw = treeOf(metadata.openclaw);
  const requires = treeOf(openClaw.requires);
  const names = [
    requires.bins,
    requires.anyBins,
    requires.env,
    requires.config,
    treeOf(frontMatter.prerequisites).commands,
    frontMatter.required_environment_variables,
    treeOf(metadata.hermes).requires_toolsets,
  ].flatMap(namesIn);
  const platforms = [openClaw.os, frontMatter.os, frontMatter.platforms];
  return {
    names: [...new Set(names.map((name) => name.trim()).filter((name) => name !== ""))],
    otherPlatform: platforms.some(excludesLinux),
  };
}

function frontMatterTree(skillMd: string): ConfigTree {
  const end = skillMd.indexOf("\n---", "---\n".length);
  if (!skillMd.startsWith("---\n") || end === -1) return {};
  try {
    return treeOf(parseYaml(skillMd.slice("---\n".length, end), MAX_TOKENS));
  } catch {
    return {};
  }
}

function namesIn(value: unknown): string[] {
  if (isTree(value)) return Object.keys(value);
  if (isText(value)) return [value];
  return listOf(value).flatMap((item) => filledText(isTree(item) ? item.name : item) ?? []);
}

function excludesLinux(value: unknown): boolean {
  const systems = listOf(value);
  return (
    systems.length > 0 && !systems.some((name) => isText(name) && name.toLowerCase() === "linux")
  );
}
