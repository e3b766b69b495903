import { files } from "@/platform/files";
import { outboxDisk } from "./outboxDisk";
import { INDEX_BACKUP, INDEX_NAME, outboxFile } from "./outboxIndex";
import type { UnsentSend } from "./unsentSend";

const scope = {
  apiBase: "https://a.example",
  spaceId: null,
  userId: "ada",
  cacheSession: "session",
  generation: 0,
};

const unsent = (clientNonce: string) =>
  ({
    ...scope,
    clientNonce,
    session: 0,
    state: "queued",
    artifactIds: new Map(),
    payload: {
      originThreadKey: "bot",
      displayText: "Hello",
      plan: { routineIds: [], mentionPayload: [] },
      attachments: [],
    },
  }) as unknown as UnsentSend;

const index = outboxFile(INDEX_NAME);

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
      files.writeText(outboxFile(INDEX_BACKUP), text);
      files.writeText(index, text.slice(0, 100));
    },
  ],
])("unsent messages survive %s", (_, damage) => {
  outboxDisk.save([unsent("one"), unsent("two")]);
  damage(files.readText(index));
  expect(outboxDisk.load(1, scope).map(({ clientNonce }) => clientNonce)).toEqual(["one", "two"]);
});
