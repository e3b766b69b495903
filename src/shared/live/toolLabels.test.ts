import { humanizeToolName, localizeStepLabel, toolLabel } from "./toolLabels";

test.each([
  ["web_search", "en-US", "Search the web"],
  ["web_search", "de-DE", "Pesquisar na web"],
  ["web_search", undefined, "Pesquisar na web"],
  ["my_tool", " EN_gb ", "Use a tool"],
  ["constructor", "en", "Use a tool"],
])("%s is called for %s", (name, locale, label) => {
  expect(toolLabel(name, locale)).toBe(label);
});

test.each([
  ["a label in the other language", "Pesquisar na web", "Search the web"],
  ["a tool's name", "web_search", "Search the web"],
  ["a tool's name in words", "Web search", "Search the web"],
  ["an unknown tool", "custom_tool", "Use a tool"],
  ["the label of all other tools", "Usar uma ferramenta", "Use a tool"],
  ["something else", "Thinking", "Thinking"],
])("a stored step with %s is read in English", (_, stored, label) => {
  expect(localizeStepLabel(stored, "en")).toBe(label);
});

test("names are made readable", () => {
  expect(["SEND_DAILY_REPORT", " read_file ", "__"].map(humanizeToolName)).toEqual([
    "Send daily report",
    "Read file",
    "__",
  ]);
});
