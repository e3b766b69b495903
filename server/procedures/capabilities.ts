/** What bots can use: written skills. */
import { ORPCError } from "@orpc/server";
import type { AgentSkill } from "@/contract/bots/agentSkills";
import { buildSkillMd, parseSkillMd } from "@/shared/skills/skillMd";
import { findSkillByName, renameRoutineSkillMentions } from "@/shared/skills/skillReferences";
import type { Account } from "../world/Account";
import { now } from "../world/records";
import { type SkillParts, skillRecord } from "../world/skills";
import { isAvailableIn } from "../world/tools";
import { type Handlers, OK } from "./caller";

interface SkillInput {
  content?: string | undefined;
  name?: string | undefined;
  description?: string | undefined;
  body?: string | undefined;
}

/** A whole document wins over single parts, and those over what the skill had. */
function partsOf(input: SkillInput, before?: AgentSkill): SkillParts {
  const text = input.content ?? before?.content;
  const parsed = text === undefined ? { name: "", description: "", body: "" } : parseSkillMd(text);
  if ("error" in parsed) throw new ORPCError("BAD_REQUEST", { message: parsed.error });
  if (input.content !== undefined) return parsed;
  const { name = parsed.name, description = parsed.description, body = parsed.body } = input;
  return { ...parsed, name, description, body };
}

function skillOf(account: Account, skillId: string): AgentSkill {
  const skill = account.skills.get(skillId);
  if (!skill) throw new ORPCError("NOT_FOUND", { message: "Skill not found" });
  return skill;
}

function ownSkill(account: Account, skillId: string): AgentSkill {
  const skill = skillOf(account, skillId);
  if (!skill.readOnly) return skill;
  throw new ORPCError("FORBIDDEN", { message: "Builtin and plugin skills are read-only." });
}

function refuseTakenName(account: Account, name: string, own?: AgentSkill) {
  const others = [...account.skills.values()].filter((skill) => skill !== own);
  if (!findSkillByName(others, name)) return;
  throw new ORPCError("CONFLICT", { message: "A skill with that name already exists." });
}

/** Routines go on with a skill that has got another name. */
function renameInRoutines(account: Account, from: string, to: string) {
  if (from === to) return;
  const renames = new Map([[from, to]]);
  for (const space of account.spaces.values()) {
    for (const routine of space.routines.values()) {
      routine.prompt = renameRoutineSkillMentions(routine.prompt, renames);
    }
  }
}

export const capabilityProcedures: Handlers = {
  "agentSkills/list": (_, { account, space }) =>
    [...account.skills.values()].filter((skill) => isAvailableIn(space, skill)),
  "agentSkills/get": ({ skillId, name = "" }, { account }) => {
    const skill = findSkillByName([...account.skills.values()], name);
    return skillId || !skill ? skillOf(account, skillId ?? "") : skill;
  },
  "agentSkills/create": (input, { account }) => {
    const skill = skillRecord(partsOf(input), "user");
    refuseTakenName(account, skill.name);
    account.skills.set(skill.id, skill);
    return skill;
  },
  "agentSkills/update": ({ skillId, ...input }, { account }) => {
    const skill = ownSkill(account, skillId);
    const parts = partsOf(input, skill);
    const { name, description } = parts;
    refuseTakenName(account, name, skill);
    const content = buildSkillMd(parts);
    renameInRoutines(account, skill.name, name);
    return Object.assign(skill, { name, description, content, updatedAt: now() });
  },
  "agentSkills/remove": ({ skillId }, { account }) => {
    account.skills.delete(ownSkill(account, skillId).id);
    return OK;
  },
};
