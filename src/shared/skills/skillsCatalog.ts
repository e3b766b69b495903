/** What a bot is told about the skills it can read, and small rules on lists of skills. */
import type { AgentSkill } from "@/contract/bots/agentSkills";

type CatalogSkill = Pick<AgentSkill, "name" | "description">;

/**
 * Skills beyond this number are left out of the instruction without a note, so the order of the
 * list decides which ones are told.
 */
const CATALOG_MAX_SKILLS = 50;

/**
 * Any source other than `user` counts as read-only, including one added later.
 */
export const isSkillReadOnly = (source: AgentSkill["source"]): boolean => source !== "user";

export const skillCatalogLine = (skill: CatalogSkill): string =>
  `- ${skill.name}: ${skill.description}`;

export function formatSkillsCatalogInstruction(
  skills: readonly CatalogSkill[],
): string | undefined {
  // An empty list gives no instruction at all, rather than a heading with nothing below it.
  if (skills.length === 0) return undefined;
  return [
    "Available Claude Agent Skills (SKILL.md recipes shared across assistants; generic how-tos, not account-specific routines). The Pi runtime already understands this format; we persist and inject them:",
    ...skills.slice(0, CATALOG_MAX_SKILLS).map(skillCatalogLine),
    "When a skill matches the user's request, call skill_read for that name and follow it immediately. Prefer matching skills over improvising multi-step recipes.",
    "Users can force a skill with /Name in the composer. Routines may mention a skill as @Name — that loads the skill at fire time.",
    "Create a skill with skill_create when a multi-step task is worth repeating (or when asked). After creating one, mention /Name so the user can open it.",
    "Only skill_update / skill_delete user-created skills (not builtin or plugin).",
  ].join("\n");
}

/** Of two skills with one name, the one from the second list stays. */
export function mergeBuiltinSkills<Skill extends Pick<AgentSkill, "name">>(
  first: readonly Skill[],
  second: readonly Skill[],
): Skill[] {
  // Ignores letter case and outer blanks, so `Pdf ` and `pdf` clash.
  const nameKey = (skill: Skill) => skill.name.trim().toLowerCase();
  // Blank names are not taken; otherwise one unnamed skill in the second list would drop the
  // unnamed ones in the first.
  const taken = new Set(second.map(nameKey).filter((name) => name !== ""));
  // What remains of the first list comes before the second. Duplicates within one list are kept.
  return [...first.filter((skill) => !taken.has(nameKey(skill))), ...second];
}
