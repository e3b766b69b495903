/** Written skills (a SKILL.md each), and everything of the account that can be kept to some spaces. */
import { z } from "zod";
import { Id, SpaceAvailabilitySchema } from "../base/records";
import { text } from "../base/text";

export const AgentSkillSourceSchema = z.enum(["user", "builtin", "plugin"]);

export const AvailabilityKindSchema = z.enum(["skill", "mcpServer", "install"]);

export const AccountItemSchema = z.object({
  kind: AvailabilityKindSchema,
  id: Id,
  name: z.string(),
  availability: SpaceAvailabilitySchema,
});
export type AccountItem = z.infer<typeof AccountItemSchema>;

export const AgentSkillSchema = z.object({
  id: Id,
  name: z.string(),
  description: z.string(),
  /** The whole SKILL.md. */
  content: z.string(),
  source: AgentSkillSourceSchema,
  readOnly: z.boolean(),
  availability: SpaceAvailabilitySchema.optional(),
  createdAt: z.string(),
  updatedAt: z.string(),
});
export type AgentSkill = z.infer<typeof AgentSkillSchema>;

/**
 * Derived by omission: a field added to AgentSkillSchema also appears in catalog entries unless it
 * is listed here.
 */
export const AgentSkillCatalogEntrySchema = AgentSkillSchema.omit({
  content: true,
  createdAt: true,
  updatedAt: true,
});
export type AgentSkillCatalogEntry = z.infer<typeof AgentSkillCatalogEntrySchema>;

export const AgentSkillNameSchema = text({ min: 1, max: 80 });

/** Either the whole SKILL.md, or the parts from which the service writes one. */
const SkillText = z
  .object({
    content: text({ min: 1, max: 100_000 }),
    name: AgentSkillNameSchema,
    description: text({ min: 1, max: 2000 }),
    body: text({ max: 100_000 }),
  })
  .partial();

/**
 * The check returns trimmed text, and zod takes a truthy result as a pass. A content of " " trims
 * to "", which is falsy, so the decision falls to name and description, and both need more than
 * blanks. A body alone is refused.
 */
export const CreateAgentSkillInput = SkillText.refine(
  (skill) => skill.content?.trim() || (skill.name?.trim() && skill.description?.trim()),
  {
    path: ["content"],
    error: "Provide content (SKILL.md) or name + description (+ optional body)",
  },
);

/**
 * skillId joins after partial(), so it stays required, and it is set aside before the check
 * because it would count as a change itself. Comparing with undefined lets { skillId: "s", body:
 * "" } empty the body, while { skillId: "s" } leaves no values and is refused.
 */
export const UpdateAgentSkillInput = SkillText.extend({ skillId: Id }).refine(
  ({ skillId, ...changes }) => Object.values(changes).some((change) => change !== undefined),
  { path: ["content"], error: "Provide at least one field to update" },
);
