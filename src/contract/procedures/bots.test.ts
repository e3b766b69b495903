import { botSections, preferences } from "./bots";
import { agentSkills } from "./routines";

const target = "Provide exactly one of botId or groupId";

test.each([
  ["no preference", preferences.update, {}, "Nothing to update"],
  ["a time zone that is cleared", preferences.update, { timezone: null }, undefined],
  ["a section without a chat", botSections.create, { name: "Work" }, target],
  ["a section with a bot", botSections.create, { name: "Work", botId: "b" }, undefined],
  ["a skill of no name", agentSkills.get, { name: "  " }, "Provide skillId or name"],
  ["a skill by its name", agentSkills.get, { name: "tidy" }, undefined],
])("reads a request for %s", (_, procedure, input, message) => {
  const result = procedure["~orpc"].inputSchema?.safeParse(input);
  expect(result?.error?.issues[0]?.message).toBe(message);
});
