import { chatSettingsRoute, chatTitleOf, chatTitleRoute, publishChatTitle } from "./chatTitle";

test("a chat that takes its title back late leaves the newer one", () => {
  const newer = {
    name: "Newer",
    composing: false,
    opens: null,
    openBotActions() {},
    restore() {},
    isRestoring: false,
  };
  const takeBackOlder = publishChatTitle("thread-1", { ...newer, name: "Older" });
  const takeBackNewer = publishChatTitle("thread-1", newer);
  takeBackOlder();
  expect(chatTitleOf("thread-1")).toBe(newer);
  takeBackNewer();
  expect(chatTitleOf("thread-1")).toBeUndefined();
});

test.each([
  ["a bot", { botId: "b" }, "/bot-profile", "/bot-settings"],
  ["a group with a bot", { groupId: "g", botId: "b" }, "/group-settings", "/group-settings"],
  ["an archived bot", { botId: "b", readOnly: true }, undefined, undefined],
  ["nobody", {}, undefined, undefined],
])("the title and the settings of a chat with %s", (_, chat, profile, settings) => {
  expect(chatTitleRoute(chat)?.pathname).toBe(profile);
  expect(chatSettingsRoute(chat)?.pathname).toBe(settings);
});
