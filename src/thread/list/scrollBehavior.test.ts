import { latestThreadRowKey, ThreadScrollBehavior } from "./scrollBehavior";

const ATTACHED = { detached: false, unread: false };
const DETACHED = { detached: true, unread: false };
const DETACHED_UNREAD = { detached: true, unread: true };

/** What happens to a chat of a screen's height and ten screens of messages, with "m1" the newest. */
function openChat() {
  const chat = new ThreadScrollBehavior();
  chat.onLayout(600);
  chat.onContentSizeChanged(6_000);
  chat.onContentChanged(false, latestThreadRowKey("m1"));
  return chat;
}
type Chat = ThreadScrollBehavior;
const scroll = (distance: number) => (chat: Chat) => {
  chat.onUserDragStart();
  chat.onUserScroll(distance);
  chat.onUserDragEnd();
  return chat.onUserMomentumEnd();
};
const arrives =
  (id: string, own = false) =>
  (chat: Chat) =>
    chat.onContentChanged(false, latestThreadRowKey(id, [], own));
const waits =
  (nonces: string[], id = "m1") =>
  (chat: Chat) =>
    chat.onContentChanged(false, latestThreadRowKey(id, nonces));
const drag = (distance: number) => (chat: Chat) => {
  chat.onUserDragStart();
  return chat.onUserScroll(distance) && null;
};
const rest = (chat: Chat) => {
  chat.onUserDragEnd();
  return chat.onUserMomentumEnd();
};
const send = (chat: Chat) => chat.onOwnSend();
const footer = (chat: Chat) => chat.onLayout();

/** Each step, and where the list goes for it. */
type Steps = [(chat: Chat) => unknown, "jump" | "smooth" | null][];

// biome-ignore format: one case a line
test.each<[string, Steps, object]>([
  ["80 points back is still there", [[scroll(80), null], [arrives("m2"), "smooth"]], ATTACHED],
  ["81 points back is not", [[scroll(81), null]], DETACHED],
  ["a message leaves a reader alone", [[scroll(900), null], [arrives("m2"), null]], DETACHED_UNREAD],
  ["coming back reads it", [[scroll(900), null], [arrives("m2"), null], [scroll(10), null]], ATTACHED],
  ["a message during a drag waits for its end", [[drag(20), null], [arrives("m2"), null], [rest, "smooth"]], ATTACHED],
  ["unless the drag leads away", [[drag(20), null], [arrives("m2"), null], [drag(300), null], [rest, null]], DETACHED_UNREAD],
  ["an own message is shown from afar at once", [[scroll(900), null], [send, "jump"]], ATTACHED],
  ["and followed until it has arrived", [[send, "smooth"], [waits(["n1"]), "smooth"], [arrives("m2", true), "smooth"], [scroll(900), null]], DETACHED],
  ["a drag ends the following", [[send, "smooth"], [drag(900), null], [waits(["n1"]), null]], DETACHED],
  ["an unsent message that is deleted moves nothing", [[waits(["n1"]), "smooth"], [waits([]), null]], ATTACHED],
  ["a growing footer keeps the end in view", [[footer, "jump"]], ATTACHED],
  ["but not for a reader", [[scroll(900), null], [footer, null]], DETACHED],
  ["the same newest message again is no news", [[arrives("m1"), null]], ATTACHED],
])("%s", (_, steps, state) => {
  const chat = openChat();
  const went = steps.map(([step]) => step(chat));
  expect(went).toEqual(steps.map(([, expected]) => expected));
  expect(chat.state).toEqual(state);
});

test("the first messages are simply there, whichever comes first, they or the list", () => {
  const messagesFirst = new ThreadScrollBehavior();
  expect(arrives("m1")(messagesFirst)).toBeNull();
  expect(messagesFirst.onLayout(600)).toBe("jump");
  const listFirst = new ThreadScrollBehavior();
  expect(listFirst.onLayout(600)).toBeNull();
  expect(arrives("m9")(listFirst)).toBe("jump");
});

test("a list that shrinks under a reader takes them along", () => {
  const chat = openChat();
  scroll(900)(chat);
  expect(chat.onContentSizeChanged(640)).toEqual(ATTACHED);
});

test("content that is held back is forgotten until it counts", () => {
  const chat = openChat();
  expect(chat.onContentChanged(true, latestThreadRowKey("m2"))).toBeNull();
  expect(arrives("m2")(chat)).toBe("smooth");
});
