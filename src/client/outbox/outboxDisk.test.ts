import { files } from "@/platform/files";
import { within } from "@/platform/place";
import { outboxDisk } from "./outboxDisk";
import { INDEX_BACKUP, INDEX_NAME } from "./outboxIndex";
import { ownerFolder } from "./outboxOwner";
import { storedSend } from "./storedSend";
import type { UnsentSend } from "./unsentSend";

const ada = { apiBase: "https://a.example", userId: "ada" };

const unsent = (clientNonce: string) =>
  ({
    ...ada,
    spaceId: null,
    clientNonce,
    state: "queued",
    artifactIds: new Map(),
    payload: {
      originThreadKey: "bot",
      displayText: "Hello",
      plan: { routineIds: [], mentionPayload: [] },
      attachments: [],
    },
  }) as unknown as UnsentSend;

const index = within(ownerFolder(ada), INDEX_NAME);

test.each<[string, (text: string) => void]>([
  [
    "damaged records between them",
    (text) => {
      const [first, second] = JSON.parse(text);
      const damaged = { ...first, payload: { ...first.payload, attachments: [null] } };
      files.writeText(index, JSON.stringify([null, first, damaged, second]));
    },
  ],
  [
    "an index that was cut off while a new one took its place",
    (text) => {
      files.writeText(within(ownerFolder(ada), INDEX_BACKUP), text);
      files.writeText(index, text.slice(0, 100));
    },
  ],
])("unsent messages survive %s", (_, damage) => {
  outboxDisk.save(ada, [unsent("one"), unsent("two")]);
  damage(files.readText(index));
  expect(outboxDisk.load(ada).map(({ clientNonce }) => clientNonce)).toEqual(["one", "two"]);
});

test("a battery that dies after a write costs the last change alone, and what was sent leaves no copy", () => {
  outboxDisk.save(ada, [unsent("one")]);
  outboxDisk.load(ada);
  outboxDisk.save(ada, [unsent("one"), unsent("two")]);
  files.writeText(index, "");
  expect(outboxDisk.load(ada).map(({ clientNonce }) => clientNonce)).toEqual(["one"]);
  outboxDisk.save(ada, []);
  expect(files.list(ownerFolder(ada))).toHaveLength(1);
});

test("the outbox of an earlier version waits in the cache for whoever wrote it", () => {
  const legacy = { root: "cache", segments: ["outbox"] } as const;
  const bo = { ...ada, userId: "bo" };
  files.remove(ownerFolder(ada));
  files.writeText(within(legacy, INDEX_NAME), JSON.stringify([storedSend(unsent("old"))]));
  expect(outboxDisk.load(bo)).toEqual([]);
  expect(outboxDisk.load(ada).map(({ clientNonce }) => clientNonce)).toEqual(["old"]);
  expect(files.exists(legacy)).toBe(false);
  expect(outboxDisk.load(ada)).toHaveLength(1);
});
