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

test.each(["cache", "documents"] as const)(
  "each finds what they wrote with an earlier version, in %s, and others' messages wait for them",
  async (root) => {
    const [cleo, dan] = [
      { ...ada, userId: `cleo-${root}` },
      { ...ada, userId: `dan-${root}` },
    ];
    const old = { root, segments: ["outbox"] };
    const photo = { id: "1", name: "a.jpg", mimeType: "image/jpeg", contentBase64: "" };
    const ofCleo = { ...unsent("old"), ...cleo };
    ofCleo.payload.attachments.push(photo);
    const ofDan = { ...unsent("other"), ...dan };
    files.writeText(within(old, INDEX_NAME), JSON.stringify([null, ofCleo, ofDan].map(stored)));
    files.writeBase64(within(old, "old", "0"), "QQ==");
    outboxDisk.save(cleo, [{ ...unsent("new"), ...cleo }]);

    for (let steps = 0; !finishesWithin(steps, () => outboxDisk.load(cleo)); steps += 1);
    const found = outboxDisk.load(cleo);
    expect(found.map(({ clientNonce }) => clientNonce)).toEqual(["old", "new"]);
    const whole = await outboxDisk.hydrate(found[0] as UnsentSend);
    expect(whole.payload.attachments[0]?.contentBase64).toBe("QQ==");
    expect(outboxDisk.load(cleo)).toHaveLength(2);
    expect(outboxDisk.load(dan).map(({ clientNonce }) => clientNonce)).toEqual(["other"]);
    expect(outboxDisk.load(ada)).toEqual([]);
  },
);

/** Lets so many changes of the disk pass, and then none: the app has ended. */
function finishesWithin(steps: number, work: () => void): boolean {
  let left = steps;
  for (const name of ["writeText", "move", "remove", "makeDirectory"] as const) {
    const real = files[name] as (...args: unknown[]) => void;
    jest.spyOn(files, name).mockImplementation((...args: unknown[]) => {
      left -= 1;
      if (left < 0) throw new Error("The app is dead");
      real(...args);
    });
  }
  try {
    work();
  } catch {}
  jest.restoreAllMocks();
  return left >= 0;
}

const stored = (send: UnsentSend | null) => send && storedSend(send);
