import { readableInbox } from "./readableInbox";

const bot = { id: "b", name: "Nora", preview: "Hello" };
const group = { id: "g", name: "Team", preview: "", members: [{ botId: "b" }] };
const lists = { bots: [bot], groups: [group], botSections: [{ id: "s" }] };

test("a chat that can't be listed is left out, and nothing else", () => {
  const spoilt = {
    bots: [null, { ...bot, preview: null }, { ...bot, id: undefined }, bot],
    groups: [
      { ...group, members: null },
      { ...group, members: [null, { botId: "b" }] },
    ],
    botSections: [{ name: "Work" }, { id: "s" }],
    externalConversations: null,
  };
  const whole = { ...lists, externalConversations: [] };
  expect(
    readableInbox({ current: { id: "1", ...spoilt }, spaces: [null, { id: "1", ...spoilt }] }),
  ).toEqual({ current: { id: "1", ...whole }, spaces: [{ id: "1", ...whole }] });
});
