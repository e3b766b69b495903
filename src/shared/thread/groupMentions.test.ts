import {
  inferHandoffTargetBotId,
  inferHandoffTargetName,
  resolveGroupTargetBotIds,
} from "./groupMentions";

const members = ["Ann", "Ann Lee", "Ann-Marie", "C++"].map((name) => ({ id: name, name }));

test.each([
  ["hello", ["Ann"]],
  ["@ann lee, please", ["Ann Lee"]],
  ["(@Ann-Marie)", ["Ann-Marie"]],
  ["mail me@Ann.example", ["Ann"]],
  ["@C++ and @ann", ["C++", "Ann"]],
  ["@Everyone!", ["Ann", "Ann Lee", "Ann-Marie", "C++"]],
])("%s is for %j", (text, botIds) => {
  expect(resolveGroupTargetBotIds({ members, text })).toEqual(botIds);
});

test("explicit mentions come first, strangers don't count", () => {
  const explicitMentions = ["gone", "C++"];
  expect(resolveGroupTargetBotIds({ members, explicitMentions, text: "@Ann" })).toEqual([
    "C++",
    "Ann",
  ]);
});

test.each([
  ["hand off to Scout", "Scout"],
  ["Hand it to @scout-2.", "scout-2"],
  ["@Scout take this", "Scout"],
  ["hand this off to Scout", undefined],
  ["handed to Scout", undefined],
])("%s names %s", (text, name) => {
  expect(inferHandoffTargetName(text)).toBe(name);
});

test("a name after “to” wins over a mention", () => {
  const bots = [
    { id: "1", name: "Milo" },
    { id: "2", name: "Scout" },
  ];
  expect(inferHandoffTargetBotId("@Milo, give this to Scout", bots)).toBe("2");
});
