/*
 * Checks how an edited list of models turns into a change, and how a role's store shows, queues,
 * refuses and reloads changes. The store tests run against a fake service whose saves stay open
 * until the test answers them through `sent`, so the state between showing and confirming a change
 * can be seen. Each store test has a key of its own, because stores with the same key share one
 * queue of saves.
 */
import type { ModelRoleChoice, ModelRoleUpdate, ModelRoleView } from "@/contract/models/roles";
import { createModelRoleSettings, modelRoleListPatch } from "./roleSettings";

const model = (modelId: string): ModelRoleChoice => ({ provider: "p", modelId });
const [a, b, c] = [model("a"), model("b"), model("c")];
const settings: ModelRoleView = { primary: { ...a, thinkingLevel: "high" }, backups: [b, c] };

test.each<[string, ModelRoleView, ModelRoleChoice[], ModelRoleUpdate]>([
  ["fallbacks in another order", settings, [a, c, b], { backups: [c, b] }],
  ["a fallback that moves to the top", settings, [b, a, c], { primary: b, backups: [a, c] }],
  ["nothing left", settings, [], { primary: null, backups: [] }],
  ["no primary model", { primary: null, backups: [] }, [b], { backups: [b] }],
])("a list becomes a change: %s", (_, before, list, patch) => {
  expect(modelRoleListPatch(before, list)).toEqual(patch);
});

/** A service that answers when told to. */
function service() {
  let held: ModelRoleView = { primary: a, backups: [] };
  const sent: { patch: ModelRoleUpdate; answer: (isAccepted: boolean) => void }[] = [];
  const api = {
    load: jest.fn(async () => held),
    catalog: async () => [],
    save: (patch: ModelRoleUpdate) =>
      new Promise<ModelRoleView>((resolve, reject) => {
        const answer = (isAccepted: boolean) => {
          if (!isAccepted) return reject(new Error("Refused"));
          // Only an accepted patch reaches `held`, so later loads and saves give what was
          // confirmed, never what was merely asked for.
          held = { ...held, ...patch };
          resolve(held);
        };
        sent.push({ patch, answer });
      }),
  };
  return { api, sent };
}

/**
 * A timer fires after the promise callbacks that are already due, so one wait lets the store run
 * on to its next unanswered save.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));

test("a refused change takes back what was built on it, and keeps what came before", async () => {
  const { api, sent } = service();
  const store = createModelRoleSettings(api, "refused");
  void store.load();
  // The load is still open here, so the saves wait for it. Each maker then sees the backups as
  // shown at its turn: [], [b], [b, c].
  const saves = [b, c, model("d")].map((next) =>
    store.save(({ backups }) => ({ backups: [...backups, next] })),
  );
  await settle();
  expect(store.snapshot().settings?.backups).toEqual([b, c, model("d")]);
  sent[0]?.answer(true);
  await settle();
  sent[1]?.answer(false);
  await Promise.all(saves);
  // The third change was queued before the refusal and built on the refused one, so it is dropped
  // unsent and its promise still resolves.
  expect(sent).toHaveLength(2);
  expect(store.snapshot()).toMatchObject({ settings: { backups: [b] }, error: "Refused" });
});

test("a store made anew reads only after the saves of the one before", async () => {
  const { api, sent } = service();
  const before = createModelRoleSettings(api, "anew");
  await before.load();
  void before.save({ backups: [b] });
  await settle();
  const after = createModelRoleSettings(api, "anew");
  const loading = after.load();
  await settle();
  // The one call is that of the first store. The second store's load waits for the queue under the
  // same key.
  expect(api.load).toHaveBeenCalledTimes(1);
  sent[0]?.answer(true);
  await loading;
  expect(after.snapshot().settings?.backups).toEqual([b]);
});

test("after a failed load nothing can be changed until one succeeds", async () => {
  const { api, sent } = service();
  const store = createModelRoleSettings(api, "stale");
  // An empty message counts as none, so the store falls back to its own text.
  api.load.mockRejectedValueOnce(new Error(""));
  await store.load();
  expect(store.snapshot()).toMatchObject({ stale: true, error: "Could not load models" });
  await store.save({ backups: [b] });
  expect(sent).toHaveLength(0);
});
