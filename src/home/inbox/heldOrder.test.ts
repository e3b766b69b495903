import { inHeldOrder } from "./heldOrder";
import type { InboxItem } from "./inboxItems";

const row = (id: string, unread = false) => ({ type: "bot", bot: { id, unread } }) as InboxItem;
const heading = (key: string) => ({ type: "heading", key, title: key }) as InboxItem;
const work = heading("work");

const shown = [row("a"), work, row("b"), row("c")];

test.each([
  ["news", [row("a"), work, row("c", true), row("b")], [row("a"), work, row("b"), row("c", true)]],
  ["a new chat", [row("a"), work, row("d"), row("b"), row("c")], "as they come"],
  ["a chat that has left", [row("a"), work, row("c")], "as they come"],
  [
    "a chat that was moved to another section",
    [row("c"), row("a"), work, row("b")],
    "as they come",
  ],
])("%s", (_, items, expected) => {
  expect(inHeldOrder(shown, items)).toEqual(expected === "as they come" ? items : expected);
});
