import type { Bot } from "@/contract/bots/bots";
import { setCachedApiBase } from "../server/apiBase";
import {
  addToSearchInbox,
  getSearchInbox,
  type InboxSpace,
  removeFromSearchInbox,
  searchInboxSession,
  setSearchInbox,
  subscribeSearchInbox,
} from "./inboxSnapshot";

const bot = (id: string, spaceId: string) => ({ id, spaceId }) as Bot;
const space = (id: string, bots: Bot[] = [], isDefault = false) =>
  ({ id, isDefault, bots, groups: [] }) as unknown as InboxSpace;
const chats = () => getSearchInbox().map(({ id, bots }) => [id, ...bots.map((each) => each.id)]);
const add = (chat: Bot) => addToSearchInbox({ kind: "bot", chat });

beforeEach(() => {
  setCachedApiBase("https://a.example");
  setSearchInbox([]);
  setSearchInbox([space("a", [bot("nora", "a")], true), space("b")]);
});

test("a new bot stands in its space until the server lists it", () => {
  add(bot("milo", "b"));
  expect(chats()).toEqual([
    ["a", "nora"],
    ["b", "milo"],
  ]);
  setSearchInbox([space("a", [], true), space("b")]);
  expect(chats()).toEqual([["a"], ["b", "milo"]]);
  setSearchInbox([space("a", [], true), space("b", [bot("milo", "b")])]);
  setSearchInbox([space("a", [], true), space("b")]);
  expect(chats()).toEqual([["a"], ["b"]]);
});

test("a bot of an unknown space goes to the default one, and leaves with a space that is gone", () => {
  add(bot("milo", "c"));
  expect(chats()).toEqual([["a", "nora", "milo"], ["b"]]);
  setSearchInbox([space("a", [], true)]);
  expect(chats()).toEqual([["a"]]);
});

test("nothing of one server shows in another", () => {
  const isSameSession = searchInboxSession();
  setCachedApiBase("https://b.example");
  expect(getSearchInbox()).toEqual([]);
  setSearchInbox([space("a")]);
  addToSearchInbox({ kind: "bot", chat: bot("milo", "a") }, isSameSession);
  expect(chats()).toEqual([["a"]]);
});

test("removing what isn't there tells nobody", () => {
  const listener = jest.fn();
  const stop = subscribeSearchInbox(listener);
  const before = getSearchInbox();
  removeFromSearchInbox("milo");
  expect(getSearchInbox()).toBe(before);
  expect(listener).not.toHaveBeenCalled();
  removeFromSearchInbox("nora");
  expect(chats()).toEqual([["a"], ["b"]]);
  stop();
});
