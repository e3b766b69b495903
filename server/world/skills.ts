/** The skills that every account has from the start. */
import type { AgentSkill } from "@/contract/bots/agentSkills";
import { buildSkillMd } from "@/shared/skills/skillMd";
import { newId, now } from "./records";

/**
 * Defines the built-in skills as plain parts and turns parts into full records, for these and for
 * skills from other sources alike. The record's content is built from the same parts as its name
 * and description, so they agree at the start.
 */
const BUILTIN = [
  {
    name: "Weekly review",
    description: "Looks back on the week and picks three things for the next one.",
    body: "1. Read the week's notes.\n2. Name what went well.\n3. Pick three things for next week.",
  },
  {
    name: "Meeting notes",
    description: "Turns a rough record into decisions, owners and dates.",
    body: "List the decisions first. Give each open point an owner and a date.",
  },
];

export const BUILTIN_NAMES: ReadonlySet<string> = new Set(BUILTIN.map(({ name }) => name));

export type SkillParts = Parameters<typeof buildSkillMd>[0];

export function skillRecord(parts: SkillParts, source: AgentSkill["source"]): AgentSkill {
  const { name, description } = parts;
  const times = { createdAt: now(), updatedAt: now() };
  // Only skills whose source is "user" may be edited.
  const readOnly = source !== "user";
  return {
    id: newId(),
    name,
    description,
    content: buildSkillMd(parts),
    source,
    readOnly,
    ...times,
  };
}

/**
 * Each call makes new records with new ids, so a caller that needs stable ids has to keep the
 * result.
 */
export const builtinSkills = () => BUILTIN.map((skill) => skillRecord(skill, "builtin"));
