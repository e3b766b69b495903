import { mergedMembers } from "./groupMembers";

test.each([
  ["nobody else has changed anything", "abc", "cad", "abc", "cad"],
  ["one came and one went elsewhere", "abc", "abc", "abd", "abd"],
  ["one came here and another one there", "ab", "abc", "abd", "abdc"],
  ["one went here and another one there", "abcd", "abc", "abd", "ab"],
  ["both brought the same", "ab", "abc", "abc", "abc"],
])("%s", (_, before, picked, now, merged) => {
  expect(mergedMembers([...before], [...picked], [...now]).join("")).toBe(merged);
});
