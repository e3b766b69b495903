/*
 * Runs inputs through the create and update schemas and compares the first issue with the expected
 * one, or with undefined where the input has to pass.
 */
import { CreateAgentSkillInput, UpdateAgentSkillInput } from "./agentSkills";

const unwritten = "Provide content (SKILL.md) or name + description (+ optional body)";
const named = { name: "tidy", description: "Tidies up" };

test.each([
  ["a whole document", CreateAgentSkillInput, { content: "# Tidy" }, undefined],
  ["a name and a description", CreateAgentSkillInput, named, undefined],
  ["both, beside a blank document", CreateAgentSkillInput, { ...named, content: " " }, undefined],
  ["a blank document", CreateAgentSkillInput, { content: " " }, unwritten],
  ["a blank description", CreateAgentSkillInput, { ...named, description: " " }, unwritten],
  ["a change that empties the body", UpdateAgentSkillInput, { skillId: "s", body: "" }, undefined],
  ["no change", UpdateAgentSkillInput, { skillId: "s" }, "Provide at least one field to update"],
])("a skill of %s", (_, schema, input, message) => {
  // An undefined message makes the expected issue undefined, which is also what error?.issues[0]
  // gives after a successful parse, so one assertion covers both outcomes.
  const issue = message && expect.objectContaining({ path: ["content"], message });
  expect(schema.safeParse(input).error?.issues[0]).toEqual(issue);
});
