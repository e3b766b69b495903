import { accountDisplay, displayName, shouldShowBotSenderName } from "./displayName";

test.each([
  ["  Ada  ", "Ada"],
  ["Élodie 2", "Élodie 2"],
  ["____", "Bot"],
  ["MyVeryLongAgentName2024", "MyVeryLongAgentName2024"],
  ["ResearchAssistantBeta2", "ResearchAssistantBeta2"],
  ["AbCdEfGhIjKlMnOpQrSt12", "AbCdEfGhIjKlMnOpQrSt12"],
  ["research_assistant_v2", "research_assistant_v2"],
  ["abcdefghijklmnopqrstuvwx", "abcdefghijklmnopqrstuvwx"],
  [undefined, "Bot"],
  ["", "Bot"],
  ["🤖", "Bot"],
  ["__system__", "Bot"],
  ["3F2504E0-4f89-41d3-9a0c-0305e82c3301", "Bot"],
  ["clh3x9k2p0000abcdefghijkl", "Bot"],
  ["abcdefghijklmnopqrstuvw1", "Bot"],
  ["ResearchAssistantV2Beta", "Bot"],
])("the name %j shows as %j", (name, shown) => {
  expect(displayName(name, "Bot")).toBe(shown);
});

test.each([
  ["a name", { name: "Ada", email: "a@x.example", image: "pic" }, "Ada", "A", "pic"],
  [
    "a name that repeats the address",
    { name: "ADA", email: "ada@x.example" },
    "ada@x.example",
    "A",
  ],
  ["nothing at all", {}, "You", "Y"],
  ["only signs before the letter", { name: "#ß" }, "#ß", "SS"],
])("an account with %s", (_, account, label, initial, image: string | null = null) => {
  expect(accountDisplay(account, "You")).toEqual({ label, initial, image });
});

test.each([
  ["one bot", false, ["a", undefined, "a"], false],
  ["a second bot", false, ["a", "b"], true],
  ["a group", true, [], true],
])("senders are named with %s: %s", (_, isGroup, speakerBotIds, shown) => {
  expect(shouldShowBotSenderName({ isGroup, speakerBotIds })).toBe(shown);
});
