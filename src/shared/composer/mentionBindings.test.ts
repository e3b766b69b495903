/*
 * Checks that mentions stay bound to their text while it is edited, completed, restored from a
 * draft and prepared for sending. The cases pass plain strings and positions through the
 * functions, with no input element. Where a text change has several explanations, the selection
 * hints decide which edit is assumed, and with it which binding survives.
 */
import { editBetween } from "./editInference";
import {
  bindComposerMention,
  type ComposerMention,
  composerMentionsForPrompt,
  resolveComposerMentionEdit,
  validateComposerMentionBindings,
} from "./mentionBindings";

const scout: ComposerMention = { kind: "bot", id: "1", name: "Scout" };
/**
 * The extra 1 is for the "@": Scout at 0 covers 0 to 6.
 */
const bound = (start: number, mention = scout) => ({
  start,
  end: start + mention.name.length + 1,
  mention,
});
const caret = (at: number) => ({ start: at, end: at });

test.each<[string, string, string, number, string, boolean]>([
  ["backspace after a mention takes all of it", "Hi @Scout", "Hi @Scou", 9, "Hi ", false],
  ["deleting the space after it keeps it", "@Scout ", "@Scout", 7, "@Scout", true],
  ["a letter right after it makes it plain text", "@Scout", "@Scouts", 6, "@Scouts", false],
  ["a comma after it keeps it", "@Scout", "@Scout,", 6, "@Scout,", true],
  ["typing before it moves it along", "a @Scout", "ab @Scout", 1, "ab @Scout", true],
  ["closing the gap before it makes it plain text", "a @Scout", "a@Scout", 2, "a@Scout", false],
])("%s", (_, before, after, at, text, keeps) => {
  const bindings = [bound(before.indexOf("@"))];
  // The position is the caret before the edit. In the first case it makes the edit a deletion from
  // 8 to 9, which is widened to the whole mention from 3 to 9.
  const edit = resolveComposerMentionEdit(before, after, bindings, { before: [caret(at)] });
  expect(edit.text).toBe(text);
  expect(edit.bindings).toEqual(keeps ? [bound(text.indexOf("@"))] : []);
});

// All of these edits give the same text wherever the letter was added or removed, so only the
// start shows which answer was taken.
test.each([
  ["a caret tells where a repeated letter was typed", "aa", "aaa", { after: caret(1) }, 0],
  ["without it the end is as good", "aa", "aaa", {}, 2],
  ["a backspace comes before a forward delete", "aa", "a", { before: [caret(1)] }, 0],
])("%s", (_, before, after, hints, start) => {
  expect(editBetween(before, after, hints).start).toBe(start);
});

// The caret lands behind one space, whether that space was added or already there. Before a comma
// no space is added, so it stays right after the name.
test.each([
  ["at the end", "Hi @sc", "Hi @Scout ", 10],
  ["before a comma", "Hi @sc, there", "Hi @Scout, there", 9],
  ["before a space", "Hi @sc there", "Hi @Scout there", 10],
])("a picked mention %s leaves the caret where writing goes on", (_, text, completed, at) => {
  const query = { start: 3, end: 6 };
  const result = bindComposerMention(text, query, { ...scout, ranges: [query] }, []);
  expect(result).toEqual({ text: completed, caret: at, bindings: [bound(3)] });
});

test("a name that is picked amid a sentence without spaces gets some, or it would be none", () => {
  const query = { start: 3, end: 5 };
  const result = bindComposerMention("会議は@スを呼ぶ", query, { ...scout, ranges: [query] }, []);
  // The space put before the "@" moves the mention from 3 to 4, and the caret ends behind the
  // second space.
  expect(result).toEqual({ text: "会議は @Scout を呼ぶ", caret: 11, bindings: [bound(4)] });
});

test("a saved draft keeps only the mentions that its text still holds", () => {
  const stored = [
    { ...bound(7), mention: { ...scout, authStatus: "odd", avatarSet: "tuvi" } },
    { start: 0, end: 6, mention: { ...scout, kind: "planet" } },
    { ...bound(0), end: 5 },
    bound(0),
    "nonsense",
    null,
  ];
  // The unknown kind, the wrong end and the entries that are no objects drop out. The odd status
  // and the avatar set are removed from a mention that is itself kept, and the result is sorted by
  // start.
  expect(validateComposerMentionBindings("@Scout @Scout", stored)).toEqual([bound(0), bound(7)]);
});

test("a routine's places are told as the prompt will have them", () => {
  const routine: ComposerMention = { kind: "routine", id: "r", name: "Daily" };
  // Two leading spaces go and the skill's name adds 4 + 2, so 2 to 8 becomes 6 to 12.
  const mentions = composerMentionsForPrompt("  @Daily", { name: "plan" }, [bound(2, routine)]);
  expect(mentions).toEqual([{ ...routine, ranges: [{ start: 6, end: 12 }] }]);
});
