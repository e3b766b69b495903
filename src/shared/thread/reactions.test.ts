import type { ThreadMessage } from "@/contract/thread/messagesAndEvents";
import { projectMessageReactions } from "./reactions";
import { previewMessageText, replyLabel, replyMetadata } from "./replyPreview";

const reply = (id: string, text: string, to?: string) =>
  ({ id, role: "user", blocks: [{ kind: "text", text }], replyToMessageId: to }) as ThreadMessage;

test("reactions become counts on their message, and strays stay messages", () => {
  const list = [
    reply("m1", "Hello"),
    reply("r1", "🎉", "m1"),
    reply("r2", "👍", "m1"),
    reply("r3", "🎉", "m1"),
    reply("to a reaction", "👍", "r1"),
    reply("to nothing", "👍", "gone"),
    reply("to itself", "👍", "to itself"),
    reply("no variation selector", "❤", "m1"),
  ];
  const { visibleMessages, reactions } = projectMessageReactions(list);
  expect(visibleMessages.map(({ id }) => id)).toEqual([
    "m1",
    "to a reaction",
    "to nothing",
    "to itself",
    "no variation selector",
  ]);
  expect([...(reactions.get("m1") ?? [])]).toEqual([
    ["🎉", 2],
    ["👍", 1],
  ]);
});

test("an event that leaves out reply fields keeps them; null takes the preview away", () => {
  const previous = { replyToMessageId: "m1", replyPreview: { role: "bot", text: "Hi" } } as const;
  expect(replyMetadata({}, previous)).toEqual(previous);
  expect(replyMetadata({ replyPreview: { role: "?" } }, previous)).toEqual(previous);
  expect(replyMetadata({ replyPreview: null }, previous).replyPreview).toBeNull();
});

const labels = { photo: "Photo", attachment: "Attachment", message: "Message" };
const image = { kind: "image", artifactId: "a", mimeType: "image/png", name: "cat.png" } as const;

test.each([
  ["a quote on one line", "two\n lines", "text", image, "two lines"],
  ["the photo where only its name was quoted", "[image: cat.png]", "", image, "Photo"],
  ["the first line of the text", undefined, "one\r\ntwo", undefined, "one"],
  ["an attachment where nothing is left", undefined, undefined, undefined, "Attachment"],
])("a reply shows %s", (_, quote, text, attachment, label) => {
  expect(replyLabel(quote, text, attachment, labels)).toBe(label);
});

test("a bot's words are shown without their marks, a user's as they were typed", () => {
  const blocks = [{ kind: "text" as const, text: "**now**" }];
  expect(previewMessageText({ role: "bot", blocks }, labels)).toBe("now");
  expect(previewMessageText({ role: "user", blocks }, labels)).toBe("**now**");
  expect(previewMessageText({ role: "bot", blocks: [image] }, labels)).toBe("Photo");
});
