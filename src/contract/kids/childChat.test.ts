/*
 * Parses a snapshot with a tutor block and a crisis block; a schema that strips unknown keys would
 * lose `stage` and `hintIndex`.
 */
import { ChildChatSnapshotSchema } from "./childChat";

test("the tutor's own blocks reach the child whole", () => {
  const blocks = [{ kind: "tutor", stage: "hint", hintIndex: 1 }, { kind: "crisis" }];
  const message = { id: "m", threadId: "t", seq: 0, role: "bot", blocks, createdAt: "" };
  const chat = { threadId: "t", cursor: 0, messages: [message], olderCursor: null, run: null };
  expect(ChildChatSnapshotSchema.parse(chat).messages[0]?.blocks).toEqual(blocks);
});
